namespace Ironveil.Tools;

static class HooksBench
{
    abstract class CountingComponent : Component
    {
        public int Count;
    }

    sealed class First : CountingComponent
    {
        protected internal override void EveryFrame() => Count++;
    }

    sealed class Second : CountingComponent
    {
        protected internal override void EveryFrame() => Count++;
    }

    sealed class Third : CountingComponent
    {
        protected internal override void EveryFrame() => Count++;
    }

    sealed class Fourth : CountingComponent
    {
        protected internal override void EveryFrame() => Count++;
    }

    abstract class Bare
    {
        public int Count;

        public abstract void Frame();
    }

    sealed class BareFirst : Bare
    {
        public override void Frame() => Count++;
    }

    sealed class BareSecond : Bare
    {
        public override void Frame() => Count++;
    }

    sealed class BareThird : Bare
    {
        public override void Frame() => Count++;
    }

    sealed class BareFourth : Bare
    {
        public override void Frame() => Count++;
    }

    /// <summary>
    /// 10,000 objects of four classes with a nearly empty frame method, compared with a plain loop of virtual calls.
    /// </summary>
    public static void Run()
    {
        var host = new HeadlessHost();
        var bare = new Bare[10000];
        for (var i = 0; i < bare.Length; i++)
        {
            var target = SceneObject.Create("object");
            (bare[i], _) = (i % 4) switch
            {
                0 => ((Bare)new BareFirst(), (Component)target.Add<First>()),
                1 => (new BareSecond(), target.Add<Second>()),
                2 => (new BareThird(), target.Add<Third>()),
                _ => (new BareFourth(), target.Add<Fourth>()),
            };
        }

        var hooks = Median(301, () => host.Step());
        var loop = Median(301, () =>
        {
            foreach (var item in bare)
                item.Frame();
        });
        Print("hooks", hooks / loop, "x", 2);
        Scenes.StartEmpty("");
    }
}
