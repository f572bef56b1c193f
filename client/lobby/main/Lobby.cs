namespace Ironveil.Client;

/// <summary>The root of the lobby scene.</summary>
public sealed class Lobby : SceneBase
{
    /// <summary>The highest number of an emblem or title.</summary>
    const int LastDefineId = 10000;

    /// <summary>The previous scene.</summary>
    [NotStored] public eSceneType preScene;

    static LobbyUserData User => UserInfo.instance.myStats.lobbyuserData;

    public override void Initialize(object[] args)
    {
        base.Initialize(args);
        EquipManager.Init();
        SoundResource.Instance.Init();
        ApplySound();
        Game_Optione.instance.DoTexture_Filter_Quilty();
        RemoveTimeleftZeroItem();
        if (args.Length > 0)
        {
            preScene = (eSceneType)args[0];
            var isFromMatch = preScene is >= eSceneType.ffa_Desert and <= eSceneType.survivor_island;
            if (isFromMatch || preScene == eSceneType.Title)
                UIManager.instance.Open<Lobby_MainUI>();
        }

        StartMusic();
        // Weapons read this option again when they are created.
        Weapon.isEncantEffectOn = -1;
    }

    static void StartMusic()
    {
        // The loading screen is only still open if the player returns to a room. No title music is playing then.
        if (!UIManager.instance.IsOpen(eUItype.LoadingUI))
            SceneObject.Destroy(SceneObject.Find(TitleMusic.ObjectName));

        if (ResourceManager.Instance.Load<SceneObject>("NoBundle/BGMLobby") is { } music)
            SceneObject.Copy(music);

        // The new music needs the volume, too.
        ApplySound();
    }

    static void ApplySound()
    {
        var options = Game_Optione.instance;
        options.DoGameSound(options.gameSoundValue);
        options.DoLobbysound();
    }

    /// <summary>
    /// Removes items that the player no longer has from characters and loadouts, and saves the characters. Also dresses
    /// and arms the lobby's character.
    /// </summary>
    public void RemoveTimeleftZeroItem()
    {
        foreach (var character in User.kx_character)
            TakeOffMissing(character);

        DressLobbyCharacter();
        Loadouts.FixCount();
        Loadouts.Clean(mayStay: _ => true);
        var weaponSerial = User.kx_ware.Count > 0 ? User.kx_ware[0].iware[LoadoutRules.Primary] : 0;
        if (User.kx_item.TryGetValue(weaponSerial, out var weapon))
            EquipManager.SetLobbyWeapon(weapon.itemcode, weapon.iasn);
        else
            EquipManager.SetLobbyWeapon(itemcode: "", asn: -1);

        User.current_title_define_id = ValidDefineId(User.current_title_define_id);
        User.current_emblem_define_id = ValidDefineId(User.current_emblem_define_id);
        Loadouts.SaveMainCharacter();
        Loadouts.SaveCharacters();
    }

    static void TakeOffMissing(KX_CHARACTER character)
    {
        for (var i = 0; i < character.equip_status.Length; i++)
        {
            // The lower half of the value is the item's serial number. Only other servers use the upper half, and this
            // client doesn't know what it means. Such a slot stays as it is, even if the item is gone.
            var worn = character.equip_status[i];
            var isSerial = worn is >= int.MinValue and <= int.MaxValue;
            if (!isSerial || User.kx_item.ContainsKey((int)worn))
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

    static int ValidDefineId(int defineId) => defineId is < 0 or > LastDefineId ? 0 : defineId;
}
