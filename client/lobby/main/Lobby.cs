using static Ironveil.Client.GameServer_Client_ProtocolList;

namespace Ironveil.Client;

/// <summary>The root of the lobby scene.</summary>
public sealed class Lobby : SceneBase
{
    /// <summary>The consumable that brings two more loadouts.</summary>
    const uint ExtraLoadouts = 1017;
    const int PlainLoadouts = 2;
    const int AllLoadouts = 4;

    /// <summary>Emblems and titles have no higher number.</summary>
    const int LastDefineId = 10000;

    const int PrimarySlot = 0;
    static readonly int[] ThrownSlots = [10, 11, 12];

    /// <summary>The slots that the player fills.</summary>
    static readonly int[] ShownSlots = [PrimarySlot, 5, 13, .. ThrownSlots];

    /// <summary>The scene that the player came from.</summary>
    [NotStored] public eSceneType preScene;

    static LobbyUserData User => UserInfo.instance.myStats.lobbyuserData;

    public override void Initialize(object[] args)
    {
        base.Initialize(args);
        EquipManager.Init();
        ApplySound();
        Game_Optione.instance.DoTexture_Filter_Quilty();
        RemoveTimeleftZeroItem();
        if (args.Length > 0)
        {
            preScene = (eSceneType)args[0];
            if (preScene is eSceneType.Title or >= eSceneType.ffa_Desert and <= eSceneType.survivor_island)
                UIManager.instance.OpenUI(eUItype.Lobby_MainUI, false, false);
        }

        StartMusic();
        Weapon.isEncantEffectOn = -1;
    }

    static void StartMusic()
    {
        if (!UIManager.instance.IsOpen(eUItype.LoadingUI))
            SceneObject.Destroy(SceneObject.Find(TitleMusic.ObjectName));

        if (ResourceManager.Instance.Load<SceneObject>("NoBundle/BGMLobby") is { } music)
            SceneObject.Copy(music);

        ApplySound();
    }

    static void ApplySound()
    {
        var options = Game_Optione.instance;
        options.DoGameSound(options.gameSoundValue);
        options.DoLobbysound();
    }

    /// <summary>Takes what the player no longer has out of characters and loadouts, and saves the characters.</summary>
    public void RemoveTimeleftZeroItem()
    {
        foreach (var character in User.kx_character)
            TakeOffMissing(character);

        DressLobbyCharacter();
        FitLoadouts();
        foreach (var loadout in User.kx_ware)
        {
            foreach (var slot in ShownSlots)
            {
                if (!User.kx_item.ContainsKey(loadout.iware[slot]))
                    loadout.iware[slot] = 0;
            }
        }

        if (User.kx_ware.Count > 0 && User.kx_item.TryGetValue(User.kx_ware[0].iware[PrimarySlot], out var weapon))
            EquipManager.SetLobbyWeapon(weapon.itemcode, weapon.iasn);
        else
            EquipManager.SetLobbyWeapon("", -1);

        User.current_title_define_id = Known(User.current_title_define_id);
        User.current_emblem_define_id = Known(User.current_emblem_define_id);
        SaveCharacters();
    }

    static void TakeOffMissing(KX_CHARACTER character)
    {
        for (var i = 0; i < character.equip_status.Length; i++)
        {
            // What is no plain serial has a meaning of the server's, and goes back to it as it came.
            if (character.equip_status[i] is not (>= int.MinValue and <= int.MaxValue and var worn) || User.kx_item.ContainsKey((int)worn))
                continue;

            character.character_equip_item.RemoveAll(item => item.iasn == worn);
            character.equip_status[i] = 0;
        }
    }

    static void DressLobbyCharacter()
    {
        var main = User.kx_character.FindIndex(c => c.ig_usn == User.fg_usn);
        if (main < 0)
            return;

        var worn = new List<string>();
        foreach (var serial in User.kx_character[main].equip_status)
        {
            if (User.kx_item.TryGetValue(unchecked((int)serial), out var item))
                worn.Add(item.itemcode);
        }

        EquipManager.SetLobbyCloth([.. worn]);
    }

    /// <summary>Two loadouts, or four for who owns the extra ones. These throw what the first one throws.</summary>
    static void FitLoadouts()
    {
        var loadouts = User.kx_ware;
        var ownsExtra = User.kx_webitem.ContainsKey(ExtraLoadouts);
        while (ownsExtra && loadouts.Count is > 0 and < AllLoadouts)
        {
            var made = new KX_WARE();
            made.create();
            loadouts.Add(made);
        }

        if (!ownsExtra && loadouts.Count > PlainLoadouts)
            loadouts.RemoveRange(PlainLoadouts, loadouts.Count - PlainLoadouts);

        foreach (var extra in loadouts.Skip(PlainLoadouts))
        {
            foreach (var slot in ThrownSlots)
                extra.iware[slot] = loadouts[0].iware[slot];
        }
    }

    static int Known(int defineId) => defineId is < 0 or > LastDefineId ? 0 : defineId;

    static void SaveCharacters()
    {
        if (GameNet.TCP is not { } link)
            return;

        var characters = User.kx_character;
        if (characters.Exists(c => c.ig_usn == User.fg_usn))
            link.Send(KX_SAVEBASICCHARACTERINDB_REQ, p => p.Write(User.fg_usn));

        if (characters.Count == 0)
            return;

        link.Send(KX_SAVECHARACTERDATAINDB_REQ, p =>
        {
            p.Write(characters.Count);
            foreach (var character in characters)
            {
                p.Write(character.ig_usn);
                foreach (var serial in character.equip_status)
                    p.Write(serial);
            }
        });
    }
}
