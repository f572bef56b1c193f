using System.Numerics;

namespace Ironveil.Client;

/// <summary>
/// The big map in survival. It shows the player, the zone, radar contacts, and the targets of a teleport.
/// </summary>
public class Survivor_MiniMap : Component
{
    /// <summary>The width of the dark ring in the theme.</summary>
    const float RingWidth = 1200;

    readonly List<Character> Enemys = [];
    readonly List<Transform> EMarks = [];
    readonly List<Survivor_Minimap_TeleportButton> Teleport_buttons = [];

    public Image Map = null!;
    public UiRect Player = null!;

    /// <summary>The circle that shows the zone.</summary>
    public UiRect Magnetic = null!;

    /// <summary>The dark ring around the circle. It is wider than the map, so it covers everything outside.</summary>
    public UiRect Beyond = null!;
    public SceneObject EnemyMark = null!;
    public Transform EnemyMarks = null!;
    public Survivor_Minimap_TeleportButton Teleport_Button_Base = null!;
    public Transform TeleportButtons_Parents = null!;

    /// <summary>The heading of the normal map.</summary>
    public SceneObject MapTitle = null!;

    /// <summary>The heading of the teleport map.</summary>
    public SceneObject TeleportTitle = null!;
    public FreePointer Keys = null!;

    MapProjection? projection;

    /// <summary>The spawn points to which the player can teleport.</summary>
    int[] TeleportList = [];

    /// <summary>Screen units per unit of the picture.</summary>
    float Zoom => Map.Rect.Height / MapProjection.PictureSize;

    static Character? LocalPlayer => Character.MyPlayer.OrNull();

    /// <param name="OpenSpciel">The item that opened the map, if any.</param>
    public void Init(SurvivorItemType OpenSpciel)
    {
        if (MapProjection.Of(Scenes.Active.Name) is not { } map)
            return;

        projection = map;
        Map.Sprite = InGameUI.instance?.GetShopImage("Ingame", map.Picture, isShop: false);
        Map.Rect.Size = new Vector2(((UiRect)Map.Rect.Parent!).Height * MapProjection.PictureSize / map.VisibleHeight);
        if (LocalPlayer?.BuffManager.isBuffTime(SurvivorItemType.Rader) == true)
            OnRaderSet();

        // The game opens the map with no other kinds. They would leave the targets unchanged.
        if (OpenSpciel is SurvivorItemType.Teleport or SurvivorItemType.Non)
            ShowTeleports(OpenSpciel == SurvivorItemType.Teleport ? map.Teleports : []);

        UpdateMarkers();
    }

    void ShowTeleports(int[] points)
    {
        var spawnPoints = Ingame.Instance.OrNull()?.Survivor_Player_Spawn_Position ?? [];
        TeleportList = Array.FindAll(points, p => p < spawnPoints.Length);
        while (Teleport_buttons.Count < TeleportList.Length)
            Teleport_buttons.Add(SceneObject.Copy(Teleport_Button_Base, TeleportButtons_Parents));

        foreach (var (i, button) in Teleport_buttons.Index())
        {
            button.Owner.SetActive(i < TeleportList.Length);
            if (i >= TeleportList.Length)
                continue;

            button.Init(this, TeleportList[i], i);
            PlaceMarker(button.Transform, spawnPoints[TeleportList[i]].Position);
        }

        MapTitle.SetActive(TeleportList.Length == 0);
        TeleportTitle.SetActive(TeleportList.Length > 0);
    }

    /// <summary>Converts a position in the world to the picture.</summary>
    public Vector3 ChangeMapPosition(Vector3 v) => new(projection?.ToMap(v) ?? new Vector2(v.X, v.Z), 0);

    void PlaceMarker(Transform marker, Vector3 world) => marker.LocalPosition = ChangeMapPosition(world) * Zoom;

    protected override void EveryFrame()
    {
        if (Keys.Take(Key.Escape))
        {
            closeMap();
            return;
        }

        UpdateMarkers();
        var choice = Keys.TakeChoice(TeleportList.Length);
        if (choice >= 0)
            Teleport_buttons[choice].OnTouchTeleport();
    }

    void UpdateMarkers()
    {
        if (LocalPlayer?.Transform is { } player)
        {
            PlaceMarker(Player, player.Position);
            var forward = ChangeMapPosition(player.Position + player.Forward) - ChangeMapPosition(player.Position);
            var angle = MathF.Round(KXO_Math.instance.getAngle2DVecter(forward.X, forward.Y));
            // The marker's picture points up, which is an angle of 90 degrees.
            Player.LocalEuler = new Vector3(0, 0, angle - 90);
        }

        ShowZone();
        foreach (var (i, enemy) in Enemys.Index())
        {
            var isAlive = enemy.OrNull() is { IsActive: true, Status.IsAlive: true };
            EMarks[i].Owner.SetActive(isAlive);
            if (isAlive)
                PlaceMarker(EMarks[i], enemy.Transform.Position);
        }
    }

    /// <summary>
    /// The marker changes its size instead of its scale, so that its line keeps its width. If the axes have different
    /// scales, it becomes an ellipse.
    /// </summary>
    void ShowZone()
    {
        var zone = Ingame.Instance.OrNull()?.MagSize;
        Magnetic.Owner.SetActive(zone is not null && projection is not null);
        if (zone is null || projection is null)
            return;

        var units = projection.UnitsOfMetre * Zoom;
        PlaceMarker(Magnetic, zone.Position);
        // The scale of the zone's wall, divided by this constant, is the radius in metres.
        Magnetic.Size = new Vector2(2 * zone.LocalScale.X / Ingame.MagneticScale * units.Y);
        Beyond.Size = Magnetic.Size + new Vector2(2 * RingWidth);
        Magnetic.LocalScale = new Vector3(units.X / units.Y, 1, 1);
    }

    /// <summary>Starts to show the positions of all other players.</summary>
    public void OnRaderSet()
    {
        OffRaderSet();
        Enemys.AddRange(PoolingManager.Character.GetList().Where(c => c is { IsMine: false, isObserver: false }));
        while (EMarks.Count < Enemys.Count)
            EMarks.Add(SceneObject.Copy(EnemyMark, EnemyMarks).Transform);
    }

    public void OffRaderSet()
    {
        Enemys.Clear();
        EMarks.ForEach(mark => mark.Owner.SetActive(false));
    }

    public void closeMap()
    {
        Owner.SetActive(false);
        OffRaderSet();
    }

    /// <summary>
    /// Moves the player to a spawn point, and closes the map. A player who has just asked to get into a vehicle stays
    /// out of it.
    /// </summary>
    /// <param name="num">The number of the spawn point.</param>
    public void DoTeleport(int num)
    {
        var spawnPoint = Ingame.Instance.OrNull()?.Survivor_Player_Spawn_Position.ElementAtOrDefault(num);
        // A teleport that was used just before getting into a vehicle has to wait until the player gets out.
        if (spawnPoint is null || LocalPlayer is not { Status.IsAlive: true, isRideCar: false } player)
            return;

        MIniSurvivorScoreUI.Current?.requestedCar = null;
        player.SetPosition(spawnPoint.Position, spawnPoint.Euler);
        InGameSend.CharacterMove(player.Transform.Position, player.Transform.Euler, dir: default,
            player._PlayerCamera.OrNull()?.GetAimAngle ?? 0);
        closeMap();
    }
}
