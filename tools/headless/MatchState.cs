/*
 * Reads the game's static singletons and flattens what they hold into a dictionary from label to
 * text. Describe covers a match in progress: characters, clock and team scores, then the survival
 * or the mission details, depending on the mode. DescribeResult reads the open result screen
 * instead. Each call fills a new dictionary, which the helpers receive as an argument and write to
 * through the Add overloads. Labels are the keys, so two lines with the same label would leave
 * only the later one.
 */
using System.Globalization;
using System.Numerics;

namespace Ironveil.Tools;

/// <summary>
/// Describes what a client knows about its match, in lines that can be compared with those of other clients and of
/// the server.
/// </summary>
static class MatchState
{
    /// <summary>
    /// Describe touches this only after IsPlaying has seen an instance, so the null check must stay
    /// ahead of its other steps.
    /// </summary>
    static Ingame Match => Ingame.Instance!;

    /// <summary>Whether the match is running and the loading screen is gone.</summary>
    public static bool IsPlaying => Ingame.Instance is { IsConnectedDedicate: true } && InGameSend.ReadyToSend
        && !UIManager.instance.IsOpen<LoadingUI>();

    /// <summary>
    /// Outside a running match, or while the loading screen is open, the result is empty rather
    /// than null.
    /// </summary>
    public static Dictionary<string, string> Describe()
    {
        var state = new Dictionary<string, string>();
        if (!IsPlaying)
            return state;

        foreach (var character in PoolingManager.Character.GetList().Where(c => !c.isObserver))
            Describe(character, state);

        Add(state, "clock", InGameUI.instance!.miniScoreUI.RemainTime);
        if (Match.TeamPlayInfo is { } scores)
        {
            foreach (var (team, score) in scores)
                Add(state, $"score of {team}", score);
        }

        if (Util.IsSurvivorMode())
            DescribeSurvival(state);
        else
            DescribeMission(state);

        return state;
    }

    /// <summary>
    /// What the result screen shows, except the assists: each client counts them from the hits that it has received. In
    /// survival, a client only knows the places of the players who were out before the local one.
    /// </summary>
    public static Dictionary<string, string> DescribeResult()
    {
        var state = new Dictionary<string, string>();
        // Without an open result screen or an own character there is nothing to report, and the
        // dictionary stays empty.
        if (UIManager.instance.GetOpen<ResultUI>() is not { } result || Network_Ingame.MyCharacter.OrNull() is not { } own)
            return state;

        Add(state, own.Nickname + " points", own.PlayData.RewardPoint);
        Add(state, own.Nickname + " SP", own.PlayData.RewardSP);
        // Survival ends here with its own lines, so team scores and table rows appear only in the
        // other modes.
        if (Util.IsSurvivorMode())
        {
            Add(state, own.Nickname + " place", Survivor_Status.instance.GetDeadUser_rank(own.Id));
            Add(state, own.Nickname + " kills", own.PlayData.KillCount);
            Add(state, "players", Survivor_Status.instance.GetMax_Player_count());
            return state;
        }

        if (Match.TeamPlayInfo is { } scores)
        {
            Add(state, own.Nickname + " outcome", result.curResultType);
            foreach (var (team, score) in scores)
                Add(state, $"score of {team}", score);
        }

        foreach (var row in result.table.scoreItems.Where(row => row.Owner.Active))
        {
            // Players with equal kills may be in a different order on each client.
            Add(state, $"kills in row {row.posIndex}", row.uiKill.Value);
            // The same kills again, now tied to the player. If two players have 5 kills each, both
            // of their rows say 5 in either order, and these lines still show who has them.
            Add(state, row.uiName.Value + " kills", row.uiKill.Value);
            Add(state, row.uiName.Value + " deaths", row.uiDeath.Value);
        }

        return state;
    }

    /// <summary>
    /// The invariant culture keeps numbers comparable: 1.5 is "1.5" on every machine, never "1,5".
    /// A null value becomes empty text, so its line still exists.
    /// </summary>
    static void Add(Dictionary<string, string> state, string name, object? value) =>
        state[name] = Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";

