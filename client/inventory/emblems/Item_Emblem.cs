namespace Ironveil.Client;

/// <summary>A row in the list of emblems or titles.</summary>
public sealed class Item_Emblem : ScrollerItem, IPointerEnter, IPointerExit
{
    public Button plate = null!;
    public Image ground = null!;
    public Image MainImage = null!;
    public SceneObject Lock = null!;

    /// <summary>Marks the one that the player displays.</summary>
    public SceneObject Choose = null!;

    /// <summary>Its position in the list.</summary>
    [NotStored, Unused] public int id;

    /// <summary>The number of the emblem or title in its table.</summary>
    [NotStored] public int itemCode;
    [NotStored] public EmbleUI em = null!;
    [NotStored] public bool isHas;
    [NotStored] public bool isEmblem;

    EmblemType Type => isEmblem ? EmblemType.Emblem : EmblemType.Title;

    EmblemListView List => isEmblem ? em.Emble_Scroller_View : em.Title_Scroller_View;

    /// <param name="args">Position, number, and the screen.</param>
    public override void GetmyInfo(object[] args)
    {
        id = (int)args[0];
        itemCode = (int)args[1];
        em = (EmbleUI)args[2];
        ChekHas();
        MainImage.Sprite = Type.Picture(itemCode, em);
        Owner.SetActive(MainImage.Sprite is not null);
        ground.Color = Type.Tint(itemCode);
        plate.IsSelected = itemCode == Type.Main();
        Choose.SetActive(plate.IsSelected);
    }

    public void ChekHas()
    {
        isHas = Type.IsOwned(itemCode);
        Lock.SetActive(!isHas);
        ground.Rect.Opacity = isHas ? 1 : 0.4f;
        MainImage.Rect.Opacity = isHas ? 1 : 0.75f;
    }

    public void TuchEmblem()
    {
        // The player may have received it since the row was filled.
        ChekHas();
        if (isEmblem)
            em.TouchEmblem(itemCode, isHas);
        else
            em.TouchTitle(itemCode, isHas);
    }

    void IPointerEnter.OnPointerEnter(PointerEvent pointer) => List.TurnOnNameBox(itemCode);

    void IPointerExit.OnPointerExit(PointerEvent pointer)
    {
        // A touch ends immediately, so the box would disappear at once.
        if (!Util.IsMobile)
            em.TouchBack();
    }
}
