using System.Globalization;

namespace Ironveil.Client;

/// <summary>
/// Dresses characters: assigns the models of outfit items to the slots of a body, and puts weapons into the hands of
/// characters in the lobby.
/// </summary>
public class EquipManager : SingleTon<EquipManager>
{
    /// <summary>A slot of a body. The slot's object has the name of the member.</summary>
    public enum Part
    {
        Head_Upper = 0,
        Head_Goggle = 1,
        Head_Band = 2,
        Head_Set = 3,
        Face = 6,
        Face_Mask = 7,
        Face_Goggle = 8,
        Chest = 11,
        Chest_Scabbard = 12,
        Chest_Back = 13,
        Hand = 16,
        Arm_Short = 17,
        Arm_Long = 18,
        Leg = 21,
        Leg_Holster = 22,
        Leg_Guard = 23,
        Foot = 26,
        Foot_Add = 27,
        Accessory_Left = 31,
        Accessory_Right = 32,
        Accessory_Belt = 33,
        Accessory_Thigh = 34,
        Suit = 81,
        Chest2 = 300,
        HandRight = 301,
        Arm_ShortRight = 302,
        Arm_LongRight = 303,
        FootRight = 304,
        Foot_AddRight = 305,
        Head = 306,
        Head2 = 307,
    }

    /// <summary>The contents of a slot. Without a mesh, the slot stays empty.</summary>
    /// <param name="root">The name of the root bone.</param>
    /// <param name="bones">The names of the bones, in the order of the mesh.</param>
    public readonly record struct Info(Model? mesh, string root, string[] bones, Material[] materials, Part part);

    /// <summary>The pieces of a body without an outfit, by the words in their names.</summary>
    static readonly (string Word, Part Part)[] DefaultBody =
    [
        ("upperbody", Part.Chest), ("leftarm", Part.Arm_Short), ("lefthand", Part.Hand),
        ("rightarm", Part.Arm_ShortRight), ("righthand", Part.HandRight),
        ("legs", Part.Leg), ("leftfoot", Part.Foot), ("rightfoot", Part.FootRight),
    ];

    /// <summary>
    /// A piece of a body without an outfit is also found if one of these changes to the name of its mesh gives the
    /// wanted name. The first entry stands for the unchanged name, and is the only one that the current models need.
    /// </summary>
    static readonly (string From, string To)[] OtherNames =
    [
        ("", ""), ("lefthand", "hand"), ("upperbody", "replace"), ("leftfoot", "foot"), ("leftfoot", "replace"),
        ("upperbody", "replace_jacket"), ("legs", "replace"), ("black", "gray"),
        ("upperbody_jacket", "replace_jacket_"),
    ];

    EquipManager()
    {
        foreach (var template in ResourceManager.Instance.LoadAll<SceneObject>("Character"))
        {
            if (template.Name.Contains("Man_") || template.Name.Contains("man_"))
                ModelList.AddRange(template.GetAllBelow<SkinnedRenderer>(includeHidden: true));
        }
    }

    /// <summary>The models of all outfit items, heads and bare bodies.</summary>
    public List<SkinnedRenderer> ModelList { get; } = [];

    /// <summary>Loads all parts early, so that the first outfit doesn't have to wait for them.</summary>
    public static void Init() => _ = Instance;

    /// <summary>A model for the lobby, with its head.</summary>
    public static SceneObject? Create(string value)
    {
        if (ResourceManager.Instance.Load<SceneObject>("Character/" + GetGender(value)) is not { } template)
            return null;

        var model = SceneObject.Copy(template);
        var body = model.Get<Equip3>()!;
        SetHead(body, value);
        if (model.GetBelow<Figure>() is { } figure)
        {
            // Outside matches, characters wear their own colours, which depend on the head.
            figure.IsPreview = true;
            figure.TakeColors(body.Slot(Part.Head)?.Materials.FirstOrDefault() ?? Material.Default);
        }

        return model;
    }

    public static Character.Gender GetGender(string? characterName) => characterName switch
    {
        "SDU" or "SRG" or "SIAM" or "EID" => Character.Gender.Woman,
        "SAS" or "DELTA" or "SSD" or "ROKMC" or "SPETSNAZ" or "GIGN" or "PSU" or "SWAT" or "KKX" or "FORCERECON"
            or "GSG9" or "SASR" => Character.Gender.Man,
        _ => Character.Gender.None,
    };

    public static void SetHead(Equip3 character, string value)
    {
        character._Name = value.ToLowerInvariant();
        Apply(character, GetHead(value));
    }

