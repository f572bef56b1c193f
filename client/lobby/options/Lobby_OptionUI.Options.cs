/*
 * Connects the controls of the options page to the values in Game_Optione. BindOptions builds one
 * table for buttons and one for sliders, and reading, saving and resetting all loop over them, so
 * such an option needs just one row there. ReadOptions moves the controls to the saved values;
 * from then on a change goes through ApplyChange and can take effect at once, but most values are
 * stored only by SaveOptions. BindOptions has to run first, because the tables are empty until
 * then. The language has no row and is handled separately in each step.
 */
namespace Ironveil.Client;

// The options: where each one is saved, what it changes at once, and its default.
public partial class Lobby_OptionUI
{
    /// <summary>
    /// ResetButton compares these numbers with ChooseTab, so they must match the numbers of the
    /// tabs.
    /// </summary>
    const int GraphicsTab = 0;
    const int SoundTab = 1;

    /// <summary>The option is not changed by a reset button.</summary>
    const int NoReset = -1;

    const int FastFrames = 60;
    const int SlowFrames = 30;

    /// <summary>
    /// The controls from here to Language must be assigned before BindOptions, which sets a
    /// callback on each one and would fail on null.
    /// </summary>
    public OptionButtons TextureQullity = null!;
    public OptionButtons Texturefillter = null!;
    public OptionButtons ShdowEffect = null!;
    public OptionButtons BloomEffect = null!;
    public OptionButtons Killeffect = null!;
    public OptionButtons Vegetation = null!;
    public OptionButtons NoTexture = null!;
    public OptionButtons EnchantEffect = null!;
    public OptionButtons Optimization = null!;
    public OptionButtons FrameRate = null!;
    public OptionSliderBar gameSund = null!;
    public OptionSliderBar lobbySound = null!;
    public OptionSliderBar RadioSund = null!;
    public OptionSliderBar CameraSensitivify = null!;
    public OptionSliderBar SniperSensitivify = null!;
    public OptionSliderBar GyroscopeSensitivify = null!;
    public OptionSliderBar SniperGyroscopeSensitivify = null!;
    public OptionButtons AutoFire = null!;
    public OptionButtons SniperMode = null!;
    public OptionButtons MeleeMode = null!;
    public OptionButtons Sitting = null!;
    public OptionButtons SlowWalking = null!;
    public OptionButtons SniperScopeMode = null!;
    public OptionButtons Gyroscope = null!;
    public OptionButtons JoyStickMode = null!;
    public OptionButtons AimAssist = null!;
    public OptionSliderBar AimSensitivityValue = null!;
    public OptionDropDown Language = null!;

    Choice[] choices = [];
    Scale[] scales = [];

    /// <summary>
    /// Whether a changed control applies its option at once. False while the page is closed or being prepared.
    /// </summary>
    bool isListening;

    /// <summary>An option with a button for each value.</summary>
    /// <param name="Tab">The tab whose reset button sets it to <paramref name="Default"/>.</param>
    sealed record Choice(OptionButtons Row, Func<int> Read, Action<int> Store, int Tab = NoReset, int Default = 0,
        Action<int>? Apply = null);

    /// <summary>An option with a slider.</summary>
    sealed record Scale(OptionSliderBar Bar, Func<float> Read, Action<float> Store, int Tab = NoReset,
        float Default = 0, Action<float>? Apply = null);

    /// <summary>
    /// Looked up at each use, so the lambdas in BindOptions read and write the current instance.
    /// Methods passed directly, such as Options.DoShadow, stay bound to the instance that exists
    /// when BindOptions runs.
    /// </summary>
    static Game_Optione Options => Game_Optione.instance;

