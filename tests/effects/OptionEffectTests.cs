/*
 * Writes each option of the game to its stored value and checks that one measured figure changes
 * from the expected usual result to the expected changed one. Three tables pair options with
 * figures: those that act during a match are checked one by one, those read at the start of a
 * match are changed together and measured again after one restart, and those for phones follow on
 * the phone platform after another restart. Measure puts player, enemy, view and loadout into the
 * same starting state before a figure method acts on the match, and clears the held input
 * afterwards. The figure methods rely on that state and return absolute values.
 */
using System.Numerics;

namespace Ironveil.Tests;

/// <summary>What each option changes. An option that changes nothing is a fault, and a new one needs a row here.</summary>
public class OptionEffectTests : PracticeFixture
{
    /// <summary>
    /// Toggle, NoPlants, WhenReleased, Cross and Fixed are all 1, like On. The names tell what the
    /// value selects for the option in its row.
    /// </summary>
    const int Off = 0, On = 1, Toggle = 1, NoPlants = 1, WhenReleased = 1, Thai = 2, Cross = 1, Fixed = 1;

    /// <summary>The player and an enemy stand on a platform above the map.</summary>
    const float Height = 100;

    /// <summary>
    /// Stand gives the enemy this health before each figure, so health below it means that the
    /// enemy was hit during this measurement.
    /// </summary>
    const int Life = 1000;

    /// <summary>The options that apply at once, or when the player changes them during a match.</summary>
    readonly Row[] ofRunningMatch;

    /// <summary>
    /// The options that the game reads when a match starts. None of these figures depends on another one of them.
    /// </summary>
    readonly Row[] ofNextMatch;

    /// <summary>The options for touch screens and motion sensors.</summary>
    readonly Row[] ofPhones;

    /// <summary>
    /// The tables are filled here and not in field initializers, because many rows refer to
    /// instance methods. Each figure is a delegate, so it is evaluated anew for the default and for
    /// the changed value.
    /// </summary>
    public OptionEffectTests() : base(dummies: 1, PlatformKind.Desktop, "KESTREL 7", "HERON 50")
    {
        // The option, a value that isn't the default, a figure, and that figure with the default and with the value.
        ofRunningMatch =
        [
            new(nameof(Game_Optione.TexturefillterValue), Off, () => Quality.AntiAliasing, 2, 0),
            new(nameof(Game_Optione.FrameRateValue), Off, () => App.TargetFrameRate, 60, 30),
            new(nameof(Game_Optione.OptimizationValue), On, ParticlesOfHit, 11, 2),
            new(nameof(Game_Optione.gameSoundValue), 0.7f, () => Listener.Volume, 0.4, 0.7),
            new(nameof(Game_Optione.lobbySoundValue), 0.7f, VolumeOfMusic, 0.4, 0.7),
            new(nameof(Game_Optione.LanguageValue), Thai, () => UIBase.GetLanguageText(Texts.Yes), "OK", "ตกลง"),
            new(nameof(Game_Optione.rejectInvitationValue), On, IsInvited, true, false),
            new(nameof(Game_Optione.CameraSensitivifyValue), 1, TurnByMouse, 38.1, 74.5),
            new(nameof(Game_Optione.SniperScopeSensitivityValue), 1, TurnInScope, 8.9, 62.9),
            new(nameof(Game_Optione.AimAssitantValue), On, TurnByAimAssist, 0, 0.6),
            new(nameof(Game_Optione.AimSensitivityValue), 1, TurnByAimAssist, 0.6, 1.1,
                Needed: nameof(Game_Optione.AimAssitantValue)),
            new(nameof(Game_Optione.AutoFireValue), On, FiresByItself, false, true),
            new(nameof(Game_Optione.SniperModeValue), WhenReleased, FiresSniperRifleWhileHeld, true, false),
            new(nameof(Game_Optione.MeleeModeValue), WhenReleased, StabsWhileHeld, true, false),
            new(nameof(Game_Optione.SittingValue), Toggle, StaysCrouched, false, true),
            new(nameof(Game_Optione.SlowWalkingValue), Toggle, KeepsWalking, false, true),
            new(nameof(Game_Optione.SniperScopeModeValue), Cross, LinesInScope, 0, 1),
        ];
        // All these values are in force at once when the second figures are taken, so a new row
        // must not influence the figure of another row.
        ofNextMatch =
        [
            new(nameof(Game_Optione.TextureQullityValue), 0, () => Quality.TextureLimit, 1, 3),
            new(nameof(Game_Optione.ShdowEffectValue), Off, Shadows, ShadowKind.Soft, ShadowKind.None),
            new(nameof(Game_Optione.BloomEffectValue), On, Blooms, 0, 1),
            new(nameof(Game_Optione.VegetationValue), NoPlants, ShowsPlants, true, false),
            new(nameof(Game_Optione.NoTextureValue), On, HasEnemyColors, true, false),
            new(nameof(Game_Optione.HitSoundValue), Off, ParticlesOfHit, 11, 0),
            new(nameof(Game_Optione.KilleffectValue), Off, AnnouncesHeadshot, true, false),
            new(nameof(Game_Optione.EnchantEffectValue), Off, DoesUpgradedGunGlow, true, false),
            new(nameof(Game_Optione.RadioSundValue), 0.7f, VolumeOfRadio, 0.4, 0.7),
        ];
        // The sensitivity rows start at 12.6, the changed figure of the gyroscope row, because
        // their needed option is already on when the usual figure is taken.
        ofPhones =
        [
            new(nameof(Game_Optione.JoystickModeValue), Fixed, IsStickUnderFinger, true, false),
            new(nameof(Game_Optione.GyroscopeValue), On, TurnByDevice, 0, 12.6),
            new(nameof(Game_Optione.GyroscopeScopeSensitivityValue), 1, TurnByDevice, 12.6, 21.6,
                Needed: nameof(Game_Optione.GyroscopeValue)),
            new(nameof(Game_Optione.SniperGyroscopeScopeSensitivityValue), 1, TurnByDeviceInScope, 12.6, 21.6,
                Needed: nameof(Game_Optione.GyroscopeValue)),
        ];
    }

