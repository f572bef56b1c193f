using System.Collections;
using System.Numerics;

namespace Ironveil.Tools;

/// <summary>Shortcuts through a match, so that a script doesn't depend on who aims better.</summary>
sealed partial class PlayerCommands
{
    /// <summary>Kills all living enemies, as gas would, except this many of the farthest.</summary>
    static IEnumerator Slay(int spared = 0) => Kill(Enemies(PoolingManager.Character.GetList())
        .OrderByDescending(enemy => Vector3.Distance(enemy.Transform.Position, Character.MyPlayer!.Transform.Position))
        .Skip(spared));

    /// <summary>Kills the local player.</summary>
    static IEnumerator Die() => Kill([Character.MyPlayer!]);

    static IEnumerator Kill(IEnumerable<Character> victims)
    {
        const int deadly = 100;
        var player = Character.MyPlayer.OrNull() ?? throw new ScriptFault("there is no match");
        foreach (var victim in victims.ToList())
            InGameSend.Damage(victim.Id, deadly, player.Inven?.Weapons[MatchSlot.Primary].OrNull()?.OriginName ?? "");

        yield return Seconds(0.3f);
    }

    /// <summary>Plays like a person for this many seconds of game time, or until the result is shown.</summary>
    IEnumerator Fight(float seconds, Hand hand, bool hides = false)
    {
        var player = new StandIn((key, isDown) => Switch(key.ToString(), isDown), hand, hides);
        for (var end = Clock.Now + seconds; Clock.Now < end && !IsOpen(eUItype.ResultUI);)
        {
            if (!Util.IsIngame())
                throw new ScriptFault("the player has left the match");

            player.Act();
            yield return null;
        }

        player.LetGo();
    }

    /// <summary>Kills all enemies again and again until the result is shown.</summary>
    static IEnumerator Win()
    {
        for (var end = Clock.Now + 5 * Limit; !IsOpen(eUItype.ResultUI);)
            yield return Clock.Now < end ? Slay() : throw new ScriptFault("the match didn't end");
    }
}