    /// <summary>
    /// A row that names no tab keeps NoReset, and one that names no default is reset to 0. Without
    /// Apply, a change stays in the control until SaveOptions: BloomEffect, for example, is reset
    /// to 0 with the graphics tab but changes nothing at once.
    /// </summary>
    void BindOptions()
    {
        // The control, how its value is read and stored, its tab and default, and what a change does at once.
        choices =
        [
            new(TextureQullity, () => Options.TextureQullityValue, v => Options.TextureQullityValue = v, GraphicsTab, 2,
                Options.DoTextureQullity),
            new(Texturefillter, () => Options.TexturefillterValue, v => Options.TexturefillterValue = v, GraphicsTab, 1,
                Options.DoTexturefillter),
            new(ShdowEffect, () => Options.ShdowEffectValue, v => Options.ShdowEffectValue = v, GraphicsTab,
                0, Options.DoShadow),
            new(BloomEffect, () => Options.BloomEffectValue, v => Options.BloomEffectValue = v, GraphicsTab),
            new(Killeffect, () => Options.KilleffectValue, v => Options.KilleffectValue = v, GraphicsTab, 1),
            new(Vegetation, () => Options.VegetationValue, v => Options.VegetationValue = v, GraphicsTab),
            new(NoTexture, () => Options.NoTextureValue, v => Options.NoTextureValue = v, GraphicsTab),
            new(EnchantEffect, () => Options.EnchantEffectValue, v => Options.EnchantEffectValue = v, GraphicsTab,
                1, DeEnchantEffect),
            new(Optimization, () => Options.OptimizationValue, v => Options.OptimizationValue = v),
            new(FrameRate, () => Options.FrameRateValue, v => Options.FrameRateValue = v, Apply: DoFrameRate),
            new(AutoFire, () => Options.AutoFireValue, v => Options.AutoFireValue = v, ControlsTab),
            new(SniperMode, () => Options.SniperModeValue, v => Options.SniperModeValue = v, ControlsTab),
            new(MeleeMode, () => Options.MeleeModeValue, v => Options.MeleeModeValue = v, ControlsTab),
            new(Sitting, () => Options.SittingValue, v => Options.SittingValue = v, ControlsTab),
            new(SlowWalking, () => Options.SlowWalkingValue, v => Options.SlowWalkingValue = v, ControlsTab),
            new(SniperScopeMode, () => Options.SniperScopeModeValue,
                v => Options.SniperScopeModeValue = v, ControlsTab),
            new(Gyroscope, () => Options.GyroscopeValue, v => Options.GyroscopeValue = v, ControlsTab),
            new(JoyStickMode, () => Options.JoystickModeValue, v => Options.JoystickModeValue = v, ControlsTab),
            new(AimAssist, () => Options.AimAssitantValue, v => Options.AimAssitantValue = v),
        ];
        // The last three sliders have no tab, so resetting the controls tab leaves them as they
        // are.
        scales =
        [
            new(gameSund, () => Options.gameSoundValue, v => Options.gameSoundValue = v, SoundTab,
                0.4f, Options.DoGameSound),
            new(lobbySound, () => Options.lobbySoundValue, v => Options.lobbySoundValue = v, SoundTab,
                0.4f, Options.DoLobbysound),
            new(RadioSund, () => Options.RadioSundValue, v => Options.RadioSundValue = v, SoundTab, 0.4f),
            new(CameraSensitivify, () => Options.CameraSensitivifyValue,
                v => Options.CameraSensitivifyValue = v, ControlsTab, 0.5f),
            new(SniperSensitivify, () => Options.SniperScopeSensitivityValue,
                v => Options.SniperScopeSensitivityValue = v, ControlsTab, 0.1f),
            new(GyroscopeSensitivify, () => Options.GyroscopeScopeSensitivityValue,
                v => Options.GyroscopeScopeSensitivityValue = v),
            new(SniperGyroscopeSensitivify, () => Options.SniperGyroscopeScopeSensitivityValue,
                v => Options.SniperGyroscopeScopeSensitivityValue = v),
            new(AimSensitivityValue, () => Options.AimSensitivityValue, v => Options.AimSensitivityValue = v),
        ];

        // The callback is assigned, not added, so binding again doesn't apply a change twice.
        foreach (var choice in choices)
            choice.Row.GetValueTodo = v => ApplyChange(choice.Apply, v);

        foreach (var scale in scales)
            scale.Bar.valueChangDo = v => ApplyChange(scale.Apply, v);

        // The list passes its index, which starts at 0; DoLanguage converts it to a language
        // number.
        Language.GetValueTodo = v => ApplyChange(DoLanguage, v);
    }

