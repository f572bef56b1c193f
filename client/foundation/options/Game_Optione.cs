using System.Globalization;

namespace Ironveil.Client;

/// <summary>
/// The player's options. Every access reads or writes the option file, so code that needs a value each frame keeps a
/// copy. The file starts as a copy of the first row of the table GameOption. Unless noted otherwise, an int option is 1
/// if it is on and 0 if it is off.
/// </summary>
public partial class Game_Optione : Singleton<Game_Optione>
{
    const CSVManager.CSVList Table = CSVManager.CSVList.GameOption;

    /// <summary>Cached, because it is read whenever a match object is created; -1 until it was read.</summary>
    int GameOptionValue_IsOptimize = -1;

    /// <summary>The row of the file while <see cref="Together"/> is running.</summary>
    CSVRow? heldRow;
    bool isHeldChanged;

    /// <summary>
    /// Replaces the file if it can't be created. Contains the default options and the player's changes until the game
    /// ends.
    /// </summary>
    CSVRow? unsaved;

    static string GameOptionFolder => App.DataFolder + "/Option";

    static string GameOptionPath => GameOptionFolder + "/GameOption.csv";

    /// <summary>False until an option is read or written for the first time.</summary>
    public static bool HasFile => File.Exists(GameOptionPath);

    /// <summary>Whether the game uses fewer effects to run faster.</summary>
    public int OptimizationValue
    {
        get => GameOptionValue_IsOptimize = ReadInt("Optimization");
        set
        {
            GameOptionValue_IsOptimize = value;
            Write("Optimization", value);
        }
    }

    /// <summary>From 0 (low) to 3 (high).</summary>
    public int TextureQullityValue { get => ReadInt("TextureQullity"); set => Write("TextureQullity", value); }

    /// <summary>1 for antialiasing.</summary>
    public int TexturefillterValue { get => ReadInt("Texturefillter"); set => Write("Texturefillter", value); }
    public int ShdowEffectValue { get => ReadInt("ShdowEffect"); set => Write("ShdowEffect", value); }
    public int fogEffectValue { get => ReadInt("fogEffect"); set => Write("fogEffect", value); }
    public int BloomEffectValue { get => ReadInt("BloomEffect"); set => Write("BloomEffect", value); }
    public int KilleffectValue { get => ReadInt("Killeffect"); set => Write("Killeffect", value); }

    /// <summary>The master volume, from 0 to 1.</summary>
    public float gameSoundValue { get => ReadFloat("gameSound"); set => Write("gameSound", Clamp(value)); }
    public float lobbySoundValue { get => ReadFloat("lobbySound"); set => Write("lobbySound", Clamp(value)); }
    public float RadioSundValue { get => ReadFloat("RadioSound"); set => Write("RadioSound", Clamp(value)); }

    public float CameraSensitivifyValue
    {
        get => ReadFloat("CameraSensitivify");
        set => Write("CameraSensitivify", Clamp(value));
    }

    public float SniperScopeSensitivityValue
    {
        get => ReadFloat("SniperSensitivify");
        set => Write("SniperSensitivify", Clamp(value));
    }

    public float GyroscopeScopeSensitivityValue
    {
        get => ReadFloat("GyroscopeScopeSensitivity");
        set => Write("GyroscopeScopeSensitivity", Clamp(value));
    }

    public float SniperGyroscopeScopeSensitivityValue
    {
        get => ReadFloat("SniperGyroscopeScopeSensitivity");
        set => Write("SniperGyroscopeScopeSensitivity", Clamp(value));
    }

    /// <summary>1 if automatic fire is on.</summary>
    public int AutoFireValue { get => ReadInt("AutoFire"); set => Write("AutoFire", value); }

    /// <summary>0 if a sniper rifle fires when fire is pressed, 1 when it is released.</summary>
    public int SniperModeValue { get => ReadInt("SniperMode"); set => Write("SniperMode", value); }

    /// <summary>0 if a knife hits while fire is held, 1 when it is released.</summary>
    public int MeleeModeValue { get => ReadInt("MeleeMode"); set => Write("MeleeMode", value); }

    /// <summary>A <see cref="TLanguageManager.Language"/>, from 1 to 3.</summary>
    public int LanguageValue { get => ReadInt("Language"); set => Write("Language", value); }
    public int rejectInvitationValue { get => ReadInt("rejectInvitation"); set => Write("rejectInvitation", value); }
    public int HitSoundValue { get => ReadInt("HitSound"); set => Write("HitSound", value); }

    /// <summary>0 if maps have grass, 1 if not.</summary>
    public int VegetationValue { get => ReadInt("Vegetation"); set => Write("Vegetation", value); }

    /// <summary>1 if the crouch key toggles. Otherwise it must be held.</summary>
    public int SittingValue { get => ReadInt("Sitting"); set => Write("Sitting", value); }

    /// <summary>1 if the walk key toggles. Otherwise it must be held.</summary>
    public int SlowWalkingValue { get => ReadInt("SlowWalking"); set => Write("SlowWalking", value); }

    /// <summary>0 for a ring in sniper scopes, 1 for a cross.</summary>
    public int SniperScopeModeValue { get => ReadInt("SniperScopeMode"); set => Write("SniperScopeMode", value); }

    /// <summary>1 if turning the device turns the view.</summary>
    public int GyroscopeValue { get => ReadInt("Gyroscope"); set => Write("Gyroscope", value); }

    /// <summary>1 if the stick has a fixed position.</summary>
    public int JoystickModeValue { get => ReadInt("JoystickMode"); set => Write("JoystickMode", value); }