    /// <summary>The head and, if the character has any, the hair.</summary>
    public static List<Info> GetHead(string characterName)
    {
        var name = characterName.ToLowerInvariant();
        var parts = Instance.ModelList;
        var infos = new List<Info>();
        if (parts.Find(p => p.Name.Contains(name) && p.Name.Contains("_head")) is { } head)
            infos.Add(ChangeInfo(head) with { part = Part.Head });

        if (parts.Find(p => p.Name.Contains(name) && p.Name.Contains("hair") && !p.Name.Contains("band")) is { } hair)
            infos.Add(ChangeInfo(hair) with { part = Part.Head2 });

        return infos;
    }

    /// <param name="itemcodes">Keys of the table Equipitems.</param>
    public static void SetCloth(Equip3 character, string[] itemcodes) =>
        SetCloth(character, "ITEMCODE", itemcodes.Where(c => !string.IsNullOrEmpty(c)));

    /// <param name="cids">CIDs of the table Equipitems; 0 for none.</param>
    public static void SetCloth(Equip3 character, int[] cids) =>
        SetCloth(character, "CID", cids.Where(c => c != 0).Select(c => c.ToString(CultureInfo.InvariantCulture)));

    static void SetCloth(Equip3 character, string column, IEnumerable<string> keys)
    {
        const CSVManager.CSVList table = CSVManager.CSVList.Equipitems;
        var worn = keys.ToArray();
        SetCloth(
            character,
            Array.ConvertAll(worn, key => CSVManager.instance.GetStringItem(table, column, key, "OBJECT") ?? ""),
            Array.ConvertAll(worn, key => CSVManager.instance.GetIntItem(table, column, key, "CHR_ITEM")));
    }

    public static void SetCloth(Equip3 character, string[] objs, int[] parts)
    {
        var infos = new List<Info>();
        for (var i = 0; i < objs.Length; i++)
            infos.AddRange(GetInfos(character._Gender, objs[i], parts[i], character._Name));

        Apply(character, infos);
    }

    /// <summary>
    /// The slots that an outfit item fills on a body. An entry without a mesh hides a slot that the item covers.
    /// The table has one name per item, but gloves, shoes and sets consist of several meshes. Their names differ in one
    /// word: the item "…_gloves_hand" has the meshes "…_gloves_lefthand" and "…_gloves_righthand".
    /// </summary>
    /// <param name="part">The column CHR_ITEM: a slot, or a kind of item that covers several slots.</param>
    public static List<Info> GetInfos(Character.Gender gender, string? objName, int part, string characterName)
    {
        var infos = new List<Info>();
        if (string.IsNullOrEmpty(objName))
            return infos;

        var name = WithoutExtension(objName);
        // The grey set uses the meshes of the black one.
        if (name.Contains("gray_rabbit"))
            name = name.Replace("gray", "black");

        void Add(string meshName, Part slot, bool hideIfMissing = false)
        {
            if (FindMesh(Instance.ModelList, meshName, gender, characterName) is { } found)
                infos.Add(ChangeInfo(found) with { part = slot });
            else if (hideIfMissing)
                infos.Add(new Info(null, "", [], [], slot));
        }

        switch (part)
        {
            // Gloves.
            case (int)Part.Hand:
                Add(name.Replace("hand", "lefthand"), Part.Hand);
                Add(name.Replace("hand", "righthand"), Part.HandRight);
                break;
            // Shoes.
            case (int)Part.Foot:
                Add(name.Replace("foot", "leftfoot"), Part.Foot);
                Add(name.Replace("foot", "rightfoot"), Part.FootRight);
                break;
            // Gaiters above the shoes.
            case (int)Part.Foot_Add:
                Add(name.Replace("foot", "leftfoot"), Part.Foot_Add);
                Add(name.Replace("foot", "rightfoot"), Part.Foot_AddRight);
                break;
            // Jackets that also cover the arms.
            case 121 or 122 or 124 or 210:
                // A few sets name their meshes differently.
                if (gender == Character.Gender.Man
                    && (name.Contains("viperset") || name.Contains("platinum_counterterror")))
                    name = name.Replace("_jacket", "");

                var chest = name.Contains("pink_rabbitset") ? "jacket" : "upperbody";
                Add(name.Replace("replace", chest), Part.Chest);
                Add(name.Replace("replace", "leftarm"), Part.Arm_Short, hideIfMissing: true);
                Add(name.Replace("replace", "rightarm"), Part.Arm_ShortRight, hideIfMissing: true);
                break;
            // Trousers with shoes.
            case 254 or 255:
                Add(name.Replace("replace", "legs"), Part.Leg);
                Add(name.Replace("replace", "leftfoot"), Part.Foot, hideIfMissing: true);
                Add(name.Replace("replace", "rightfoot"), Part.FootRight, hideIfMissing: true);
                break;
            // All other items fill one slot. For some kinds, the slot has another number than the kind.
            default:
                Add(name, part switch
                {
                    5 => Part.Head_Upper,
                    123 => Part.Chest,
                    212 => Part.Head_Set,
                    250 or 256 => Part.Leg,
                    251 => Part.Leg_Holster,
                    _ => (Part)part,
                });
                break;
        }

        return infos;
    }

