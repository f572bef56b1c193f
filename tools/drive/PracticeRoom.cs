using System.Globalization;

namespace Ironveil.Tools;

/// <summary>Sets up a practice room as the lobby would, so that a match can start without a server.</summary>
public static class PracticeRoom
{
    public const ushort PlayerId = 1;

    /// <summary>The CIDs of a frag grenade, a smoke grenade and a flash grenade.</summary>
    static readonly ushort[] Grenades = [109, 115, 114];

    /// <summary>The CIDs of the weapons in the four loadouts: main weapon, second weapon, knife.</summary>
    static readonly ushort[][] Loadouts = [[110, 133, 138], [120, 137, 139], [130, 136, 140], [127, 135, 138]];

    /// <summary>Starts the match without a window and runs it until the player can move.</summary>
    public static HeadlessHost Begin(byte dummies, eSceneType scene = eSceneType.ffa_RepairCenter)
    {
        var host = new HeadlessHost();
        ClientSetup.Prepare();
        Scenes.StartEmpty(nameof(eSceneType.Title));
        SceneObject.Copy(Assets.Load<SceneObject>("Core/Canvas")!).Get<UIManager>()!.SetCanvas();
        MonoSingleTon<GameNet>.Load("Core/Core");
        MonoSingleTon<InputManager>.Load("Core/InputManager");
        CSVManager.instance.ReadAllCsv();
        LoadSceneManager.instance.currentScene = scene;
        Fill(dummies);
        // The match waits for a full progress bar.
        UIManager.instance.GetUI<LoadingUI>(true)!.i_progress.FillAmount = 1;
        Scenes.LoadNow(scene.ToString());
        host.RunUntil(() => InGameSend.ReadyToSend && !InputBlock.All, seconds: 5);
        return host;
    }

    /// <param name="dummies">The number of targets.</param>
    /// <param name="weapons">The names of other main weapons for the loadouts, in order.</param>
    public static void Fill(byte dummies = 12, params string[] weapons)
    {
        if (GameNet.UDP is null)
            GameNet.Instance.Initialize();

        Tutorial.Instance.tutorial_Type = Tutorial_Type.End_AllTutorial;
        var player = UserInfo.instance.myStats;
        if (player.lobbyuserData.nick.Length == 0)
            player.lobbyuserData.nick = "Recruit";

        var room = player.gameRoomData;
        room.Init();
        room.room_type = (byte)EGameModeType.MODETYPE_TRAINING;
        room.condition = dummies;
        room.room_userdata[PlayerId] = new KX_GAMEROOM_USERINFO
        {
            id = PlayerId,
            nickname = player.lobbyuserData.nick,
            captain = true,
            country = 1001, // the first character of the table Force
            add_type = true, // all four loadouts can be used
            kx_equip_weapon_info = [.. Loadouts.Select((loadout, i) =>
                ToRecord(loadout, i < weapons.Length ? CodeOf(weapons[i]) : loadout[0]))],
        };
    }

    static KX_EQUIP_WEAPON_INFO ToRecord(ushort[] loadout, ushort mainWeapon) => new()
    {
        primary_unique_id = mainWeapon,
        secondary_unique_id = loadout[1],
        melee_unique_id = loadout[2],
        throw1_unique_id = Grenades[0],
        throw2_unique_id = Grenades[1],
        throw3_unique_id = Grenades[2],
    };

    static ushort CodeOf(string weapon) =>
        ushort.TryParse(CSVManager.instance.GetStringItem(CSVManager.CSVList.Weapon, "NAME", weapon, "CID"),
            CultureInfo.InvariantCulture, out var code)
            ? code
            : throw new ArgumentException($"unknown weapon {weapon}");
}