    /// <param name="Needed">Another option, which must be on for this one to matter.</param>
    sealed record Row(string Option, float Value, Func<object> Figure, object Usual, object Changed,
        string? Needed = null);

    /// <summary>
    /// Looked up at each use, so no reference to an enemy is carried across a restart.
    /// </summary>
    static Character Enemy => InGameReceive.Find(Training.FirstId)!;

    static GameRoomData Room => UserInfo.instance.myStats.gameRoomData;

    static InGameUI Display => Own.m_InGameUI!;

    [Fact]
    public void Every_option_has_an_effect()
    {
        // No page has a control for fog.
        var options = typeof(Game_Optione).GetProperties().Select(p => p.Name)
            .Where(name => name.EndsWith("Value") && name != nameof(Game_Optione.fogEffectValue));
        Row[] rows = [.. ofRunningMatch, .. ofNextMatch, .. ofPhones];
        // Both lists are sorted, so the order of rows doesn't matter. A missing row, a second row
        // for the same option and a row for an excluded option all fail here.
        Assert.Equal(options.Order(), rows.Select(row => row.Option).Order());

        // These figures have to be taken before any option is changed. The array keeps the order
        // of the rows, which the pairing after the restart relies on.
        var usual = Array.ConvertAll(ofNextMatch, Measure);
        CheckOneByOne(ofRunningMatch);
        CheckDamageOfAutoFire();

        // One restart serves all rows, because every value is stored before it.
        foreach (var row in ofNextMatch)
            Set(row.Option, row.Value);

        Restart();
        foreach (var (row, figure) in ofNextMatch.Zip(usual))
            Compare(row, figure, Measure(row));

        // The platform is set before the restart, so that the new match starts as on a phone. The
        // values of the previous table aren't set back, so the phone figures are taken with them.
        App.Platform = PlatformKind.Phone;
        Restart();
        CheckOneByOne(ofPhones);
    }

