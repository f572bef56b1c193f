namespace Ironveil.Client;

/// <summary>Tints the screen after a hit.</summary>
[Later]
public class AttackedUI : UIBase
{
    public UiRect bg1 = null!;
    public UiRect bg2 = null!;

    [NotStored] public Color DamageColor = Color.White;
}
