/*
 * Looks up a sprite in the current score UI and a theme colour by item kind, so that pick-ups in
 * the world and item buttons match.
 */
using static Ironveil.Client.SurvivorItem.SurvivorItemType;

namespace Ironveil.Client;

/// <summary>The icon of a kind of item, and the colour that shows its purpose.</summary>
public static class SurvivorIcons
{
    /// <summary>
    /// Kind 1 takes icon 0; the result is null without a score UI or for an index outside its list.
    /// </summary>
    public static Sprite? Of(SurvivorItemType kind) =>
        MIniSurvivorScoreUI.Current?.BuffItemIcons.ElementAtOrDefault((int)kind - 1);

    public static Color ColorOf(SurvivorItemType kind) => Theme.Color(kind switch
    {
        Potion or Resurrection => "goodText",
        Shield or Immune or Reflex => "matchBlue",
        AttackUp or Stun or Stuning or Nuclear => "matchRed",
        Bullet or Bomb or EndlessAmmo or EndlessGrenades => "warn",
        MainWeapone or SubWeapone => "signal",
        GoldBox => "top",
        _ => "white",
    });

    public static void Show(Image image, SurvivorItemType kind)
    {
        image.Sprite = Of(kind);
        image.Color = ColorOf(kind);
    }
}
