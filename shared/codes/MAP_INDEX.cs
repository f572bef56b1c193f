/*
 * Identifies maps by a byte numbered independently of eSceneType, so a cast between the two picks
 * a wrong map: 4 is MAP_DESERTCAMP here but Missle there.
 */
namespace Ironveil.Client;

/// <summary>The numbers of the maps in messages.</summary>
public enum MAP_INDEX : byte
{
    MAP_MISSILE = 2,
    MAP_DESERTCAMP = 4,
    MAP_SHANGHAI = 5,
    MAP_VENEZIA = 9,
    MAP_NERVEGAS = 18,
    MAP_TOY = 27,
    MAP_WAREHOUSE = 49,
    MAP_REPAIRCENTER = 57,
    MAP_CARGOSHIP = 58,
    MAP_CLASSICDESERTCAMP = 59,
    MAP_CLASSICSHANGHAI = 60,
    MAP_SNIPER_VALLEY = 61,
    MAP_SURVIVAL_DESERT = 62,
    MAP_SURVIVAL_MISSILE_GAS = 63,
    MAP_SURVIVAL_SHANGHA = 64,
    MAP_SURVIVAL_ISLAND = 65,
}
