using System.Collections;
using System.Numerics;

namespace Ironveil.Client;

/// <summary>The plunder mission: red has to carry a case to its destination.</summary>
public class PlunderMission : Mission
{
    /// <summary>The maximum distance in metres from the camera at which the case can be taken.</summary>
    const float TakeReach = 2;

    /// <summary>The search for the floor below a dead carrier starts this far above their feet, in metres.</summary>
    const float DropHeight = 0.3f;

    const int TakenText = 1626, LostText = 1627, DroppedText = 1628, DeliveredText = 1629, GoneText = 1630;

    /// <summary>The position of the case at the start of a round.</summary>
    Vector3 initPosition;

    /// <summary>The case on the back of its carrier.</summary>
    Pooling? P_Obj;
    Routine? following;

    /// <summary>The player who carries it, as reported by the server; 0 for nobody.</summary>
    ushort carrier;

    /// <summary>Where its last carrier has died in this round.</summary>
    Vector3? dropPosition;

    /// <summary>The case while nobody carries it.</summary>
    public SceneObject? Object { get; set; }

    /// <summary>The destination, shown while the case is being carried.</summary>
    public SceneObject? StartingPoint { get; set; }

    /// <summary>Whether somebody is carrying it, as reported by the server.</summary>
    public bool GlobalGetObject { get; private set; }

    /// <summary>
    /// Whether the local player is carrying it. Already true while the server hasn't confirmed that they took it, and
    /// false again once they report the delivery.
    /// </summary>
    public bool RealGetObject { get; private set; }

    static SceneObject PlunderBtn => Panel.PlunderObjBtn;

    /// <summary>The picture that shows that the local player carries the case.</summary>
    static SceneObject GetImg => Panel.PlunderImg;

    public override bool IsOnMap => Object != null && StartingPoint != null;

    public override void Begin() => initPosition = Object!.Transform.Position;

    public override void StartRound()
    {
        dropPosition = null;
        PutDown(initPosition);
    }

    public override void EndRound()
    {
        EndReport();
        PlunderBtn.SetActive(false);
        GetImg.SetActive(false);
    }

    /// <summary>Puts the case on the floor, where red can take it.</summary>
    void PutDown(Vector3 position)
    {
        EndReport();
        carrier = 0;
        GlobalGetObject = false;
        SetCarrying(false);
        following?.Stop();
        P_Obj.OrNull()?.Remove();
        P_Obj = null;
        if (!IsOnMap)
            return;

        StartingPoint!.SetActive(false);
        Object!.Transform.Position = position;
        Object.SetActive(true);
    }

    void SetCarrying(bool isCarrying)
    {
        RealGetObject = isCarrying;
        GetImg.SetActive(isCarrying);
    }

    public override void Check(Character player) => CheckPlunderLayer(player);

    /// <summary>Lets the player take the case when looking at it, and deliver it at the destination.</summary>
    public void CheckPlunderLayer(Character player)
    {
        var isCarried = GlobalGetObject || RealGetObject;
        var canTake = IsRed && !isCarried && player.Status.IsAlive && LookedAt(player, TakeReach) is not null;
        PlunderBtn.SetActive(canTake);
        if (canTake && InputManager.GetKeyDown(KeyEvent.Interaction))
        {
            SetCarrying(true);
            Report(
                () => InGameSend.AllAround_PlunderRun(run: true, player.Id, position: default),
                undo: () => SetCarrying(false));
        }
        else if (GlobalGetObject && RealGetObject && LookedAt(player, Reach) is not null)
        {
            // The case is hidden, so the player looks at the destination. Report the delivery only once.
            RealGetObject = false;
            Report(() => InGameSend.AllAround_PlunderResult(result: true), undo: () => RealGetObject = true);
        }
    }

    public override void Die()
    {
        if (!GlobalGetObject || !RealGetObject)
            return;

        InGameSend.AllAround_PlunderRun(run: false, id: 0, LocalPlayer!.Transform.Position);
        GetImg.SetActive(false);
    }

    /// <summary>
    /// Called when the server reports who took the case. If two players tried at the same time, only that one has it.
    /// </summary>
    public void GetObjectRun(ushort id)
    {
        EndReport();
        // The server repeats this message and the next one, because they may be lost.
        var isNew = carrier != id;
        carrier = id;
        dropPosition = null;
        Object.OrNull()?.SetActive(false);
        StartingPoint.OrNull()?.SetActive(true);
        GlobalGetObject = true;
        SetCarrying(id == LocalPlayer?.Id);
        if (isNew)
            MissionUI.ShowResoultMessage(IsRed ? TakenText : LostText);

        P_Obj = P_Obj.OrNull() ?? PoolingManager.Pooling.Create("PlunderObj", search: true);
        following?.Stop();
        following = LocalPlayer?.StartRoutine(Follow(id));
    }

    IEnumerator Follow(ushort id)
    {
        while (P_Obj != null && Ingame.FindUserByID(id) is { } carrier)
        {
            P_Obj.Transform.Position = carrier.Transform.Position;
            P_Obj.Transform.Rotation = carrier.Transform.Rotation;
            yield return null;
        }
    }

    /// <summary>
    /// Called when the server reports that the carrier has died. The case is put directly on the floor, so that it is
    /// in the same place for everybody.
    /// </summary>
    public void PlayerIsDeath(Vector3 position)
    {
        var isNew = dropPosition != position;
        dropPosition = position;
        position += Vector3.UnitY * DropHeight;
        var isOverFloor = Physics.Ray(position, -Vector3.UnitY, out var floor, mask: PersonModel.ObjectLayer);
        PutDown(isOverFloor ? floor.Point : position);
        if (isNew)
            MissionUI.ShowResoultMessage(DroppedText);
    }

    /// <summary>Called when the server reports whether the case was delivered.</summary>
    public void ResultGame(bool result)
    {
        EndReport();
        if (result)
            MissionUI.ShowResoultMessage(IsRed ? DeliveredText : GoneText);
    }
}
