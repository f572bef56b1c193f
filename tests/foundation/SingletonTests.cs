/*
 * Checks that the lifetime of a singleton depends on how it came into being: on first use of
 * Instance, by being added to a scene object, or from an XML template through Load. Each of these
 * tests changes the scene with Scenes.StartEmpty and then looks at Instance. The last test is
 * separate and covers waiting for threaded tasks.
 */
namespace Ironveil.Tests;

/// <summary>Components of which only one exists.</summary>
public class SingletonTests : EngineFixture
{
    public class Service : MonoSingleTon<Service>
    {
        /// <summary>
        /// The template sets this through the XML attribute of the same name.
        /// </summary>
        public int Mark;
    }

    [Fact]
    public void A_singleton_is_created_once_and_survives_a_scene_change()
    {
        var service = Service.Instance;
        Assert.Equal("Service", service.Owner.Name);
        Scenes.StartEmpty("next");
        Assert.Same(service, Service.Instance);
        Assert.Single(SceneObject.FindAll<Service>());
    }

    [Fact]
    public void A_scene_s_singleton_is_removed_with_the_scene_and_not_created_again()
    {
        var placed = SceneObject.Create("in the scene").Add<Service>();
        Assert.Same(placed, Service.Instance);

        Scenes.StartEmpty("next");
        // Unlike in the first test, Instance creates no replacement here.
        Assert.Null(Service.Instance);
        Assert.Same(SceneObject.Create("again").Add<Service>(), Service.Instance);
    }

    [Fact]
    public void A_template_creates_its_singleton_once()
    {
        var folder = Directory.CreateDirectory(Data + "/pack/Core").FullName;
        File.WriteAllText(folder + "/Service.xml", "<Object><Component class=\"Service\" Mark=\"7\"/></Object>");
        PDAManager.Instance.AddAssetBundle(new AssetBundle("core", new AssetSource(Data + "/pack")));

        Service.Load("Core/Service");
        Service.Load("Core/Service");
        Assert.Single(SceneObject.FindAll<Service>());
        Scenes.StartEmpty("next");
        // A newly created component would have 0 here, so 7 shows that the loaded one survived.
        Assert.Equal(7, Service.Instance.Mark);
    }

    [Fact]
    public void A_coroutine_can_wait_for_a_thread_even_if_that_fails()
    {
        // In milliseconds. SpinUntil returns false after this time, so a hanging task fails the
        // test.
        const int longestWait = 30000;
        using var gate = new ManualResetEventSlim();
        var waiting = new WaitForThreadedTask(_ => gate.Wait());
        var failing = new WaitForThreadedTask(_ => throw new InvalidOperationException("on purpose"));
        Assert.True(SpinWait.SpinUntil(() => failing.IsOver, longestWait));
        // The gate is still closed, so this task can't have ended yet.
        Assert.False(waiting.IsOver);
        gate.Set();
        Assert.True(SpinWait.SpinUntil(() => waiting.IsOver, longestWait));
        ExpectError("on purpose");
    }
}
