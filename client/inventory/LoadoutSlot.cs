namespace Ironveil.Client;

/// <summary>The button of one slot of a loadout.</summary>
public sealed class LoadoutSlot : Component
{
    public Button button = null!;
    public Image picture = null!;

    /// <summary>Stands in place of the picture.</summary>
    public SceneObject empty = null!;
    public SceneObject Enchant_Effect = null!;

    /// <summary>The small slots have no room for one.</summary>
    [Optional] public Text? caption;

    /// <summary>Among snipers: the weapon may not be used there, or nothing in this slot may.</summary>
    public SceneObject DontUse = null!;
    public SceneObject Lock = null!;

    public void DrawButton(Sprite? shown, string name, string code, int grade)
    {
        picture.Sprite = shown;
        empty.SetActive(shown is null);
        EnchantLook.ShowEffect(Enchant_Effect, code, grade);
        if (caption is not null)
            EnchantLook.ShowName(caption, name, grade);
    }
}
