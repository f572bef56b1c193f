namespace Ironveil.Tests;

/// <summary>The clothes, heads and weapons of character models.</summary>
public class DressingTests : MatchFixture
{
    public DressingTests() => CSVManager.instance.ReadAllCsv();

    static Equip3 Make(string name) => EquipManager.Create(name)!.Get<Equip3>()!;

    /// <summary>The parts of the body that are shown, each with the name of its model.</summary>
    static string Worn(Equip3 body) =>
        string.Join(' ', body.SMRs
            .Where(s => s.Owner.Active && s.Model is not null)
            .Select(s => $"{s.Name}:{Path.GetFileName(s.Model!.Name)}"));

    /// <summary>The arms as <see cref="Worn"/> returns them.</summary>
    const string BareArms = "Arm_Short:LeftArm Arm_ShortRight:RightArm";

    /// <summary>The clothes with the most triangles, by their item codes.</summary>
    const string HeaviestOutfit = "B018 B019 B008 B024 B025 B031";

    [Theory]
    [InlineData("SDU", Character.Gender.Woman)]
    [InlineData("KKX", Character.Gender.Man)]
    [InlineData("sdu", Character.Gender.None)]
    [InlineData(null, Character.Gender.None)]
    public void Model_names_distinguish_men_and_women(string? name, Character.Gender gender) =>
        Assert.Equal(gender, EquipManager.GetGender(name));

    [Fact]
    public void A_new_model_has_its_head_and_the_default_body()
    {
        const string man = "Chest:Upperbody Hand:LeftHand Arm_Short:LeftArm Leg:Legs Foot:LeftFoot"
            + " HandRight:RightHand Arm_ShortRight:RightArm FootRight:RightFoot";
        // The models of Head2 are called "DELTA Kit" and "SDU Kit".
        Assert.Equal(man + " Head:DELTA Head2:DELTA Kit", Worn(Make("DELTA")));
        Assert.Equal(man + " Head:SDU Head2:SDU Kit", Worn(Make("SDU")));
        Assert.Null(EquipManager.Create("nobody"));
    }

    /// <param name="there">The parts that are shown, with their models.</param>
    /// <param name="gone">The models that are no longer shown.</param>
    [Theory]
    // A jacket has its own sleeves.
    [InlineData("B010", "Chest:JacketBody Arm_Short:JacketLeftArm Arm_ShortRight:JacketRightArm",
        "LeftArm RightArm Upperbody")]
    [InlineData("B011", "Hand:WorkGloveLeft HandRight:WorkGloveRight " + BareArms, "LeftHand")]
    [InlineData("B012", "Leg:PaddedLegs", "Legs")]
    // A suit is worn over the clothes.
    [InlineData("B033", "Suit:BlastSuit Chest:Upperbody Leg:Legs " + BareArms, "")]
    [InlineData("B001", "Head_Upper:Helmet Chest:Upperbody", "")]
    [InlineData("nothing", "Chest:Upperbody", "")]
    public void Costume_pieces_replace_the_body_parts_that_they_cover(string code, string there, string gone)
    {
        foreach (var name in new[] { "KKX", "SDU" })
        {
            var body = Make(name);
            EquipManager.SetCloth(body, [code, ""]);
            var worn = Worn(body).Split(' ');
            Assert.Contains("Head:" + name, worn);
            Assert.All(there.Split(' '), piece => Assert.Contains(piece, worn));
            Assert.All(gone.Split(' ', StringSplitOptions.RemoveEmptyEntries),
                model => Assert.DoesNotContain(worn, w => w.EndsWith(':' + model)));
            // Every shown part finds all of its bones.
            Assert.All(body.SMRs.Where(s => s.Owner.Active), s => Assert.DoesNotContain(null, s.Bones));
        }
    }

    [Fact]
    public void Full_headgear_hides_the_head_and_a_jacket_hides_the_arms()
    {
        // The kinds of clothes that cover the whole head, and body and arms.
        const int headSet = 212, jacket = 121;
        var body = Make("KKX");
        EquipManager.SetCloth(body, ["kx_c_deltaforce_helmet"], [headSet]);
        Assert.StartsWith("Head_Set:Helmet Chest", Worn(body));
        Assert.DoesNotContain("Head:", Worn(body));

        // The next clothes show the head again. These are gloves, put on as a jacket: a jacket without meshes for its
        // sleeves hides the arms.
        EquipManager.SetCloth(body, ["kx_c_deltaforce_gloves_hand.FXA"], [jacket]);
        Assert.Contains("Head:", Worn(body));
        Assert.DoesNotContain("Arm_Short", Worn(body));
    }

    /// <summary>The single model made of everything that a character wears.</summary>
    static Task<JoinedModel> Join(Equip3 body, bool isClose) => JoinedModel.Of(
        [.. body.SMRs
            .Where(s => s.Owner.Active && s.Model is not null)
            .Select(s => new JoinedModel.Piece(s.Model!, null))], rough: null, fit: null, isClose);

