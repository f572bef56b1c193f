using System.Numerics;
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>The server's data about a vehicle. The client that simulates the vehicle reports its position.</summary>
public sealed class Car(int number, TableRow kind, MapPoint start)
    : Obstacle(new Vector3(kind.Float("WIDTH"), kind.Float("HEIGHT"), kind.Float("LENGTH")))
{
    /// <summary>The height of its centre above the road in metres.</summary>
    const float CentreHeight = 1.3f;

    /// <summary>Its id in messages. The clients derive its spawn point from it.</summary>
    public ushort Id { get; } = (ushort)(VehicleRules.FirstId + number);

    /// <summary>The name of its template, which is also its name as a weapon.</summary>
    public string Name { get; } = kind["NAME"];

    public int HitPoints { get; set; } = kind.Int("HP");

    public int Oil { get; set; } = kind.Int("OIL");

    public Fighter? Driver
    {
        get;
        set
        {
            field = value;
            LastDriver = value ?? LastDriver;
        }
    }

    /// <summary>The driver, or the last one. Null if nobody has driven it yet.</summary>
    public Fighter? LastDriver { get; private set; }

    /// <summary>When the driver got in.</summary>
    public double BoardingTime { get; set; }

    public Vector3 Position { get; set; } = start.Position + Vector3.UnitY * CentreHeight;

    public Vector3 Angles { get; set; } = new(0, start.Yaw, 0);

    public bool IsIntact => HitPoints > 0;

    protected override Vector3 Bottom => Position - Vector3.UnitY * CentreHeight;

    protected override float Yaw => Angles.Y;

    /// <summary>
    /// The clients take the first values that they receive as the maximum of the bars, even if they join late.
    /// </summary>
    public void WriteInitialState(Packet packet) => Write(packet, kind.Int("HP"), kind.Int("OIL"));

    /// <summary>
    /// int32 id, uint8 type, uint16 kind, text name, int32 hit points, fuel, top speed, two defence values.
    /// </summary>
    void Write(Packet packet, int hitPoints, int oil)
    {
        packet.Write((int)Id);
        packet.Write((byte)0); // type
        packet.Write((ushort)kind.Int("ID"));
        packet.Write(Name);
        packet.WriteInts(hitPoints, oil, kind.Int("MAX_SPEED"));
        packet.WriteInts(0, 0); // defence
    }

    public void WriteState(Packet packet) => WriteState(packet, Driver);

    /// <summary>Its record, uint16 id of the player concerned or 0, vector position, vector angles.</summary>
    public void WriteState(Packet packet, Fighter? player)
    {
        Write(packet, HitPoints, Oil);
        packet.Write(player?.Id ?? (ushort)0);
        packet.Write(Position);
        packet.Write(Angles);
    }
}
