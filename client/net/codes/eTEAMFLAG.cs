/*
 * Numbers the sides from 0, so an unset field reads as REDTEAM, not as teamless.
 */
namespace Ironveil.Client;

public enum eTEAMFLAG
{
    REDTEAM = 0,
    BLUETEAM = 1,
    INDIVIDUAL = 2,
}