    [Theory]
    [InlineData("", 3000, 1100)]
    [InlineData(HeaviestOutfit, 4500, 1500)]
    public async Task Every_character_has_a_detailed_version_and_is_light_enough_for_a_match(string outfit,
        int mostNear, int mostFar)
    {
        var bodies = CSVManager.instance.GetCSV(CSVManager.CSVList.Force)!
            .Where(r => !r.IsBlank)
            .Select(r => Make(r["FORCENAME"]!))
            .ToList();
        bodies.ForEach(body => EquipManager.SetCloth(body, outfit.Split(' ')));
        const int characterCount = 16, mostClose = 60_000;
        Assert.Equal(characterCount,
            bodies.Select(b => b.Slot(EquipManager.Part.Head)!.Model).Distinct().Count());
        var inMatch = bodies.ConvertAll(b => Join(b, false));
        var close = bodies.ConvertAll(b => Join(b, true));
        Assert.InRange((await Task.WhenAll(inMatch)).Max(m => m.Near.TriangleCount), 1, mostNear);
        Assert.InRange((await Task.WhenAll(inMatch)).Max(m => m.Far.TriangleCount), 1, mostFar);
        Assert.InRange((await Task.WhenAll(close)).Max(m => m.Near.TriangleCount), 1, mostClose);
        Assert.InRange((await Task.WhenAll(close)).Max(m => m.Links.Length), 1, DrawnModel.MaxLinks);
    }

    [Theory]
    [InlineData("B032")]
    [InlineData("B033")]
    [InlineData("B034")]
    public async Task A_suit_adds_few_triangles(string suit)
    {
        var bare = Make("FORCERECON");
        var suited = Make("FORCERECON");
        EquipManager.SetCloth(bare, HeaviestOutfit.Split(' '));
        EquipManager.SetCloth(suited, [.. HeaviestOutfit.Split(' '), suit]);
        Assert.InRange(await AddedTriangles(isClose: false), 1, 800);
        Assert.InRange(await AddedTriangles(isClose: true), 1, 15_000);

        async Task<int> AddedTriangles(bool isClose) =>
            (await Join(suited, isClose)).Near.TriangleCount - (await Join(bare, isClose)).Near.TriangleCount;
    }

    [Fact]
    public void A_model_holds_one_weapon_at_a_time()
    {
        LoadSceneManager.instance.currentScene = eSceneType.Lobby;
        var body = Make("DELTA");
        var animator = body.Transform.Owner.GetBelow<Animator>()!;
        string Held() => string.Join(' ',
            body.Get<Character>()!.RightHand!.Children.Where(c => c.Owner.Active).Select(c => c.Owner.Name));

        PlayerAnimator.ThirdType Hold() => (PlayerAnimator.ThirdType)animator.GetInt("WeaponType");

        const int noItem = -1;
        EquipManager.SetWeapon(body, "A011", noItem);
        Host.Step();
        Assert.Equal(("KESTREL 7(Clone)", PlayerAnimator.ThirdType.Rifle), (Held(), Hold()));
        EquipManager.SetWeapon(body, "A012", noItem);
        Assert.Equal("KESTREL 7 PINE(Clone)", Held());
        EquipManager.SetWeapon(body, "", noItem);
        Assert.Equal(("", PlayerAnimator.ThirdType.None), (Held(), Hold()));
        Host.Step();
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_lobby_shows_the_displayed_loadout()
    {
        // Two loadouts with a rifle each. The second rifle is worn out.
        const int whole = 7, broken = 8;
        var player = UserInfo.instance.myStats.lobbyuserData;
        player.kx_ware.Add(new KX_WARE { iware = [whole] });
        player.kx_ware.Add(new KX_WARE { iware = [broken] });
        player.kx_item[whole] = new KX_ITEM { iasn = whole, itemcode = "A011", duration = 50 };
        player.kx_item[broken] = new KX_ITEM { iasn = broken, itemcode = "A012", duration = 0 };
        Assert.Equal(("A011", whole), (EquipManager.GetLobbyWeapon(), EquipManager.GetLobbyWeaponItemAsn()));

        // The displayed loadout is now the one with the broken rifle, which is not shown.
        player.nowViewWeaponType = 1;
        Assert.Equal((null, 0), (EquipManager.GetLobbyWeapon(), EquipManager.GetLobbyWeaponItemAsn()));
        // If weaponType, the loadout in use, is invalid, the first one is displayed.
        player.weaponType = 5;
        Assert.Equal("A011", EquipManager.GetLobbyWeapon());
        // If it is valid, but the displayed loadout doesn't exist, there is no weapon.
        player.nowViewWeaponType = 9;
        player.weaponType = 0;
        Assert.Null(EquipManager.GetLobbyWeapon());
    }
}
