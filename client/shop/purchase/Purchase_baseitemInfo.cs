namespace Ironveil.Client;

/// <summary>A row for something that is included in a purchase. It is ticked if its template names an item.</summary>
[Unused]
public sealed class Purchase_baseitemInfo : Component
{
    public int itemCode;
    [NotStored] public bool isCheck;
    public SceneObject Check = null!;

    protected override void WhenStarted()
    {
        isCheck = itemCode != 0;
        Check.SetActive(isCheck);
    }
}