    void CheckOneByOne(Row[] rows)
    {
        foreach (var row in rows)
        {
            // Without the needed option both figures would be the same. With aim assist on, for
            // example, its sensitivity changes the turn from 0.6 to 1.1 degrees, and with it off
            // the turn is 0.
            if (row.Needed is not null)
                Set(row.Needed, On);

            var usual = MeasureNow(row);
            var before = Set(row.Option, row.Value);
            Compare(row, usual, MeasureNow(row));
            // Puts the default back, so that the next row changes only its own option.
            Set(row.Option, before);
            if (row.Needed is not null)
                Set(row.Needed, Off);
        }
    }

    /// <summary>
    /// Set only stores a value. This brings the stored values into the running match before it
    /// measures, so it has to be called again after each change.
    /// </summary>
    string MeasureNow(Row row)
    {
        // The pages of the lobby and of the match apply the saved options when they open.
        Screens.Open<Lobby_OptionUI>();
        Screens.GetOpen<Lobby_OptionUI>()!.OnClose();
        // Auto fire needs a room that allows it.
        Room.autoFire = true;
        Display.optionUI.SetUpControls();
        return Measure(row);
    }

    /// <summary>
    /// Both figures go into one string, so a failure names the option and shows the expected pair
    /// beside the measured one.
    /// </summary>
    static void Compare(Row row, string usual, string changed) =>
        Assert.Equal($"{row.Option}: {row.Usual}, {row.Changed}", $"{row.Option}: {usual}, {changed}");

    /// <summary>Saves another value for an option, and returns the one before.</summary>
    static object Set(string option, object value)
    {
        var property = typeof(Game_Optione).GetProperty(option)!;
        var before = property.GetValue(Game_Optione.instance)!;
        // A row keeps its value as a float, so a 1 arrives as 1f. Reflection doesn't turn a float
        // into an int, so the value is converted to the type of the property first.
        property.SetValue(Game_Optione.instance, Convert.ChangeType(value, property.PropertyType));
        return before;
    }

    /// <summary>The figure of a row, with the player on the platform and the enemy two metres ahead.</summary>
    string Measure(Row row)
    {
        Stand();
        var figure = row.Figure();
        // Some figures return with the mouse button down or the device still turning. Both end
        // here, after the figure is read, and the second that follows lets the match take notice
        // before the next row.
        Player.Release(Key.MouseLeft);
        Input.Gyroscope = default;
        Host.Run(1);
        // Fractions are rounded to one decimal, so 38.12 becomes 38.1 and 0.04 becomes 0. Whole
        // numbers, truth values and enum names are printed as they are, in the same form as the
        // expected ones.
        return figure is float or double ? $"{Convert.ToDouble(figure):0.#}" : $"{figure}";
    }

    void Stand()
    {
        // Several measurements in one match share the platform.
        if (SceneObject.Find("Platform") is null)
        {
            var platform = SceneObject.Create("Platform");
            platform.Layer = Layers.NumberOf("Stone");
            // The box is 2 high with its centre at 99, so its top is at 100, where both characters
            // stand.
            platform.Transform.Position = new Vector3(0, Height - 1, 0);
            platform.Add<BoxCollider>().Size = new Vector3(60, 2, 60);
        }

        Own.SetPosition(new Vector3(0, Height, 0), default);
        Enemy.Transform.Position = new Vector3(0, Height, 2);
        Enemy.Status.Current.HP = Life;
        // The turning figures return the angle of the view itself and not a difference, so the
        // view has to start at 0.
        View.RotateValue(0, 0);
        // Undoes the change of weapon by rows that use the sniper rifle or the knife.
        TakeLoadout(Inventory.TypeValue.A);
    }

    /// <summary>
    /// A second passes after the change, so that callers can use the current weapon at once.
    /// </summary>
    void TakeLoadout(Inventory.TypeValue loadout)
    {
        Own.Inven!.ChangeType(loadout);
        Own.Inven.Revive();
        Host.Run(1);
    }

