namespace Ironveil.Client;

/// <summary>The kinds of money in the messages about buying money with cash.</summary>
public static class MoneyCode
{
    public const int Sp = 2;
}
