using System.Collections;
using System.Numerics;

namespace Ironveil.Tools;

/// <summary>Shortcuts through a match, so that a script doesn't depend on who aims better.</summary>
sealed partial class PlayerCommands
{
    /// <summary>Kills all living enemies, wherever they are.</summary>
    /// <param name="spared">The number of enemies to leave alive. These are the farthest ones.</param>
    static IEnumerator Slay(int spared = 0) => Kill(Enemies(PoolingManager.Character.GetList())
        .OrderByDescending(enemy => Vector3.Distance(enemy.Transform.Position, Character.MyPlayer!.Transform.Position))
        .Skip(spared));

    /// <summary>Kills the local player.</summary>
    static IEnumerator Die() => Kill([Character.MyPlayer!]);

    static IEnumerator Kill(IEnumerable<Character> victims)
    {
        const int damage = 100;
        var player = Character.MyPlayer.OrNull() ?? throw new ScriptException("there is no match");
        var weapon = player.Inven?.Weapons[MatchSlot.Primary].OrNull()?.OriginName ?? "";
        foreach (var victim in victims.ToList())
            InGameSend.Damage(victim.Id, damage, weapon);

        yield return WaitSeconds(0.3f);
    }

    /// <summary>Plays like a person for this many seconds of game time, or until the result is shown.</summary>
    IEnumerator Fight(float seconds, SkillLevel skill, bool hides = false)
    {
        var player = new SimulatedPlayer((key, isDown) => SetKey(key.ToString(), isDown), skill, hides);
        for (var end = Clock.Now + seconds; Clock.Now < end && !IsOpen(eUItype.ResultUI);)
        {
            if (!Util.IsIngame())
                throw new ScriptException("the player has left the match");

            player.Act();
            yield return null;
        }

        player.ReleaseKeys();
    }

    /// <summary>Kills all enemies again and again until the result is shown.</summary>
    static IEnumerator Win()
    {
        var end = Clock.Now + 2 * DefaultTimeout;
        while (!IsOpen(eUItype.ResultUI))
        {
            if (Clock.Now >= end)
                throw new ScriptException("the match didn't end");

            yield return Slay();
        }
    }
}
