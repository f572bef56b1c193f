/*
 * Numbers the outcomes, with None as 0 so that an unset field holds no result.
 */
namespace Ironveil.Client;

public enum eResultType
{
    None = 0,
    Win = 1,
    Lose = 2,
    Draw = 3,
}
