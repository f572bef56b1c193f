namespace Ironveil.Client;

/// <summary>Everybody's hit points, for a spectator.</summary>
[Later]
public class ObserverHpUI : Component
{
    public ObserverHpUI_Item[] items = [];
    public Image Teamback = null!;
    public Image Individualback = null!;

    [NotStored] public EGameModeType currentGamemode;

    public void InitHpUIBar(EGameModeType gameMode)
    {
    }

    /// <summary>Who plays, by slot in the room.</summary>
    public static List<Character> CreatecurrentCharacter(List<Character> L) => [.. L.Where(c => !c.isObserver).OrderBy(c => c.pos)];

    public bool changePeople() => false;

    public void refreshCharacter()
    {
    }
}
