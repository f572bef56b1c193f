using static Ironveil.Client.GameServer_Client_PlatformLogin;
using static Ironveil.Client.GameServer_Client_ProtocolList;

namespace Ironveil.Client;

// Starting a match without choosing a room.
public partial class LobbyTopUI
{
    [NotStored] public Popup_QuickStartUI? quickStartUI;

    /// <summary>Asks the server whether a quick match is possible.</summary>
    public void OnClick_QuickJoin()
    {
        if (Tutorial.IsSurvival_Tutorial())
        {
            ShowSurvivalTutorial();
            return;
        }

        if (!HoldsMainWeapon())
        {
            Screens.OpenTextUI(Texts.CannotPlay, Texts.NoMainWeapon);
            return;
        }

        if (Screens.WaitFor(RequestKind.Room))
            GameNet.TCP?.SendEmpty(KX_PLATFORM_QUICKMATCH_CHECK_REQ);
    }

    static void ShowSurvivalTutorial()
    {
        Tutorial.Instance.tutorial_Type = Tutorial_Type.SurvivalTutorial;
        Tutorial.Instance.survival_Type = Survival_Type.Start;
        if (Screens.GetUI<Tutorial_Manager>(true) is not { } pages)
            return;

        pages.Survival_Tutorial();
        pages.Owner.SetActive(true);
    }

    /// <summary>
    /// Whether the current loadout has a primary weapon. Broken ones were already removed from it in <see
    /// cref="Lobby_MainUI.WeaponDurationCheck"/>. If the current loadout no longer exists, the first one counts.
    /// </summary>
    public static bool HoldsMainWeapon()
    {
        var loadouts = User.kx_ware;
        var current = User.weaponType < loadouts.Count ? User.weaponType : 0;
        return loadouts.Count > 0 && loadouts[current].iware[LoadoutRules.Primary] >= 1;
    }

    /// <summary>Called when a quick match is possible: starts the search.</summary>
    public void QuickJoin()
    {
        GameNet.TCP?.SendEmpty(KX_SEARCHINSERVER_REQ);
        var room = UserInfo.instance.myStats.gameRoomData;
        room.room_userdata.Clear();
        room.isquick_match = true;
        Screens.StopWaiting();
        Screens.Open<Popup_QuickStartUI>();
        quickStartUI = Screens.GetUI<Popup_QuickStartUI>(true);
        quickStartUI?.Init();
    }
}
