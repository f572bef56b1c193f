namespace Ironveil.Tools;

/// <summary>Measures how much the engine adds to the frame methods of many objects.</summary>
static class HooksBench
{
    // Several classes of components and of plain objects, so that the calls can't be inlined.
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
            switch (i % 4)
            {
                case 0:
                    target.Add<First>();
                    bare[i] = new BareFirst();
                    break;
                case 1:
                    target.Add<Second>();
                    bare[i] = new BareSecond();
                    break;
                case 2:
                    target.Add<Third>();
                    bare[i] = new BareThird();
                    break;
                default:
                    target.Add<Fourth>();
                    bare[i] = new BareFourth();
                    break;
            }
        }

        var hooks = Median(301, () => host.Step());
        var loop = Median(301, () =>
        {
            foreach (var item in bare)
                item.Frame();
        });
        Print("hooks", hooks / loop, "x", limit: 2);
        Scenes.StartEmpty("");
    }
}
