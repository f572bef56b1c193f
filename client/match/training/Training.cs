namespace Ironveil.Client;

/// <summary>The dummies of the practice mode.</summary>
public static class Training
{
    /// <summary>The id of the first dummy. The others have the next ones.</summary>
    public const ushort FirstId = 65000;

    /// <summary>
    /// The character of a dummy: its UNIQUEID in the table Force. The record of a member has it in the field country.
    /// </summary>
    const ushort Force = 1003;

    /// <summary>The weapon of a dummy.</summary>
    const ushort Rifle = 110;

    /// <summary>Puts dummies on all spawn points except the first, which is for the player.</summary>
    public static void Create(int num, Transform[] transforms)
    {
        for (var i = 0; i < num && i + 1 < transforms.Length; i++)
        {
            var member = new KX_GAMEROOM_USERINFO
            {
                id = (ushort)(FirstId + i),
                nickname = "dummy" + i,
                country = Force,
                character_equip_itemcode = [],
                kx_equip_weapon_info = [new() { primary_unique_id = Rifle }],
            };
            // The server chooses the player's id, which could be one of these.
            if (member.id == Character.MyPlayer.OrNull()?.Id
                || Character.CreateCharacter(member, transforms[i + 1], _isMine: false) is not { } dummy)
                continue;

            dummy.IsDummy = true;
            dummy.InitializeWeapons(member);
            dummy.InitialzieEquipItem(member);
        }
    }
}
