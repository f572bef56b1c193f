using System.Numerics;

namespace Ironveil.Tools;

/// <summary>The server's message that somebody has fired a KESTREL 7.</summary>
static class ShotMessage
{
    /// <param name="shooter">Who has fired.</param>
    /// <param name="target">Who was hit.</param>
    /// <param name="damage"><see cref="HitRules.NoDamage"/> for a miss.</param>
    public static byte[] Of(Character shooter, Character target, int damage)
    {
        var message = new Packet();
        message.SetBufferForSending(256);
        message.Write(shooter.Id);
        message.Write("KESTREL 7");
        message.Write(1); // rays
        message.Write(target.Id);
        message.Write(damage);
        message.Write(false); // head
        message.Write(Vector3.UnitZ);
        message.Write(target.Transform.Position);
        message.Write(-Vector3.UnitZ);
        message.Write("Bip01 Spine2");
        message.Write(0); // layer
        message.CalculateWriteSize();
        return message.StreamBuffer.ToArray();
    }

    public static void Receive(byte[] shot)
    {
        var message = new Packet();
        message.SetBufferForParsing(shot);
        InGameReceive.Fire(message);
    }
}
