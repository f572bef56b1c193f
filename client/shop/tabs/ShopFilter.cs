namespace Ironveil.Client;

/// <summary>A filter above the shop's cards. The selected one is bright and underlined.</summary>
public sealed class ShopFilter : Component
{
    const float Dim = 0.62f;

    /// <summary>The underline. It moves to the selected caption.</summary>
    public SceneObject mark = null!;

    /// <summary>
    /// Its caption or picture. Only one filter has two: the one for head and face items, with a caption for each.
    /// </summary>
    public UiRect[] faces = [];

    public void Show(bool isSelected, int face = 0)
    {
        mark.SetActive(isSelected);
        if (isSelected)
            mark.Transform.SetParent(faces[face].Parent, keepWorld: false);

        for (var i = 0; i < faces.Length; i++)
            faces[i].Opacity = isSelected && i == face ? 1 : Dim;
    }
}
