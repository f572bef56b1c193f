using System.Text;

namespace Ironveil.Client;

/// <summary>Reads the records of the servers field by field, and knows the minimum size of each in bytes.</summary>
public static class LoginRecordFields
{
    public const int MinServerSize = 8;
    public const int MinChannelSize = 9;

    /// <summary>The record of a player without a name ends after the fourth field.</summary>
    public const int MinChannelUserSize = 5;
    public const int MinItemSize = 26;
    public const int MinWareSize = 72;
    public const int MinCharacterSize = 188;
    public const int MinWebItemSize = 9;
    public const int MinEmblemSize = 13;
    public const int MinTitleSize = 9;

    public static KX_SERVER ReadServer(this Packet packet)
    {
        var server = new KX_SERVER();
        packet.Read(out server.server_type);
        packet.Read(out server.server_number);
        packet.Read(out server.user_count);
        packet.Read(out server.max_user);
        packet.Read(out server.server_name);
        return server;
    }

    public static KX_CHANNEL ReadChannel(this Packet packet)
    {
        var channel = new KX_CHANNEL();
        packet.Read(out channel.channel_name);
        packet.Read(out channel.current_user_count);
        packet.Read(out channel.max_user_count);
        packet.Read(out channel.channel_type);
        return channel;
    }

    /// <summary>
    /// Reads a player from the list that is sent at login. Returns false for a player without a name, who must not be
    /// displayed. In this list, the record of such a player ends after the fourth field.
    /// </summary>
    /// <param name="hasRoom">
    /// Whether the records contain the players' rooms. Only the list of players to invite has none.
    /// </param>
    public static bool ReadChannelUser(this Packet packet, bool hasRoom, out KX_CHANNELUSER user)
    {
        user = packet.ReadUserName();
        // A name with a dollar sign, such as "$0", is a placeholder for players who haven't chosen one yet.
        if (user.nickname.Length == 0 || user.nickname.Contains('$'))
            return false;

        packet.ReadUserLook(hasRoom, ref user);
        return true;
    }

    /// <summary>Reads a player after login, when every record is complete.</summary>
    public static KX_CHANNELUSER ReadUserInChannel(this Packet packet, bool hasRoom)
    {
        var user = packet.ReadUserName();
        packet.ReadUserLook(hasRoom, ref user);
        return user;
    }

    static KX_CHANNELUSER ReadUserName(this Packet packet)
    {
        var user = new KX_CHANNELUSER();
        packet.Read(out user.id);
        packet.Read(out user.nickname);
        packet.Read(out user.color_codename);
        packet.Read(out user.woman);
        return user;
    }

    static void ReadUserLook(this Packet packet, bool hasRoom, ref KX_CHANNELUSER user)
    {
        if (hasRoom)
            packet.Read(out user.room_id);

        packet.Read(out user.emblem_id);
        packet.Read(out user.title_id);
        packet.Read(out user.emblem_effect);
        user.emblem_effect = Math.Max(user.emblem_effect, 0);
        packet.Read(out user.rainbow_type);
        user.rainbow_count = packet.ReadRainbow(user.rainbow_color, user.rainbow_pos);
    }

    /// <summary>
    /// Reads the colours of a multicoloured name, each with its position. Returns the number that was stored; those
    /// that don't fit into the arrays are skipped.
    /// </summary>
    public static int ReadRainbow(this Packet packet, uint[] colors, int[] positions) =>
        packet.ReadRainbow(colors, positions, out _);

    /// <param name="fits">Whether all colours fitted into the arrays.</param>
    public static int ReadRainbow(this Packet packet, uint[] colors, int[] positions, out bool fits)
    {
        var count = packet.NextInt();
        fits = count <= colors.Length;
        var pairs = packet.ReadRows(count, p => (Color: (uint)p.NextInt(), Position: p.NextInt()), minRowSize: 8);
        var stored = Math.Min(pairs.Count, colors.Length);
        for (var i = 0; i < stored; i++)
        {
            colors[i] = pairs[i].Color;
            positions[i] = pairs[i].Position;
        }

        return stored;
    }

    public static KX_ITEM ReadItem(this Packet packet)
    {
        const int codeLength = 8, missionLength = 1;
        var item = new KX_ITEM();
        packet.Read(out item.iasn);
        item.itemcode = packet.ReadText(codeLength);
        packet.Read(out item.duration);
        packet.Read(out item.timeleft);
        packet.Read(out item.enchant_grade);
        packet.Read(out item.enchant_grade2);
        packet.Read(out item.enchant_type);
        packet.Read(out item.itemvalue);
        packet.Read(out item.bulletmark);
        item.missionf = packet.ReadText(missionLength);
        return item;
    }

    public static KX_WARE ReadWare(this Packet packet)
    {
        var ware = new KX_WARE();
        packet.Read(out ware.iwsn);
        for (var i = 0; i < ware.iware.Length; i++)
            packet.Read(out ware.iware[i]);

        return ware;
    }

    public static KX_CHARACTER ReadCharacter(this Packet packet)
    {
        var character = new KX_CHARACTER();
        packet.Read(out character.ig_usn);
        packet.Read(out character.exp);
        packet.Read(out character.win);
        packet.Read(out character.lose);
        packet.Read(out character.kill);
        packet.Read(out character.death);
        packet.Read(out character.army);
        packet.Read(out character.skin);
        for (var i = 0; i < character.equip_status.Length; i++)
            packet.Read(out character.equip_status[i]);

        // Unlike ReadText, this keeps a zero as the text "\0".
        packet.Read(out byte mission);
        character.missionf = Encoding.UTF8.GetString([mission]);
        return character;
    }

    public static KX_EMBLEM ReadEmblem(this Packet packet)
    {
        var emblem = new KX_EMBLEM();
        packet.Read(out emblem.define_id);
        packet.Read(out emblem.check);
        packet.Read(out emblem.timeleft);
        packet.Read(out emblem.emblem_effect);
        return emblem;
    }

    public static KX_TITLE ReadTitle(this Packet packet)
    {
        var title = new KX_TITLE();
        packet.Read(out title.define_id);
        packet.Read(out title.check);
        packet.Read(out title.timeleft);
        return title;
    }
}
