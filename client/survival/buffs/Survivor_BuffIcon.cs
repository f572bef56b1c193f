using System.Numerics;

namespace Ironveil.Client;

/// <summary>The icon of an active buff. It blinks faster towards the end.</summary>
public class Survivor_BuffIcon : Component
{
    /// <summary>The icon blinks during its last seconds.</summary>
    const float BlinkTime = 3;

    /// <summary>The minimum opacity of a blinking icon.</summary>
    const float MinOpacity = 0.3f;

    /// <summary>The start of a row.</summary>
    const float startPosition = -20;

    /// <summary>The distance between two icons.</summary>
    const float distance = 50;
    const int IconsPerRow = 10;

    public Image IconImage = null!;

    /// <summary>The line below the icon, whose length is the remaining time.</summary>
    public Image Foot = null!;

    Survivor_BuffIconManager? Manager;

    /// <summary>The total time in seconds.</summary>
    float lifeTime;

    /// <summary>The remaining time in seconds.</summary>
    float SpendTiem;

    /// <summary>The change of opacity per second. A negative value makes it reappear.</summary>
    float BlinkSpeed = 1;

    public int MyNum { get; private set; }

    public SurvivorItemType MyType { get; private set; }

    public void GetManager(Survivor_BuffIconManager M) => Manager = M;

    public void SetIcon(SurvivorItemType T, float Time)
    {
        MyType = T;
        lifeTime = Time;
        SpendTiem = Time;
        BlinkSpeed = 1;
        SurvivorIcons.Show(IconImage, T);
        Foot.Color = IconImage.Color;
        Foot.FillAmount = 1;
    }

    /// <summary>Moves the icon to a place in the row, counted from 0.</summary>
    public void GetMyNum(int num)
    {
        MyNum = num;
        var column = num % IconsPerRow;
        var row = num / IconsPerRow;
        Transform.LocalPosition = new Vector3(startPosition + distance * column, -distance * row, 0);
    }

    protected override void EveryFrame()
    {
        SpendTiem -= Clock.Delta;
        if (SpendTiem <= 0)
        {
            deleteMyself();
            return;
        }

        // Every change redraws the icon, so the line shrinks in 50 steps (the value of distance), not in every frame.
        Foot.FillAmount = MathF.Ceiling(SpendTiem / lifeTime * distance) / distance;
        if (SpendTiem > BlinkTime)
            return;

        // At this speed it changes direction in every frame anyway. Without a limit, the number would overflow at
        // high frame rates.
        const float maxSpeed = 1000;
        IconImage.Color = ChangeAlpha(IconImage.Color, -BlinkSpeed * Clock.Delta);
        var changesDirection = IconImage.Color.A is <= MinOpacity or >= 1;
        BlinkSpeed *= changesDirection ? -1.05f : 1.05f;
        BlinkSpeed = Math.Clamp(BlinkSpeed, -maxSpeed, maxSpeed);
    }

    static Color ChangeAlpha(Color color, float value) => color with { A = Math.Clamp(color.A + value, MinOpacity, 1) };

    public void deleteMyself()
    {
        lifeTime = SpendTiem = 0;
        Owner.SetActive(false);
        Manager?.DeleteAndReset(MyNum);
    }
}
