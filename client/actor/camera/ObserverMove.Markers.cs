using System.Numerics;

namespace Ironveil.Client;

// The numbers that mark players in the view from above.
public partial class ObserverMove
{
    readonly List<ObserverTopViewNum> observerNums = [];

    void ShowMarkers()
    {
        if (observerStatus != ObserverStatus.top)
        {
            ShowAllMarkers(false);
            return;
        }

        // Without spectators, in the order of their slots in the room.
        var players = ObserverHpUI.CreatecurrentCharacter(PoolingManager.Character.GetList());
        while (observerNums.Count < players.Count)
            observerNums.Add(SceneObject.Copy(ObseverTopviewItem).Get<ObserverTopViewNum>()!);

        while (observerNums.Count > players.Count)
        {
            observerNums[^1].SelfRemove();
            observerNums.RemoveAt(observerNums.Count - 1);
        }

        // On some maps, the view from above is turned by -90 degrees. The numbers turn with it to stay upright.
        // They lie flat, so yaw and roll turn them around the same axis, and a yaw of 90 cancels their roll of 90.
        // Angles are read as 0 to 360, so -90 is 270.
        var isViewTurned = cameras.OrNull()?.Top.Transform.Euler.Y >= 1;
        var yaw = isViewTurned ? 0 : 90;
        for (var i = 0; i < players.Count; i++)
        {
            var marker = observerNums[i];
            marker.Owner.SetActive(players[i].Status.IsAlive);
            var slot = players[i].pos;
            marker.SetNumber(slot);
            marker.SetPosition(players[i].Transform.Position);
            marker.Transform.Euler = new Vector3(90, yaw, 90);
        }
    }

    void ShowAllMarkers(bool isVisible)
    {
        foreach (var marker in observerNums)
        {
            if (marker != null)
                marker.Owner.SetActive(isVisible);
        }
    }

    protected override void WhenDestroyed()
    {
        foreach (var marker in observerNums)
        {
            if (marker != null)
                marker.SelfRemove();
        }
    }
}
