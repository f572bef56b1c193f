using System.Collections;
using System.Numerics;

namespace Ironveil.Client;

// Creates the characters of a match from the members of the room.
public partial class Character
{
    const float EyeHeight = 1.7f;

    /// <summary>How far the local player's body is behind the camera, in metres.</summary>
    const float BodyOffset = 0.3f;

    /// <summary>Creates a player or a dummy. Returns null if the id is in use or there is no template.</summary>
    public static Character? CreateCharacter(KX_GAMEROOM_USERINFO userInfo, Transform createPosition, bool _isMine)
    {
        if (InGameReceive.Find(userInfo.id) != null)
            return null;

        // The field country is the number of the character in this table. The player's country is nCode.
        var name = CSVManager.instance.GetStringItem(
            CSVManager.CSVList.Force, "UNIQUEID", userInfo.country, "FORCENAME");
        if (string.IsNullOrEmpty(name))
            return null;

        var template = EquipManager.GetGender(name).ToString();
        // Nobody takes over the body of a player who has left. It keeps the state of that player.
        if (PoolingManager.Character.Create(template, search: false) is not { } character)
            return null;

        character.Nickname = userInfo.nickname;
        character.CountryCode = userInfo.nCode;
        character.pos = userInfo.pos;
        if (character.Get<Equip3>() is { } body)
            EquipManager.SetHead(body, name);

        if (_isMine)
            character.ApplyOptions();

        character.Status.Set(userInfo);
        character.Init(userInfo.id, createPosition, _isMine);
        return character;
    }

    /// <summary>Creates a spectator. Does nothing if the id is in use or there is no template.</summary>
    public static void CreateObserverCahracter(KX_GAMEROOM_USERINFO userInfo, Transform createPosition,
        bool _isMine, eTEAMFLAG _TeamFlag)
    {
        if (InGameReceive.Find(userInfo.id) != null
            || PoolingManager.Character.Create("ObserverCharacter", search: false) is not { } character)
            return;

        character.Nickname = userInfo.nickname;
        character.CountryCode = userInfo.nCode;
        character.ObserverInit(userInfo.id, createPosition, _isMine);
        if (_isMine)
            Network_Ingame.MyCharacter = character;

        character.PlayData.InitPlayData(userInfo.captain, _TeamFlag);
    }

    void ApplyOptions()
    {
        var options = Game_Optione.instance;
        isAimAssist = options.AimAssitantValue == 1;
        var isAllowed = Tutorial.IsTutorial() || UserInfo.instance.myStats.gameRoomData.autoFire;
        _AutoFire.Set(isAllowed && options.AutoFireValue == 1);
    }

    void Init(ushort id, Transform spawnPoint, bool _isMine)
    {
        Id = id;
        StartPosition = spawnPoint;
        IsMine = _isMine;
        isObserver = false;
        Inven = new Inventory(this);
        if (_isMine)
        {
            BecomeLocalPlayer();
            Transform.Child(0).LocalPosition = new Vector3(0, 0, -BodyOffset);
        }
        else
        {
            MakeNickName();
            // No outline through walls; a spectator can turn it on.
            ChangeShader(false);
        }

        SetPosition(spawnPoint.Position, spawnPoint.Euler);
        // The first-person animator belongs to the weapon: Inventory.SetWeapon sets it.
        AnimatorManager!.Init(first: null, m_animator);
        AnimatorManager.Set(PlayerAnimator.Parameters.Gender, (int)_Gender);
        // Start in the standing pose, also before the match begins.
        m_animator.OrNull()?.SetFloat(PlayerAnimator.ParameterType.Height, 1);
        Transform.Owner.Layer = Layers.NumberOf(LayerName.CharacterController);
        HasDied = false;
        Status.Init();
        IsKinematic(true);
        m_hitMine = false;
        hitBy.Clear();
        m_InGameUI.OrNull()?.Revive(IsMine, Status.Current.HP);
        SetActiveNickNameUI(false);
        StartRoutine(InitEvent());

        // Gives the points of the event mode. The match's display, which shows them, has started by then.
        IEnumerator InitEvent()
        {
            yield return null;
            m_event.Init();
        }
    }

    void ObserverInit(ushort id, Transform spawnPoint, bool _isMine)
    {
        Id = id;
        StartPosition = spawnPoint;
        IsMine = _isMine;
        isObserver = true;
        if (!_isMine)
            return;

        BecomeLocalPlayer();
        Transform.Position = spawnPoint.Position + new Vector3(0, EyeHeight, 0);
        Transform.Rotation = spawnPoint.Rotation;
        _PlayerCamera?.RotateValue(spawnPoint);
    }

    /// <summary>Connects the local player's camera and input to this character.</summary>
    void BecomeLocalPlayer()
    {
        _PlayerCamera = Camera.Main?.Get<PlayerCamera>();
        if (_PlayerCamera is not null)
        {
            _PlayerCamera.Revive();
            _PlayerCamera.isObserver = isObserver;
            _PlayerCamera.DoAimAssistMove = false;
        }

        MyPlayer = this;
        ChangeLayer(LayerName.Mine);
        m_InGameUI = InGameUI.instance;
        // Asks the server to draw the first weapon.
        InGameSend.InputKey(KeyEvent.Weapon1, down: true, exceptMine: false);
        InputBlock.Fire = InputBlock.Change = InputBlock.Reload = false;
    }

    /// <summary>Adds the loadouts of the room member.</summary>
    public void InitializeWeapons(KX_GAMEROOM_USERINFO userInfo)
    {
        if (Inven is null)
            return;

        foreach (var set in userInfo.kx_equip_weapon_info)
        {
            Inven.SetType(new Inventory.Data
            {
                Weapon1 = WeaponName(set.primary_unique_id),
                Weapon1_enchant_grade = set.primary_enchant_grade,
                Weapon2 = WeaponName(set.secondary_unique_id),
                Weapon2_enchant_grade = set.secondary_enchant_grade,
                Weapon3 = WeaponName(set.melee_unique_id),
                Weapon3_enchant_grade = set.melee_enchant_grade,
                Throw1 = WeaponName(set.throw1_unique_id),
                Throw2 = WeaponName(set.throw2_unique_id),
                Throw3 = WeaponName(set.throw3_unique_id),
            });
        }

        // A server may name a loadout that it doesn't list, for example one that has run out.
        var chosen = (Inventory.TypeValue)userInfo.character_type;
        Inven.ReceiveType(Inven.HasSet(chosen) ? chosen : Inventory.TypeValue.A);
        Inven.Revive();
        if (IsMine)
            StartRoutine(ReportType(Inven));
    }

    static string? WeaponName(ushort id) =>
        id == 0 ? null : CSVManager.instance.GetStringItem(CSVManager.CSVList.Weapon, "CID", id, "NAME");

    static IEnumerator ReportType(Inventory inventory)
    {
        yield return Wait.Until(() => InGameSend.ReadyToSend);
        inventory.ReportType();
    }

    /// <summary>Puts on the member's outfit. The local player only sees its shadow.</summary>
    public void InitialzieEquipItem(KX_GAMEROOM_USERINFO userInfo)
    {
        if (Get<Equip3>() is { } body)
            EquipManager.SetCloth(body, userInfo.character_equip_itemcode);

        ApplyRendererInfo();
        if (IsMine)
            MaterialInvisible();
        else
            MaterialOrigin(checkShader: false);
    }
}