    /// <summary>
    /// The key is down for one step only. What a figure reads 0.2 seconds later is therefore the
    /// state after the release, which tells a toggle from a key that must be held.
    /// </summary>
    void Tap(Key key)
    {
        Player.Press(key);
        Host.Step();
        Player.Release(key);
        Host.Run(0.2);
    }

    static object Shadows() => SceneObject.Find("Sun")!.Get<Light>()!.Shadows;

    static object Blooms() => SceneObject.FindAll<Bloom>().Count(bloom => bloom.IsActive);

    /// <summary>Whether a map shows a plant that is too small to hide anybody.</summary>
    static object ShowsPlants()
    {
        // The map is built from a single box of grass, so the result doesn't depend on what grows
        // in the map of the match.
        var plant = new Solids { IsDrawn = true, InNear = true, HasCharts = false, IsGrass = true };
        plant.Box(default, Vector3.One);
        var cells = MapCell.Cut(plant, -Vector3.One, Vector3.One, side: 7, lightTexels: 1);
        var map = new MapPicture(cells, water: null, lightPixels: [], lightTexels: 1, light: null!, lamps: []);
        return Array.Exists(cells, map.Shows);
    }

    static object HasEnemyColors() => ModelLook.Of(Enemy.Owner.GetBelow<ModelRenderer>()!).HasColors;

    /// <summary>
    /// Fires once and adds up the particles of the hit effects in the whole scene, so an effect
    /// left over from an earlier shot would count too.
    /// </summary>
    object ParticlesOfHit()
    {
        Tap(Key.MouseLeft);
        return SceneObject.FindAll<Effect>()
            .Where(effect => effect.Name is "spps_body_impact" or "AttackCharacter")
            .Sum(effect => effect.Owner.GetAllBelow<Particles>().Sum(p => p.Burst));
    }

    static object AnnouncesHeadshot()
    {
        Display.SetKillMarkUI(isHead: true);
        return Display.killCall.Active;
    }

    static object DoesUpgradedGunGlow()
    {
        var gun = Own.Inven!.CurrentWeapon!;
        gun.OnEffectSet_1(grade: 5);
        return gun.EnchantEffect is not null;
    }

    static object VolumeOfRadio()
    {
        const string message = "doublekill";
        Effect.Radio(message);
        // Only the end of the clip's name is compared, and sources without a clip are passed over.
        // If no source has the message, First throws and the test fails.
        return SceneObject.FindAll<SoundSource>().First(s => s.Clip?.Name.EndsWith(message) == true).Volume;
    }

    static object VolumeOfMusic()
    {
        // The copy has to exist before DoLobbysound is called, and its volume is read before it is
        // destroyed.
        var music = SceneObject.Copy(Assets.Load<SceneObject>("NoBundle/BGMLobby")!);
        Game_Optione.instance.DoLobbysound();
        var volume = music.Get<SoundSource>()!.Volume;
        SceneObject.Destroy(music);
        return volume;
    }

    object IsInvited()
    {
        const ushort room = 5;
        const byte unused = 0;
        const bool canJoinLate = true;
        var lobby = SceneObject.Create("Network_Lobby").Add<Network_Lobby>();
        var user = UserInfo.instance.myStats.lobbyuserData;
        // An invitation from an earlier call would hide that this one was rejected.
        user.invitation = null;
        Host.Step();
        lobby.handlers.Handle(ListeningServer.Message(KX_INVITATION_ACK, room, "Ann", "", "Join us", "", unused, unused,
            unused, unused, canJoinLate, false));
        SceneObject.Destroy(lobby.Owner);
        return user.invitation is not null;
    }

    /// <summary>
    /// Moves the mouse by 10 in a single step, which turns the view by 38.1 degrees with the
    /// default and by 74.5 with the changed sensitivity.
    /// </summary>
    object TurnByMouse()
    {
        Player.MoveMouse(new Vector2(10, 0));
        Host.Step();
        return View.Transform.Euler.Y;
    }

    object TurnInScope()
    {
        OpenScope();
        return TurnByMouse();
    }

