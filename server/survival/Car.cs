using System.Numerics;
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>A vehicle as the server knows it. Where it is, it only hears from the client that simulates it.</summary>
public sealed class Car(int number, TableRow kind, MapPoint start) : Obstacle(new Vector3(kind.Float("WIDTH"), kind.Float("HEIGHT"), kind.Float("LENGTH")))
{
    /// <summary>Metres from the road up to its middle.</summary>
    const float Lift = 1.3f;

    /// <summary>Its name in messages; the clients tell its spawn point from it.</summary>
    public ushort Id { get; } = (ushort)(VehicleRules.FirstId + number);

    /// <summary>Of its template, and of the weapon that it is.</summary>
    public string Name { get; } = kind["NAME"];

    public int HitPoints { get; set; } = kind.Int("HP");

    public int Oil { get; set; } = kind.Int("OIL");

    public Fighter? Driver { get; set; }

    public Vector3 Place { get; set; } = start.Position + Vector3.UnitY * Lift;

    public Vector3 Angles { get; set; } = new(0, start.Yaw, 0);

    public bool IsWhole => HitPoints > 0;

    protected override Vector3 Foot => Place - Vector3.UnitY * Lift;

    protected override float Yaw => Angles.Y;

    /// <summary>A client takes the first that it hears for the ends of the bars, even if it comes late.</summary>
    public void WriteAsNew(Packet packet) => Write(packet, kind.Int("HP"), kind.Int("OIL"));

    /// <summary>int32 id, uint8 type, uint16 kind, text name, int32 hit points, oil, top speed, two defences.</summary>
    void Write(Packet packet, int hitPoints, int oil)
    {
        packet.Write((int)Id);
        packet.Write((byte)0);
        packet.Write((ushort)kind.Int("ID"));
        packet.Write(Name);
        packet.WriteInts(hitPoints, oil, kind.Int("MAX_SPEED"), 0, 0);
    }

    public void WriteNews(Packet packet) => WriteNews(packet, Driver);

    /// <summary>Its record, uint16 whom it is about or 0, vector place, vector angles.</summary>
    public void WriteNews(Packet packet, Fighter? about)
    {
        Write(packet, HitPoints, Oil);
        packet.Write(about?.Id ?? (ushort)0);
        packet.Write(Place);
        packet.Write(Angles);
    }
}
