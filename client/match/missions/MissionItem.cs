using System.Numerics;

namespace Ironveil.Client;

/// <summary>A place or object on the map for a mission. It is hidden unless that mission is played.</summary>
public class MissionItem : Component
{
    public enum Type
    {
        None = 0,
        Bomb = 1,
        Escape = 2,
        Plunder = 3,
    }

    public Type _Type;

    /// <summary>Bomb area 1 or 2; for a plunder mission 1 is the case and 2 its destination.</summary>
    public int index;

    /// <summary>The material of a bomb area without a bomb.</summary>
    [Optional] public Material? _BombReady;

    /// <summary>The material of a bomb area with a bomb.</summary>
    [Optional] public Material? _BombInstall;

    /// <summary>Puts the markers of a mission at the positions that the map contains for it.</summary>
    public static void PutOnMap(eMISSIONMODE mission)
    {
        if (SceneObject.Find("Map")?.Get<SceneMap>() is not { } map
            || MapMissions.PlacesOf(mission, map.File) is not { } positions)
            return;

        string[] templates = mission switch
        {
            eMISSIONMODE.BLASTING => ["BombA", "BombB"],
            eMISSIONMODE.ESCAPE => ["Exit"],
            _ => ["Case", "Goal"],
        };
        foreach (var (template, position) in templates.Zip(positions))
        {
            var original = ResourceManager.Instance.Load<SceneObject>("Mission/" + template)!;
            var marker = SceneObject.Copy(original, map.Transform).Transform;
            marker.Position = position.Position;
            marker.Euler = new Vector3(0, position.Yaw, 0);
        }
    }

    protected override void WhenCreated()
    {
        var missions = MissionManager.Instance;
        switch (_Type, index)
        {
            case (Type.Plunder, 1):
                missions._PlunderMission.Object = Owner;
                break;
            case (Type.Plunder, 2):
                // Despite its name, this is where the case has to be taken.
                missions._PlunderMission.StartingPoint = Owner;
                break;
            case (Type.Escape, _):
                missions._EscapeMission.SafeZone = Owner;
                break;
            case (Type.Bomb, 1):
                missions._BlastingMission.BombArea1 = Owner;
                break;
            case (Type.Bomb, 2):
                missions._BlastingMission.BombArea2 = Owner;
                break;
        }

        if (_Type == Type.Bomb)
        {
            missions._BlastingMission.BombReady = _BombReady;
            missions._BlastingMission.BombInstall = _BombInstall;
        }

        Owner.SetActive(false);
    }
}
