using System.Numerics;

namespace Ironveil.Client;

/// <summary>Stands for a buff while it runs, and blinks ever faster towards its end.</summary>
public class Survivor_BuffIcon : Component
{
    const float BlinkTime = 3, Faintest = 0.3f;

    /// <summary>Where a row begins, and how far its icons stand apart.</summary>
    const float startPosition = -20, distance = 50;
    const int InRow = 10;

    public Image IconImage = null!;

    /// <summary>The line in its colour, as long as the time that is left.</summary>
    public Image Foot = null!;

    Survivor_BuffIconManager? Manager;

    /// <summary>Seconds in all, and left.</summary>
    float lifeTime, SpendTiem;

    /// <summary>Opacity that goes in a second; below 0 it comes back.</summary>
    float BlinkSpeed = 1;

    public int MyNum { get; private set; }

    public SurvivorItemType MyType { get; private set; }

    public void GetManager(Survivor_BuffIconManager M) => Manager = M;

    public void SetIcon(SurvivorItemType T, float Time)
    {
        (MyType, lifeTime, SpendTiem, BlinkSpeed) = (T, Time, Time, 1);
        SurvivorIcons.Show(IconImage, T);
        (Foot.Color, Foot.FillAmount) = (IconImage.Color, 1);
    }

    public void GetMyNum(int num)
    {
        MyNum = num;
        Transform.LocalPosition = new Vector3(startPosition + distance * (num % InRow), -distance * (num / InRow), 0);
    }

    protected override void EveryFrame()
    {
        SpendTiem -= Clock.Delta;
        if (SpendTiem <= 0)
        {
            deleteMyself();
            return;
        }

        // In whole units: each change has it drawn anew.
        Foot.FillAmount = MathF.Ceiling(SpendTiem / lifeTime * distance) / distance;
        if (SpendTiem > BlinkTime)
            return;

        // Beyond this it turns round in every frame anyway, and on fast screens the number would overflow.
        const float fastest = 1000;
        IconImage.Color = ChangeAlpha(IconImage.Color, -BlinkSpeed * Clock.Delta);
        BlinkSpeed = Math.Clamp(BlinkSpeed * (IconImage.Color.A is <= Faintest or >= 1 ? -1.05f : 1.05f), -fastest, fastest);
    }

    static Color ChangeAlpha(Color color, float value) => color with { A = Math.Clamp(color.A + value, Faintest, 1) };

    public void deleteMyself()
    {
        lifeTime = SpendTiem = 0;
        Owner.SetActive(false);
        Manager?.DeleteAndReset(MyNum);
    }
}
