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

        // The numbers lie flat, so that yaw and roll turn them about the same axis. A yaw of 90 cancels the roll of 90,
        // and they stand upright in the picture. No map turns its view from above at the moment.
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
