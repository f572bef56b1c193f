namespace Ironveil.Client;

/// <summary>A machine as a row of a scroll list. The shop shows <see cref="CapsuleListObj"/> instead.</summary>
[Unused]
public sealed class Item_CapshuleBox : ScrollerItem
{
    public Image On = null!;
    public Image Off = null!;
    public Text txt = null!;

    /// <param name="args">The name.</param>
    public override void GetmyInfo(object[] args)
    {
        On.Owner.SetActive(false);
        Off.Owner.SetActive(true);
        txt.Value = args[0].ToString()!;
    }
}

/// <summary>A prize as a row of a scroll list. The shop shows <see cref="CapsuleItemObj"/> instead.</summary>
[Unused]
public sealed class Item_CapShuleBoxItem : ScrollerItem
{
    public Text ItemName = null!;
    public Image ItemImage = null!;

    /// <param name="args">The name.</param>
    public override void GetmyInfo(object[] args) => ItemName.Value = (string)args[0];
}
