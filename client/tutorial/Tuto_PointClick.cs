using System.Collections;
using System.Numerics;

namespace Ironveil.Client;

/// <summary>Marks where to click, with a turning ring, blinking arrows and a bouncing dot.</summary>
public sealed class Tuto_PointClick : Component
{
    public Transform Img_Circle_OutSide = null!;
    public Animator Img_Circle_InSide = null!;
    public Animator[] Img_Arrow = [];

    /// <summary>In degrees per second.</summary>
    public float Speed;

    /// <summary>Seconds between two arrows.</summary>
    public float ArrowDelay;

    /// <summary>Seconds from the dot's bounce to the next arrow.</summary>
    public float StopTime = 1.5f;
    public float ScaleX = 1;
    public float ScaleY = 1;

    /// <summary>Seconds since the start, which determine the angle of the ring.</summary>
    [NotStored] public float time;

    protected override void WhenEnabled()
    {
        Transform.LocalScale = new Vector3(ScaleX, ScaleY, 1);
        StartRoutine(Point());
    }

    protected override void EveryFrame()
    {
        Img_Circle_OutSide.LocalEuler = new Vector3(0, 0, time * Speed);
        time += Clock.Delta;
    }

    IEnumerator Point()
    {
        while (true)
        {
            foreach (var arrow in Img_Arrow)
            {
                arrow.Play("Tuto_Arrow");
                yield return Wait.Seconds(ArrowDelay);
            }

            Img_Circle_InSide.Play("Tuto_Bounce");
            yield return Wait.Seconds(StopTime);
        }
    }
}
