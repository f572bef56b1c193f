using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>The capsule machines.</summary>
public sealed class CapsuleArea
{
    const sbyte Drawn = 0, Refused = -1;

    readonly LobbyServer lobby;
    readonly CapsuleMachine[] machines = CapsuleMachine.ReadAll();

    public CapsuleArea(LobbyServer lobby)
    {
        this.lobby = lobby;
        lobby.On(KX_ENTERFORCESETTING_REQ, EnterPage);
        lobby.On(KX_USE_CAPSULECOIN_REQ, (player, packet) => Draw(player, packet, isShake: false));
        lobby.On(KX_SHAKE_CAPSULE_REQ, (player, packet) => Draw(player, packet, isShake: true));
    }

    /// <summary>
    /// Two uint8 unused, uint8 page of the lobby, uint8 unused. The shop opens when the client has received the
    /// machines.
    /// </summary>
    void EnterPage(Player player, Packet packet)
    {
        packet.Read(out ushort _);
        packet.Read(out byte page);
        player.Send(KX_ENTERFORCESETTING_ACK, p => p.Write((byte)0)); // unused
        if (page != (byte)TapNumber.Capsule)
            return;

        Transactions.SendBalances(player, new Goods(GoodsKind.SpCapsuleCoins));
        player.Send(KX_CAPSULESHOPTOTALITEMINFO_NOTICE, p =>
        {
            p.Write((byte)0); // unused
            p.Write((byte)machines.Length);
            foreach (var machine in machines)
                WriteMachine(p, machine);
        });
    }

    static void WriteMachine(Packet packet, CapsuleMachine machine)
    {
        packet.Write((ushort)machine.Number);
        packet.Write((byte)0); // capsule_type
        packet.Write(machine.TakesCash);
        packet.Write((byte)0); // level
        packet.Write((ushort)machine.CapsuleCount); // capsule_total_count
        packet.Write((ushort)machine.CapsuleCount); // current_capsule_count
        packet.Write((byte)machine.PriceOf(isShake: false).Count);
        packet.Write((byte)machine.PriceOf(isShake: true).Count);
        packet.Write((ushort)0); // shake_count
        packet.Write((ushort)machine.Number); // show_number
        packet.Write((byte)machine.Prizes.Length);
        foreach (var prize in machine.Prizes)
        {
            packet.Write(prize.IsWeapon ? RewardKind.Item : RewardKind.Consumable);
            packet.Write(prize is { IsWeapon: true, IsPermanent: true }); // rare
            packet.Write(prize.Cid);
            packet.Write((ushort)prize.Goods.Days);
            packet.Write((ushort)prize.DrawOdds);
        }
    }

    /// <summary>
    /// Request: bool takes cash, uint16 machine. The machine decides which coins are used. Answer: int8 result and,
    /// with a prize, int32 SP, uint8 count and the prize.
    /// </summary>
    void Draw(Player player, Packet packet, bool isShake)
    {
        packet.Read(out bool _);
        packet.Read(out ushort number);
        if (Array.Find(machines, m => m.Number == number) is not { } machine
            || !MayDraw(player.Account, machine, isShake))
        {
            player.Send(KX_USE_CAPSULECOIN_ACK, p => p.Write(Refused));
            return;
        }

        var prize = machine.Draw(lobby.Server.Random, isShake);
        lobby.Server.Transactions.Deal(player.Account, [machine.PriceOf(isShake)], [prize.Goods], isQuiet: true,
            answer: receipt => player.Send(KX_USE_CAPSULECOIN_ACK, p =>
        {
            p.Write(Drawn);
            p.Write(0); // SP won
            p.Write((byte)1); // number of prizes
            if (prize.IsWeapon)
                WriteWeapon(p, prize, receipt.Items[0]);
            else
                WriteConsumable(p, prize, player.Account.FindConsumable(prize.Cid)!);
        }));
    }

    /// <summary>
    /// The player needs space for every possible prize. Otherwise a draw would fail, at no cost, only when the prize
    /// doesn't fit. With full stacks of the cheap prizes, players could repeat it until they win a good one.
    /// </summary>
    bool MayDraw(Account account, CapsuleMachine machine, bool isShake) =>
        machine.Prizes.All(prize =>
            lobby.Server.Transactions.Check(account, [machine.PriceOf(isShake)], [prize.Goods]) == DealFault.None);

    /// <summary>uint8 kind, int32 serial, text code, uint32 total days, uint16 days won.</summary>
    void WriteWeapon(Packet packet, Capsule prize, Item item)
    {
        packet.Write(RewardKind.Item);
        packet.Write(item.Serial);
        packet.Write(item.Code);
        packet.Write(item.DaysLeft(lobby.Server.Loop.Now));
        packet.Write((ushort)prize.Goods.Days);
    }

    /// <summary>uint8 kind, uint8 kind of consumable, uint32 CID, uint32 total days, int16 days won.</summary>
    void WriteConsumable(Packet packet, Capsule prize, Consumable owned)
    {
        packet.Write(RewardKind.Consumable);
        // A consumable without a time limit is counted in pieces.
        packet.Write(prize.IsPermanent ? RewardKind.CountedConsumable : RewardKind.TimedConsumable);
        packet.Write(prize.Cid);
        packet.Write(owned.DaysLeft(lobby.Server.Loop.Now));
        packet.Write((short)prize.Goods.Days);
    }
}
