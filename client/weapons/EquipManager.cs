namespace Ironveil.Client;

/// <summary>Dresses characters: puts meshes from the libraries of parts into the slots of a model.</summary>
[Later]
public class EquipManager : SingleTon<EquipManager>
{
    /// <summary>A slot of a body. The slot's object has the member's name.</summary>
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
        Chest2 = 300,
        HandRight = 301,
        Arm_ShortRight = 302,
        Arm_LongRight = 303,
        FootRight = 304,
        Foot_AddRight = 305,
        Head = 306,
        Head2 = 307,
    }

    /// <summary>What goes into a slot; without a mesh the slot stays empty.</summary>
    /// <param name="root">Name of the root bone.</param>
    /// <param name="bones">Names of the bones, in the order of the mesh.</param>
    public readonly record struct Info(Model? mesh, string root, string[] bones, Material[] materials, Part part);

    /// <summary>All parts there are.</summary>
    public List<SkinnedRenderer> ModelList { get; } = [];

    /// <summary>Makes the libraries exist early.</summary>
    public static void Init() => _ = Instance;

    /// <summary>A model for the lobby, with its head.</summary>
    public static SceneObject? Create(string value) => null;

    public static Character.Gender GetGender(string? characterName) => Character.Gender.None;

    public static void SetHead(Equip3 character, string value)
    {
    }

    public static void SetCloth(Equip3 character, string[] itemcodes)
    {
    }

    public static void SetCloth(Equip3 character, int[] cids)
    {
    }

    public static void SetCloth(Equip3 character, string[] objs, int[] parts)
    {
    }

    /// <param name="asn">Serial of the player's item, whose enchant effect shows; -1 for none.</param>
    public static void SetWeapon(Equip3 character, string code, int asn)
    {
    }

    public static SceneObject? GetLobbyCharacter() => null;

    public static string[] GetLobbyCloth() => [];

    public static void SetLobbyCloth()
    {
    }

    public static void SetLobbyCloth(string[] itemcodes)
    {
    }

    public static string GetLobbyWeapon() => "";

    public static int GetLobbyWeaponItemAsn() => -1;

    public static void SetLobbyWeapon()
    {
    }

    public static void SetLobbyWeapon(string itemcode, int asn)
    {
    }

    public static void SetLobbyOrigin(bool isShopOff)
    {
    }

    /// <summary>Prepares the slots of a template.</summary>
    public static void ResetMakeSMRs(SceneObject character)
    {
    }
}
