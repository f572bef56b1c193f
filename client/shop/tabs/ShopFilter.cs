namespace Ironveil.Client;

/// <summary>A filter above the shop's cards: bright and underlined while it is the chosen one.</summary>
public sealed class ShopFilter : Component
{
    const float Dim = 0.62f;

    public SceneObject mark = null!;

    /// <summary>Its caption or picture; two where two kinds of goods share the line.</summary>
    public UiRect[] faces = [];

    public void Show(bool isChosen, int face = 0)
    {
        mark.SetActive(isChosen);
        if (isChosen)
            mark.Transform.SetParent(faces[face].Parent, keepWorld: false);

        for (var i = 0; i < faces.Length; i++)
            faces[i].Opacity = isChosen && i == face ? 1 : Dim;
    }
}
