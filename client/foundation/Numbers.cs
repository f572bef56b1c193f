using System.Globalization;

namespace Ironveil.Client;

/// <summary>Formats numbers the same way in every language.</summary>
public static class Numbers
{
    /// <summary>For example 1234.</summary>
    public static string Whole(long number) => number.ToString(CultureInfo.InvariantCulture);

    /// <summary>For example 1,234.</summary>
    public static string Grouped(long number) => number.ToString("#,0", CultureInfo.InvariantCulture);

    /// <summary>For example 1,234.50.</summary>
    public static string GroupedDecimal(float number) => number.ToString("N2", CultureInfo.InvariantCulture);

    /// <summary>For example 1234.50.</summary>
    public static string Decimal(float number) => number.ToString("0.00", CultureInfo.InvariantCulture);

    public static string Percent(float number) => GroupedDecimal(number) + "%";
}