    object LinesInScope()
    {
        OpenScope();
        // The index of the first active style, or -1 if none is active.
        return Array.FindIndex(Display.ScopeStyles, style => style.Active);
    }

    void OpenScope()
    {
        // The second loadout must have a sniper rifle as its current weapon, or the cast fails.
        TakeLoadout(Inventory.TypeValue.B);
        ((Sniper)Own.Inven!.CurrentWeapon!).Zoom(true);
    }

    /// <summary>The enemy is a little to the right of the crosshair.</summary>
    object TurnByAimAssist()
    {
        // The enemy is 0.3 to the side at a distance of 10, which is about 1.7 degrees. After 0.3
        // seconds the view has turned by 0.6 or 1.1 degrees and is still on its way, so the
        // difference in speed shows. A much longer run could end at the enemy with both values.
        Enemy.Transform.Position = new Vector3(0.3f, Height, 10);
        // Stand lets a second pass after its own reset of the view, so it is reset once more.
        View.RotateValue(0, 0);
        View.DoAimAssistMove = true;
        Host.Run(0.3);
        return View.Transform.Euler.Y;
    }

    /// <summary>
    /// No key is pressed, so only automatic fire can hurt the enemy, who stands straight ahead.
    /// </summary>
    object FiresByItself()
    {
        Host.Run(0.3);
        return Enemy.Status.Current.HP < Life;
    }

    /// <summary>The text below the option says how much damage it costs.</summary>
    static void CheckDamageOfAutoFire()
    {
        const int damage = 1000, autoFireHint = 4385;
        var hit = new HitBox { Part_ = HitBox.Part.None, Owner = Enemy };
        Own._AutoFire.Set(false);
        Assert.Equal(damage, hit.CalculateDamage(damage));
        Own._AutoFire.Set(true);
        // The loss is calculated in whole percent. If 900 of 1000 were left, it would be 100 - 90
        // = 10, and the hint would have to contain 10 in each language.
        PromisedNumbers.AssertIn(autoFireHint, 100 - 100 * hit.CalculateDamage(damage) / damage);
        // The rows for phones are measured later and must not start with automatic fire.
        Own._AutoFire.Set(false);
    }

    object FiresSniperRifleWhileHeld()
    {
        TakeLoadout(Inventory.TypeValue.B);
        return HitsWhileHeld();
    }

    object StabsWhileHeld()
    {
        Tap(Key.Digit3);
        // Gives the player time to draw the knife before the button goes down.
        Host.Run(1);
        return HitsWhileHeld();
    }

    /// <summary>
    /// Reads the health while the button is still down, so a weapon that acts on release has done
    /// nothing yet. Measure releases the button afterwards.
    /// </summary>
    object HitsWhileHeld()
    {
        Player.Press(Key.MouseLeft);
        Host.Run(0.5);
        return Enemy.Status.Current.HP < Life;
    }

    object StaysCrouched()
    {
        Tap(Key.C);
        return Own._PlayerSit!.IsSit;
    }

    object KeepsWalking()
    {
        Tap(Key.LeftShift);
        return Own.Move!.IsWalk;
    }

    object IsStickUnderFinger()
    {
        const int finger = 1;
        var place = new Vector2(600, 500);
        Player.AddTouch(new Touch(finger, place, default, TouchPhase.Began));
        Host.Step();
        // Read while the finger is still down. The end of the touch is handled when Measure runs
        // the match on.
        var isHeld = InputManager.IsFingerUsed(finger) == TouchUseFlag.JOYSTICK;
        Player.AddTouch(new Touch(finger, place, default, TouchPhase.Ended));
        return isHeld;
    }

    /// <summary>
    /// Leaves the rotation on, and Measure sets it back.
    /// </summary>
    object TurnByDevice()
    {
        Input.Gyroscope = new Vector3(-1, -1, 0);
        Host.Run(0.1);
        return View.Transform.Euler.Y;
    }

    object TurnByDeviceInScope()
    {
        OpenScope();
        return TurnByDevice();
    }
}
