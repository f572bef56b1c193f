using static Ironveil.Client.CSVManager;

namespace Ironveil.Tools;

/// <summary>
/// Renders the pictures of all weapons, characters, costume pieces and the instructor from their models, and saves
/// them where the screens expect them: shoppictures [FOLDER [NAME ...]].
/// </summary>
static class ShopPictures
{
    /// <summary>The slot number of grenades in the table.</summary>
    const string ThrownSlot = "3";

    /// <summary>The number of a holster in the table, which is worn on the trousers.</summary>
    const int Holster = 251;

    /// <summary>The character that wears the costumes.</summary>
    const string Wearer = "DELTA";

    public static int Run(string[] args)
    {
        var folder = args.Length > 0 ? args[0] : Path.Combine(Assets.BuiltIn.Folder, "Images");
        var host = Portrait.Open();
        var isDone = true;
        var pictures = Weapons().Concat(Characters()).Concat(Costumes()).Append(Instructor);
        foreach (var (name, subject, options, files) in pictures)
        {
            if (args.Length > 1 && !args.AsSpan(1).Contains(name))
                continue;

            var paths = Array.ConvertAll(files, f => Path.Combine(folder, f + ".png"));
            isDone &= Portrait.Draw(host, paths[0], subject, options);
            foreach (var other in paths[1..])
            {
                Directory.CreateDirectory(Path.GetDirectoryName(other)!);
                File.Copy(paths[0], other, overwrite: true);
            }
        }

        host.Close();
        return isDone ? 0 : 1;
    }

    /// <summary>One picture, and the files to which it is saved.</summary>
    sealed record Picture(string Name, string Subject, string[] Options, params string[] Files);

    // WeaponType is a parameter of the animator. With 1, the hands are posed for a rifle.
    static Picture Instructor => new("Instructor", "SSD",
        ["size=840x900", "time=0.05", "turn=24,2", "from=.86", "to=1.84", "wear=B003,B007", "hold=KESTREL 7",
            "WeaponType:1"], "Tutorial/Instructor");

    static IEnumerable<CSVRow> Rows(CSVList table) => CSVManager.instance.GetCSV(table)!.Where(r => !r.IsBlank);

    /// <summary>
    /// The pictures of all weapons. For each family of weapons also the white silhouette for the kill feed and the
    /// weapon slots, with the muzzle to the right.
    /// </summary>
    static IEnumerable<Picture> Weapons()
    {
        var families = new HashSet<string>();
        foreach (var weapon in Rows(CSVList.Weapon))
        {
            var name = weapon["NAME"]!;
            var family = weapon["BASE"]!;
            var template = "Weapon/" + name;
            // Some grenades have a front side.
            var turn = weapon["SLOT"] == ThrownSlot ? "turn=32,8" : "turn=76,9";
            yield return new(name, template, ["size=480x240", "time=0", turn], "Shop/Weapon/" + name);
            if (weapon["SLOT"] == ThrownSlot)
            {
                yield return new(name, template, ["size=96x96", "time=0", "silhouette"], "Weapon/" + name);
                yield return new(name, template, ["size=160x160", "time=0", turn], "Inven/Weapon/" + name);
            }

            // The banner of a battle pass shows its best reward.
            if (Rows(CSVList.BattlePassReward).Any(row => row["REWARD3_IMAGENAME"] == name))
                yield return new(name, template, ["size=1200x600", "time=0", turn],
                    "Event_Item/SupplyBox/Item/" + name);

            if (families.Add(family))
                yield return new(name, template, ["size=256x96", "time=0", "silhouette"], "Ingame/Ingame_" + family);
        }
    }

    static IEnumerable<Picture> Characters() => Rows(CSVList.Force).Select(force =>
    {
        var name = force["FORCENAME"]!;
        string[] bust = force["GIRL"] == "1" ? ["from=1.33", "to=1.79"] : ["from=1.39", "to=1.87"];
        return new Picture(name, name, ["size=480x312", "time=0.05", .. bust], "Shop/Character/" + name,
            "Shop_Character/" + name, "Character/" + name);
    });

    static IEnumerable<Picture> Costumes() => Rows(CSVList.Equipitems).Select(piece =>
    {
        var name = piece["NAME"]!;
        var kind = piece.GetInt("CHR_ITEM");
        var infos = EquipManager.GetInfos(Character.Gender.Man, piece["OBJECT"], kind, Wearer.ToLowerInvariant());
        var slots = string.Join(',', infos.Select(i => i.part));
        string[] options = ["size=480x300", "time=0.05", "wear=" + piece["ITEMCODE"], .. ViewOf(kind, slots)];
        return new Picture(name, Wearer, options, "Shop/Equipment/" + name, "Equipment/" + name);
    });

    /// <summary>
    /// The options of <see cref="Portrait"/> that show a costume piece well: the parts of the wearer that stay visible,
    /// the side, and the heights between which the picture is taken. With "dummy", the wearer has no face.
    /// </summary>
    /// <param name="kind">The column CHR_ITEM of the piece.</param>
    /// <param name="slots">The slots that the piece itself occupies.</param>
    static string[] ViewOf(int kind, string slots)
    {
        // These are shown from another side than the other pieces of their type.
        switch ((EquipManager.Part)kind)
        {
            case EquipManager.Part.Chest_Back:
                return ["only=Chest," + slots, "turn=145,8", "from=.98", "to=1.66"];
            case EquipManager.Part.Accessory_Left:
                return ["only=Arm_Short," + slots, "turn=-50,0"];
            case EquipManager.Part.Accessory_Belt:
                return ["only=" + slots, "turn=0,8"];
            case EquipManager.Part.Accessory_Thigh:
                return ["only=Leg," + slots, "turn=-45,4", "from=.52", "to=1.08"];
            case (EquipManager.Part)Holster:
                return ["only=Leg," + slots, "turn=75,4", "from=.52", "to=1.08"];
        }

        const string upperBody = "Head,Chest,Arm_Short,Arm_ShortRight,Leg,";
        return Sort_LobbyUIItem.instance.GetEquitType(kind) switch
        {
            equipType.Head or equipType.Face =>
                ["only=Head," + slots, "turn=-30,4", "from=1.46", "to=1.83", "dummy"],
            equipType.Chest => ["only=" + slots, "turn=-22,6"],
            equipType.Suit => ["only=" + upperBody + slots, "turn=-32,4", "from=.62", "to=1.8", "dummy"],
            equipType.Arm => ["only=HandRight", "turn=62,0"],
            equipType.Foot => ["only=Foot,FootRight," + slots, "turn=-40,12"],
            _ => ["only=" + slots, "turn=40,6"],
        };
    }
}