    /// <summary>
    /// A Vector3 argument picks this overload over the one for objects. The height is left out:
    /// "Ann" at (3, 1, 7) gives "Ann x" = 3 and "Ann z" = 7.
    /// </summary>
    static void Add(Dictionary<string, string> state, string name, Vector3 position)
    {
        Add(state, name + " x", position.X);
        Add(state, name + " z", position.Z);
    }

    static void Describe(Character character, Dictionary<string, string> state)
    {
        var name = character.Nickname;
        Add(state, name + " hit points", character.Status.Current.HP);
        Add(state, name + " kills", character.PlayData.KillCount);
        Add(state, name + " deaths", character.PlayData.DeadCount);
        // A dead character has only the three lines above; weapon, posture and position are left
        // out until it lives again.
        if (character.Status.IsDeath)
            return;

        Add(state, name + " weapon", character.Inven?.CurrentWeapon.OrNull()?.OriginName);
        Add(state, name + " crouches", character._PlayerSit?.IsSit);
        // The own character counts as visible even if all its renderers are off. For others, one
        // enabled renderer is enough.
        Add(state, name + " is visible", character.IsMine || character.Renderers.Any(r => r.Enabled));
        Add(state, name, character.Transform.Position);
        if (character.IsMine)
            Add(state, name + " magazine", character.Inven?.CurrentWeapon.OrNull()?.CurrentMagazine);
    }

    static void DescribeMission(Dictionary<string, string> state)
    {
        var bomb = MissionManager.Instance._BlastingMission;
        if (bomb.IsOnMap)
        {
            // The area without the bomb is hidden.
            var site = !bomb.CheckInstallBomb ? 0 : bomb.BombArea1!.Active ? 1 : 2;
            // 0 means that no bomb is installed, 1 that it is at BombArea1, 2 that it is at the
            // other area. BombArea1 is only read once a bomb is installed.
            Add(state, "bomb site", site);
        }

        var loot = MissionManager.Instance._PlunderMission;
        if (loot.IsOnMap)
            Add(state, "case is carried", loot.GlobalGetObject);
    }

    static void DescribeSurvival(Dictionary<string, string> state)
    {
        var survival = Survivor_Status.instance;
        var player = Character.MyPlayer!.Nickname;
        var buttons = MIniSurvivorScoreUI.Current!.UseSkillBox.UseButton.Where(b => b.Owner.Active);
        Add(state, player + " items", string.Join(' ', buttons.Select(b => b.MyType)));
        Add(state, player + " potions", survival.GetPotionCount());
        // Unlike the loop in Describe, this one keeps observers, so they get a place and buff
        // times too.
        foreach (var character in PoolingManager.Character.GetList())
        {
            Add(state, character.Nickname + " place", survival.GetDeadUser_rank(character.Id));
            // The others aren't told when a player has stunned somebody and can't do it again.
            foreach (var buff in Enum.GetValues<SurvivorItem.SurvivorItemType>()
                .Where(b => b != SurvivorItem.SurvivorItemType.Stun || character.IsMine))
                Add(state, $"{character.Nickname} {buff} time", character.BuffManager.GetSpendTime(buff));
        }

        Add(state, "players left", survival.GetCurrent_Player_count());
        Add(state, "zone radius", survival.GetMagneticRadius());
        Add(state, "zone x", survival.GetMagneticVecter2d().X);
        // The zone's centre is a flat vector, so its Y is the z of the world.
        Add(state, "zone z", survival.GetMagneticVecter2d().Y);
        foreach (var car in PoolingManager.SurvivorCar.GetList())
        {
            var name = $"vehicle {car.MyInfo.pos}";
            Add(state, name + " hit points", car.MyInfo.hp);
            Add(state, name + " driver", car.MyCharacter.OrNull()?.Nickname);
            Add(state, name, car.Transform.Position);
        }

        // An inactive pick-up keeps its line with empty text, which tells it apart from a place
        // that this client doesn't know.
        foreach (var (place, item) in Match.SurvivorItems)
            Add(state, $"pick-up {place}", item.Owner.Active ? item.Item_type : "");
    }
}
