using System.Collections;
using System.Numerics;

namespace Ironveil.Client;

// Respawning.
public partial class Character
{
    /// <summary>Whether this client has seen the character respawn.</summary>
    bool hasRespawned;

    /// <summary>Starts the next life. Only set while the character respawns.</summary>
    Action? startLife;

    /// <summary>Respawns at a spawn point.</summary>
    public void Revive(int index) => StartRoutine(Respawn(index, givenPosition: null, hp: null));

    /// <summary>
    /// Respawns after being stuck or resurrected: at a position in the world, or in team modes at the character's own
    /// spawn point.
    /// </summary>
    public void ReCover_Stuck(float x, float y, float z, int hp) =>
        StartRoutine(Respawn(index: 0, new Vector3(x, y, z), hp));

    /// <summary>In the first frame the character is moved while invisible, and in the next one it is alive.</summary>
    /// <param name="givenPosition">Replaces the spawn point in modes without teams.</param>
    /// <param name="hp">Null for full hit points.</param>
    IEnumerator Respawn(int index, Vector3? givenPosition, int? hp)
    {
        var isRecovery = givenPosition is not null;
        hasRespawned = true;
        RenderEnable(false);
        StandUp();
        if (!isObserver)
            MoveToSpawn(index, givenPosition);

        if (isRecovery && !IsMine)
            DoSurvivor_Item(SurvivorItem.SurvivorItemType.Resurrection);

        if (IsMine)
        {
            InGameSend.CharacterMove(Transform.Position, Transform.Euler, dir: default,
                _PlayerCamera.OrNull()?.GetAimAngle ?? 0);
            LowerGun();
            // Dead players see their own body and the effects on its weapon. Appear hides the body again.
            foreach (var effect in EffectList)
                NotShowEnchantEffect(effect);
        }

        startLife = () => StartLife(hp, isRecovery);
        yield return null;
        startLife?.Invoke();
    }

    void StartLife(int? hp, bool isRecovery)
    {
        startLife = null;
        RenderEnable(true);
        HasDied = false;
        m_hitMine = false;
        hitBy.Clear();
        hitDirection = default;
        hitBody = null;
        Status.Init(hp ?? Status.Default.HP);
        Move.OrNull()?.Init();
        _observerMove.OrNull()?.Init();
        Inven?.Revive();
        IsKinematic(true);
        if (isRecovery)
            BuffManager.Off_Stealth();

        Appear(isRecovery);
        if (!HasNoServer)
            StartRoutine(Protect(ProtectionTime(isRecovery)));
    }

    /// <summary>It is extended after a recovery in survival, and after a normal respawn in team deathmatch.</summary>
    static float ProtectionTime(bool isRecovery)
    {
        var mode = Ingame.Instance.OrNull()?.CurrentGameMode;
        var isExtended = isRecovery
            ? mode == EGameModeType.MODETYPE_SURVIVOR
            : mode == EGameModeType.MODETYPE_TEAMSLAYER;
        return isExtended ? StatusSystem.RespawnProtection : StatusSystem.InvincibilityTime;
    }

    IEnumerator Protect(float time)
    {
        Status.Current.Invincibility = true;
        yield return Wait.Seconds(time);
        Status.Current.Invincibility = false;
    }

    void MoveToSpawn(int index, Vector3? givenPosition)
    {
        var spawnPoint = StartPosition.OrNull();
        var position = Transform.Position;
        var angles = Transform.Euler;
        var isIndividual = false;
        if (PlayData.TeamFlag == eTEAMFLAG.INDIVIDUAL && Ingame.Instance.OrNull() is { } match)
        {
            isIndividual = true;
            var spawnPoints = Util.IsSurvivorMode()
                ? match.Survivor_Player_Spawn_Position
                : match.IndividualSpawnPosition;
            // An index after the last spawn point starts again from the first.
            if (spawnPoints.Length > 0)
                spawnPoint = spawnPoints[(int)((uint)index % spawnPoints.Length)];
        }

        if (isIndividual && givenPosition is not null)
        {
            position = givenPosition.Value;
        }
        else if (spawnPoint is not null)
        {
            position = spawnPoint.Position;
            angles = spawnPoint.Euler;
        }

        SetPosition(position, angles);
        if (!IsMine)
            Move.OrNull()?.OtherTick(position, angles, dir: default);
    }

    void Appear(bool isRecovery)
    {
        var scores = MyPlayer.OrNull()?.m_InGameUI.OrNull()?.scoreUI.OrNull();
        if (!isRecovery)
            scores?.RefreshScoreData();

        if (!IsMine)
        {
            if (!isObserver && m_controller != null)
                m_controller.Enabled = true;

            // Despite its name, this puts a weapon into the hand again.
            Inven?.OtherDeath();
            return;
        }

        var display = m_InGameUI.OrNull();
        scores?.UpdateDeadUser(this, isDead: false);
        // In the first-person view, only the shadow of the player's own body is visible.
        MaterialInvisible();
        display?.FlashOff();
        _PlayerCamera.OrNull()?.Revive();
        display?.Revive(ismine: true, Status.Current.HP);
        if (isRecovery && Util.IsSurvivorMode() && _PlayerCamera.OrNull()?.Transform.Find("FirstCamera") is { } hands)
            hands.Owner.SetActive(true);
    }
}