    /// <summary>The character's own version of a part. If there is none, the version of the common character.</summary>
    public static SkinnedRenderer? FindMesh(List<SkinnedRenderer> list, string value,
        Character.Gender gender, string characterName)
    {
        var ownName = value.Replace("deltaforce", characterName);
        if (list.Find(p => p.Name == ownName) is { } found)
            return found;

        var commonName = characterName.Length == 0
            ? ownName
            : ownName.Replace(characterName, CommonCharacter(gender));
        return list.Find(p => p.Name == commonName);
    }

    static string CommonCharacter(Character.Gender gender) => gender == Character.Gender.Woman ? "sdu" : "deltaforce";

    static string WithoutExtension(string name) => name.Replace(".FXA", "").Replace(".fxa", "");

    /// <summary>The pieces of a body without an outfit.</summary>
    public static List<Info> GetDefaults(Character.Gender gender)
    {
        var owner = gender == Character.Gender.Man ? "deltaforce" : "sdu";
        var prefix = $"kx_c_{owner}_";
        var infos = new List<Info>();
        foreach (var (word, part) in DefaultBody)
        {
            if (Getsmr(gender, prefix + word) is { } found)
                infos.Add(ChangeInfo(found) with { part = part });
        }

        return infos;
    }

    /// <summary>Finds a piece of a body without an outfit, also by an alternative name.</summary>
    public static SkinnedRenderer? Getsmr(Character.Gender gender, string value)
    {
        var name = WithoutExtension(gender == Character.Gender.Woman ? value.Replace("deltaforce", "sdu") : value);
        return Instance.ModelList.Find(p => OtherNames.Any(other => Rename(p.Name, other.From, other.To) == name));

        static string Rename(string original, string from, string to) =>
            from.Length == 0 ? original : original.Replace(from, to);
    }

    /// <summary>The slot contents that look like this renderer.</summary>
    public static Info ChangeInfo(SkinnedRenderer renderer) =>
        new(renderer.Model, renderer.RootBone.OrNull()?.Owner.Name ?? "", [.. renderer.Model?.Bones ?? []],
            renderer.Materials, default);

    /// <summary>
    /// Replaces everything on a body, and shows the bare body where nothing covers it. The head and the hair stay,
    /// unless the list contains new ones.
    /// </summary>
    public static void Apply(Equip3 character, List<Info> infos)
    {
        foreach (var slot in character.SMRs)
            slot.Owner.SetActive(false);

        character.EnableHead(true);
        character.EnableFace(false);
        foreach (var info in infos)
            PutOn(character, info);

        // A face item hides the head. A whole mask hides the head and any face item.
        foreach (var info in infos)
        {
            if (info.part is Part.Head_Set or Part.Face)
                character.EnableHead(false);

            if (info.part is Part.Head_Set)
                character.EnableFace(false);
        }

        // A head without hair is shown without a body. All current characters have hair.
        if (infos is [{ part: Part.Head }])
            return;

        foreach (var info in GetDefaults(character._Gender))
        {
            if (character.Slot(info.part) is { Owner.Active: false })
                PutOn(character, info);
        }
    }

    static void PutOn(Equip3 character, Info info)
    {
        if (character.Slot(info.part) is not { } slot)
            return;

        Transform? Bone(string name) => Array.Find(character.Bones, b => b != null && b.Owner.Name == name);
        slot.Model = info.mesh;
        slot.Materials = info.materials;
        slot.RootBone = Bone(info.root);
        slot.Bones = Array.ConvertAll(info.bones, Bone);
        slot.Owner.SetActive(true);
    }

    /// <summary>Puts a weapon into a model's hand, or removes it.</summary>
    /// <param name="code">A key of the table Weapon; empty for none.</param>
    /// <param name="asn">
    /// The serial number of the player's item, whose enchantment is displayed; 0 or -1 for none.
    /// </param>
    public static void SetWeapon(Equip3 character, string? code, int asn)
    {
        TakeWeapon(character);
        if (string.IsNullOrEmpty(code)
            || CSVManager.instance.GetStringItem(CSVManager.CSVList.Weapon, "ITEMCODE", code, "NAME") is not { } name
            || ResourceManager.Instance.Load<Weapon>("Weapon/" + name) is not { } template
            || character.Get<Character>() is not { RightHand: { } hand } body)
        {
            character.SetAni(null);
            return;
        }

        var weapon = SceneObject.Copy(template, hand);
        character._Weapon = weapon;
        weapon.My_ASN = asn;
        if (UserInfo.instance.myStats.lobbyuserData.kx_item.TryGetValue(asn, out var item))
            weapon.OnEffectSet_1(item.enchant_grade);

        if (body.LeftHand is { } left)
            (weapon as GunDual)?.SetEnable(left);

        character.SetAni(weapon);
    }