    void ApplyChange<T>(Action<T>? apply, T value)
    {
        // Options without an immediate effect pass null here, and nothing happens.
        if (isListening)
            apply?.Invoke(value);
    }

    /// <summary>Shows the saved value of every option, which also applies it.</summary>
    void ReadOptions()
    {
        // This must come before the controls are moved. Otherwise ApplyChange would drop their
        // callbacks, and the saved values would be shown without being applied.
        isListening = true;
        Options.Together(() =>
        {
            foreach (var choice in choices)
                choice.Row.TouchButton(choice.Read());

            foreach (var scale in scales)
                scale.Bar.Setslider(scale.Read());

            // Saved languages count from 1 and the list from 0, so a saved 3 selects index 2.
            // DoLanguage turns it back into 3 and stops if that language is already in use.
            Language.GetValue(Options.LanguageValue - 1);
        });
    }

    /// <summary>
    /// Stores the state of all controls, changed or not, so ReadOptions must have filled them
    /// first. Otherwise their initial positions would overwrite the saved values.
    /// </summary>
    void SaveOptions() => Options.Together(() =>
    {
        foreach (var choice in choices)
            choice.Store(choice.Row.choose);

        foreach (var scale in scales)
            scale.Store(scale.Bar.slider.Value);

        // The reverse of the step in ReadOptions: index 2 is stored as 3.
        Options.LanguageValue = Language.choose + 1;
    });

    /// <summary>Resets the options of the open tab to their defaults.</summary>
    public void ResetButton()
    {
        // Moving the control also runs its Apply, so a reset is seen at once but is stored only by
        // SaveOptions. On the sound tab no button row matches, and just the three volume sliders
        // return to 0.4.
        foreach (var choice in choices.Where(c => c.Tab == ChooseTab))
            choice.Row.TouchButton(choice.Default);

        foreach (var scale in scales.Where(s => s.Tab == ChooseTab))
            scale.Bar.Setslider(scale.Default);
    }

    /// <summary>
    /// Only 1 selects 60 frames per second; any other value gives 30.
    /// </summary>
    static void DoFrameRate(int input) => App.TargetFrameRate = input == 1 ? FastFrames : SlowFrames;

    /// <summary>The weapon in the lobby shows or hides its enchantment effect at once.</summary>
    static void DeEnchantEffect(int input)
    {
        // Set before the early return, so the choice also counts when the lobby has no character
        // or weapon to update.
        Weapon.isEncantEffectOn = input;
        if (EquipManager.GetLobbyCharacter()?.Get<Equip3>()?._Weapon.OrNull() is not { } weapon)
            return;

        // The grade comes from the player's items, found by the weapon's My_ASN. A weapon that
        // isn't among them keeps its present effect.
        if (User.kx_item.TryGetValue(weapon.My_ASN, out var item))
            weapon.OnEffectSet_1(item.enchant_grade);
    }

    /// <summary>Saved at once, unlike the other options.</summary>
    /// <param name="input">The index in the list.</param>
    void DoLanguage(int input)
    {
        var language = (TLanguageManager.Language)(input + 1);
        // Stops numbers that aren't a Language, and avoids a needless change when ReadOptions
        // selects the language already in use.
        if (!Enum.IsDefined(language) || language == TLanguageManager.Current)
            return;

        Options.LanguageValue = (int)language;
        TLanguageManager.ChangeLanguage(language);
    }
}