    /// <summary>1 if aim assist is on.</summary>
    public int AimAssitantValue { get => ReadInt("AimAssitant"); set => Write("AimAssitant", value); }
    public int NoTextureValue { get => ReadInt("NoTexture"); set => Write("NoTexture", value); }
    public float AimSensitivityValue { get => ReadFloat("AimSensitivity"); set => Write("AimSensitivity", value); }
    public int NoDecal { get => ReadInt("NoDecal"); set => Write("NoDecal", value); }
    public int NoMuzzle { get => ReadInt("NoMuzzle"); set => Write("NoMuzzle", value); }
    public int NoEffect { get => ReadInt("NoEffect"); set => Write("NoEffect", value); }

    /// <summary>1 for 60 frames per second, 0 for 30.</summary>
    public int FrameRateValue { get => ReadInt("FrameRate"); set => Write("FrameRate", value); }
    public int EnchantEffectValue { get => ReadInt("EnchantEffect"); set => Write("EnchantEffect", value); }

    public int GetIsOptimizeMode() =>
        GameOptionValue_IsOptimize == -1 ? OptimizationValue : GameOptionValue_IsOptimize;

    /// <summary>Reads and writes the file only once for all options that an action uses.</summary>
    public void Together(Action work)
    {
        MadeGameOptionCSV();
        // A damaged file is repaired option by option.
        heldRow = CSVManager.instance.ReadDevice(Table) is [var row, ..] && IsComplete(row) ? row : null;
        isHeldChanged = false;
        try
        {
            work();
        }
        finally
        {
            var changed = isHeldChanged ? heldRow : null;
            heldRow = null;
            if (changed is not null)
                CSVManager.instance.WriteCSV(Table, [changed]);
        }
    }

    static bool IsComplete(CSVRow row) =>
        CSVManager.instance.GetCSV(Table) is not null
            && Array.TrueForAll(CSVManager.instance.GetEntry(Table)!.Names, n => !string.IsNullOrWhiteSpace(row[n]));

    /// <summary>Creates the option file from the default values if it doesn't exist.</summary>
    public void MadeGameOptionCSV()
    {
        if (unsaved is not null || File.Exists(GameOptionPath))
            return;

        try
        {
            Directory.CreateDirectory(GameOptionFolder);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error(e, "options");
        }

        CSVManager.instance.MadeCSVinMobile(Table);
        if (!File.Exists(GameOptionPath) && CSVManager.instance.GetCSV(Table) is [var shipped, ..])
            unsaved = shipped.Copy();
    }

    // The next two methods have the form of CSVManager's callbacks SetReferneceCSV and NullReferenceToDo.

    /// <summary>Replaces the table of the editor's options with that of the game.</summary>
    [Unused]
    public CSVManager.CSVList SeterCSV(CSVManager.CSVList table) =>
        table == CSVManager.CSVList.GameOption_editer ? Table : table;

    /// <summary>
    /// Stores a value in the option file if its column is one of those listed here, and returns it unchanged.
    /// </summary>
    [Unused]
    public string? NullReferenceTodo(CSVManager.CSVList table, string column, string? value)
    {
        switch (column)
        {
            case "gameSound" or "lobbySound" or "RadioSound" or "CameraSensitivify" or "SniperSensitivify"
                or "GyroscopeScopeSensitivity" or "SniperGyroscopeScopeSensitivity":
                Write(column, Clamp(CSVManager.ToFloat(value)));
                break;
            case "Optimization":
                OptimizationValue = CSVManager.ToInt(value);
                break;
            case "Texturefillter" or "TextureQullity" or "ShdowEffect" or "BloomEffect" or "Killeffect" or "AutoFire"
                or "SniperMode" or "SniperScopeMode" or "MeleeMode" or "AimAssitant" or "SlowWalking" or "Sitting"
                or "Vegetation" or "JoystickMode" or "Gyroscope":
                Write(column, CSVManager.ToInt(value));
                break;
        }

        return value;
    }

    /// <summary>
    /// Reads an option. Tries again if that fails, because the first attempt may have repaired the file.
    /// </summary>
    int ReadInt(string key)
    {
        if (heldRow is not null)
            return heldRow.GetInt(key);

        MadeGameOptionCSV();
        if (unsaved is not null)
            return unsaved.GetInt(key);

        var value = CSVManager.instance.GetIntItemByPath(Table, 0, key);
        return value == int.MinValue ? CSVManager.instance.GetIntItemByPath(Table, 0, key) : value;
    }

    float ReadFloat(string key)
    {
        if (heldRow is not null)
            return heldRow.GetFloat(key);

        MadeGameOptionCSV();
        if (unsaved is not null)
            return unsaved.GetFloat(key);

        var value = CSVManager.instance.GeFloatItemByPath(Table, 0, key);
        return float.IsNaN(value) ? CSVManager.instance.GeFloatItemByPath(Table, 0, key) : value;
    }

    void Write(string key, int value) => Write(key, value.ToString(CultureInfo.InvariantCulture));

    void Write(string key, float value) => Write(key, value.ToString("G7", CultureInfo.InvariantCulture));

    /// <summary>
    /// Controls report their value whenever they are shown, so don't write a value that is already stored.
    /// </summary>
    void Write(string key, string value)
    {
        if (heldRow is not null)
        {
            heldRow[key] = value;
            isHeldChanged = true;
            return;
        }

        MadeGameOptionCSV();
        if (unsaved is not null)
        {
            unsaved[key] = value;
            return;
        }

        if (CSVManager.instance.GetStringItemByPath(Table, 0, key) == value)
            return;

        CSVManager.instance.changeValue(Table, 0, key, value);
    }

    /// <summary>Clamps to the range from 0 to 1; NaN stays.</summary>
    static float Clamp(float value) => Math.Clamp(value, 0, 1);
}
