namespace Ironveil.Client;

/// <summary>The countries that players can choose from, numbered from 1. 0 is none.</summary>
public static class Countries
{
    public const int Last = 6;
}