    static void TakeWeapon(Equip3 character)
    {
        if (character._Weapon.OrNull() is { } held)
        {
            // The left gun of a pair is attached to the other hand. Move it below the right one, so that both are
            // destroyed together.
            (held as GunDual)?.SetEnable(held.Transform);
            // Hide it at once, because the hand uses the first object that it finds.
            held.Transform.Owner.SetActive(false);
            SceneObject.Destroy(held.Transform.Owner);
        }

        character._Weapon = null;
    }

    /// <summary>The player's character in the lobby.</summary>
    public static SceneObject? GetLobbyCharacter() =>
        UIManager.instance.GetUI<Lobby_MainUI>(false)?.characterObj.OrNull();

    static Equip3? LobbyBody => GetLobbyCharacter()?.Get<Equip3>();

    static LobbyUserData User => UserInfo.instance.myStats.lobbyuserData;

    /// <summary>The item codes of everything that the player's selected character wears.</summary>
    public static string[] GetLobbyCloth() =>
        User.MainCharacter is { } main ? [.. main.character_equip_item.Select(i => i.itemcode)] : [];

    public static void SetLobbyCloth() => SetLobbyCloth(GetLobbyCloth());

    public static void SetLobbyCloth(string[] itemcodes)
    {
        if (LobbyBody is { } body)
            SetCloth(body, itemcodes);
    }

    /// <summary>
    /// The item code of the primary weapon in the displayed loadout, or null if it is missing or broken.
    /// </summary>
    public static string? GetLobbyWeapon() => FindLobbyWeapon()?.itemcode;

    /// <summary>The serial number of the weapon that <see cref="GetLobbyWeapon"/> returns; 0 for none.</summary>
    public static int GetLobbyWeaponItemAsn() => FindLobbyWeapon()?.iasn ?? 0;

    static KX_ITEM? FindLobbyWeapon()
    {
        // weaponType is the loadout in use, and nowViewWeaponType the one that the inventory shows. The lobby displays
        // the latter, or the first loadout if weaponType is invalid.
        var isValid = User.weaponType < LoadoutRules.MaxCount;
        var loadout = isValid ? User.nowViewWeaponType : 0;
        if (loadout < 0 || loadout >= User.kx_ware.Count)
            return null;

        var serial = User.kx_ware[loadout].iware[LoadoutRules.Primary];
        return User.kx_item.TryGetValue(serial, out var item) && item.duration != 0 ? item : null;
    }

    public static void SetLobbyWeapon() => SetLobbyWeapon(GetLobbyWeapon(), GetLobbyWeaponItemAsn());

    /// <summary>Returns false if the weapon can't be shown, so that the character's hands are empty.</summary>
    public static bool SetLobbyWeapon(string? itemcode, int asn)
    {
        if (LobbyBody is not { } body)
            return true;

        SetWeapon(body, itemcode, asn);
        return itemcode.IsEmpty() || body._Weapon is not null;
    }

    /// <summary>Shows the player's selected character with its own outfit again.</summary>
    /// <param name="isShopOff">Whether the shop was closed, so that the character must be created again.</param>
    public static void SetLobbyOrigin(bool isShopOff)
    {
        if (User.MainCharacter is not { } main)
            return;

        var name = CSVManager.instance.GetStringItem(
            CSVManager.CSVList.CharacterShopList, "CID", main.army, "NAME");
        if (name is not null)
            UIManager.instance.GetUI<Lobby_MainUI>(false)?.SpawnCharacter(
                name, isShopOff, profileCheck: false, weaponCode: "", itemCode: null);
    }

    /// <summary>Prepares a template: gives its skeleton one renderer per slot, named after the slot.</summary>
    public static void ResetMakeSMRs(SceneObject character)
    {
        var names = Enum.GetNames<Part>();
        var slots = character.GetAllBelow<SkinnedRenderer>(includeHidden: true);
        while (slots.Count < names.Length)
            slots.Add(SceneObject.Create("", character.Transform).Add<SkinnedRenderer>());

        for (var i = 0; i < slots.Count; i++)
            slots[i].Owner.Name = names[i % names.Length];
    }
}
