namespace Ironveil.Tests;

/// <summary>What the tables of weapons and of their grades mean for a gun.</summary>
public class WeaponTableTests : MatchFixture
{
    public WeaponTableTests()
    {
        Provide("CSV/Weapon.csv", """
            NAME,CID,BASE,GROUP,DAMAGE,WEIGHT,ROUND,BULLET,firing_rate,RECOILID,ZOOM,ACCURACY_INFO,ATTACK_SOUND_NAME
            Rifle,1,M,115,40,30,30,90,600,74,4,70,bang.mp3
            Shotgun,2,M,113,10,30,6,40,0,80,0,40,boom
            Bow,3,M,117,99,30,5,20,40,117,0,90,
            Pistol,4,M,112,20,9,12,60,300,75,0,60,
            RUBBER BAND GUN,5,M,115,1,9,9,10,60,1,0,60,
            Bomb,6,M,119,1,9,2,4,0,1,0,0,
            """);
        Provide("CSV/EnchantInfomation.csv",
            "ENCHANT_LEVEL,RIFLE_AMMUNITION,SNIPER_AMMUNITION,EXP,SP\n0,0,0,0,0\n3,4,2,1,1\n");
        Provide("CSV/EnchantCorrection.csv",
            "Num,CheckWeapone,IsException,Position\n7,KNIFE_AXE,GOLD,0/0/0\n8,AXE_SWORD,,0/0/0\n");
        CSVManager.instance.ReadAllCsv();
    }

    static Weapon Make(string name, ushort grade = 0)
    {
        var weapon = SceneObject.Create(name + "(Clone)").Add<Gun>();
        weapon._Data = weapon.GetData(weapon.OriginName, grade);
        return weapon;
    }

    /// <summary>
    /// Grades add rounds to rifles and to the snipers' weapons, which include the bow, but not to shotguns. Unknown
    /// grades such as 9 add none. Recoil numbers above 74 become 18, except that of the bow. The zoom is the binary
    /// logarithm of the table's value.
    /// </summary>
    [Theory]
    [InlineData("Rifle", 3, 34, 74, 2, "bang")]
    [InlineData("Rifle", 9, 30, 74, 2, "bang")]
    [InlineData("Shotgun", 3, 6, 18, 0, "boom")]
    [InlineData("Bow", 3, 7, 117, 0, "")]
    [InlineData("Pistol", 0, 12, 18, 0, "")]
    [InlineData("Unknown", 0, 0, 0, 0, "")]
    public void Rows_are_converted_to_numbers(string name, ushort grade, int magazine, int recoil,
        float zoom, string sound)
    {
        var data = Make(name, grade)._Data;
        AssertParts.Equal((magazine, recoil, zoom, sound), (data.Magazine, data.Recoil, data.Zoom, data.SoundAttack));
    }

    [Theory]
    // Rounds in the magazine and in reserve, before and after reloading.
    [InlineData("Rifle", 25, 3, 28, 0)]
    [InlineData("Rifle", 0, 90, 30, 60)]
    [InlineData("Rifle", 34, 10, 30, 14)]
    public void A_reload_takes_ammunition_from_the_reserve(string name, int before, int reserve, int after, int left)
    {
        var gun = Make(name);
        gun.CurrentMagazine = before;
        gun.ExtraBullet = reserve;
        gun.m_reloadBlock = true;
        gun.ReloadBullet();
        Assert.Equal((after, left), (gun.CurrentMagazine, gun.ExtraBullet));
        Assert.False(gun.m_reloadBlock);
    }

    /// <summary>
    /// The reserve grows by one magazine, up to 240 rounds for rifles and 90 for pistols. That of the rubber band gun
    /// never grows.
    /// </summary>
    [Theory]
    [InlineData("Rifle", 230, 240)]
    [InlineData("Pistol", 80, 90)]
    [InlineData("RUBBER BAND GUN", 10, 10)]
    public void Found_ammunition_is_limited(string name, int reserve, int after)
    {
        var gun = Make(name);
        gun.CurrentMagazine = 1;
        gun.ExtraBullet = reserve;
        gun.UseSurvivor_AddBullet();
        Assert.Equal((gun._Data.Magazine, after), (gun.CurrentMagazine, gun.ExtraBullet));
    }

    [Fact]
    public void Survival_players_find_their_grenades_on_the_map()
    {
        Assert.Equal((2, 4), (Make("Bomb")._Data.Magazine, Make("Bomb")._Data.MaxBullet));
        UserInfo.instance.myStats.gameRoomData.room_type = (byte)EGameModeType.MODETYPE_SURVIVOR;
        Assert.Equal((0, 0), (Make("Bomb")._Data.Magazine, Make("Bomb")._Data.MaxBullet));
        Assert.Equal(30, Make("Rifle")._Data.Magazine);
    }

    /// <summary>
    /// The table EnchantCorrection moves the effects of upgraded weapons. 0 means that no row applies. For the gold
    /// axe, row 7 matches but has an exception, and row 8 is then not tried.
    /// </summary>
    [Theory]
    [InlineData("Short Knife_1(Clone)", 7)]
    [InlineData("Gold Axe", 0)]
    [InlineData("Sword", 8)]
    [InlineData("Rifle", 0)]
    public void The_first_row_that_matches_a_model_places_its_upgrade_effect(string model, int row) =>
        Assert.Equal(row, Weapon.CheckConversion(model));
}
