using System.Numerics;

namespace Ironveil.Tools;

static class AnimatorsBench
{
    /// <summary>The cost per frame of the animators of sixteen characters that run and fire.</summary>
    public static void Run()
    {
        var host = new HeadlessHost();
        var animators = Enumerable.Range(0, 16)
            .Select(_ => SceneObject.Copy(Assets.Load<SceneObject>("Character/Man")!).GetBelow<Animator>()!)
            .ToArray();
        // Outside a match, characters use the controller of the lobby.
        foreach (var animator in animators)
            animator.Controller = Assets.Load<AnimatorController>("Animations/Body");

        var frame = 0;
        void Move()
        {
            frame++;
            foreach (var animator in animators)
            {
                animator.SetFloat("Height", 1);
                animator.SetFloat("MoveSpeed", frame / 100 % 2);
                // Half of the time, it runs at about six metres per second.
                animator.Transform.Position += new Vector3(0, 0, frame / 100 % 2 * 0.1f);
                animator.SetInt("AnimationType", (int)PlayerAnimator.AnimationType.Fire);
                if (frame % 8 == 0)
                    animator.SetTrigger("Trigger");
            }

            Animators.Evaluate();
        }

        host.Step();
        for (var i = 0; i < 5000; i++)
            Move();

        var before = GC.GetAllocatedBytesForCurrentThread();
        const int frames = 2000;
        for (var i = 0; i < frames; i++)
            Move();

        Print("animators.garbage", (GC.GetAllocatedBytesForCurrentThread() - before) / (double)frames, "B/frame", 0);
        Print("animators.16figures", Median(999, Move), "ms", limit: 0.3);
        Engine.Host.Reset();
    }
}
