namespace Ironveil.Tests;

public class SingletonTests : EngineFixture
{
    public class Service : MonoSingleTon<Service>
    {
        public int Mark;
    }

    [Fact]
    public void A_service_is_made_once_and_outlives_its_scene()
    {
        var service = Service.Instance;
        Assert.Equal("Service", service.Owner.Name);
        Scenes.StartEmpty("next");
        Assert.Same(service, Service.Instance);
        Assert.Single(SceneObject.FindAll<Service>());
    }

    [Fact]
    public void A_service_of_a_scene_goes_with_it_and_no_new_one_is_made()
    {
        var placed = SceneObject.Create("in the scene").Add<Service>();
        Assert.Same(placed, Service.Instance);

        Scenes.StartEmpty("next");
        Assert.Null(Service.Instance);
        Assert.Same(SceneObject.Create("again").Add<Service>(), Service.Instance);
    }

    [Fact]
    public void A_template_makes_the_service_once()
    {
        var folder = Directory.CreateDirectory(Data + "/pack/Core").FullName;
        File.WriteAllText(folder + "/Service.xml", "<Object><Component class=\"Service\" Mark=\"7\"/></Object>");
        PDAManager.Instance.AddAssetBundle(new AssetBundle("core", new AssetSource(Data + "/pack")));

        Service.Load("Core/Service");
        Service.Load("Core/Service");
        Assert.Single(SceneObject.FindAll<Service>());
        Scenes.StartEmpty("next");
        Assert.Equal(7, Service.Instance.Mark);
    }

    [Fact]
    public void A_routine_waits_for_a_thread_also_when_that_fails()
    {
        using var gate = new ManualResetEventSlim();
        var waits = new WaitForThreadedTask(_ => gate.Wait());
        var fails = new WaitForThreadedTask(_ => throw new InvalidOperationException("on purpose"));
        Assert.True(SpinWait.SpinUntil(() => fails.IsOver, 30000));
        Assert.False(waits.IsOver);
        gate.Set();
        Assert.True(SpinWait.SpinUntil(() => waits.IsOver, 30000));
        ExpectError("on purpose");
    }
}
