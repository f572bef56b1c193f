namespace Ironveil.Client;

/// <summary>The dummies of the practice mode.</summary>
[Later]
public static class Training
{
    public static void Create(int num, Transform[] transforms)
    {
    }
}
