namespace Ironveil.LoadTest;

/// <summary>
/// Has a different task in each kind of process. In the main process it only lists the names of the bots, and <see
/// cref="Swarm"/> starts a process for each of them. In the process of a bot, it creates that bot (<see
/// cref="MakeScene"/>).
/// </summary>
public sealed class DummyRunThread : Component
{
    [NotStored] public string Dummy_Number = "", Dummy_ID = "", Dummy_IP = "";

    /// <summary>The parent of the bots that are created from the template <see cref="Dummy"/>.</summary>
    public SceneObject DummyObj = null!;
    public DummyManager Dummy = null!;

    [NotStored] public List<DummyManager> DummyList = [];

    /// <summary>The number of the first bot.</summary>
    int firstNumber = 1;

    int Count => int.TryParse(Dummy_Number, out var count) ? count : 0;

    /// <summary>
    /// Creates a client without screens: the objects that hold its components, and one bot that runs through a
    /// session.
    /// </summary>
    public static DummyScript MakeScene(int number, string id, string address)
    {
        TLanguageManager.Instance.Init();
        MonoSingleTon<GameNet>.Load("Core/Core");
        SceneObject.Copy(Assets.Load<SceneObject>("Core/Canvas")!).Get<UIManager>()!.isBlind = true;

        // The login code opens these two screens. They stay hidden and need no template.
        var title = CreateHolder<Network_Title>("Dummy_Title");
        UIManager.instance.uiList.AddRange([CreateHidden<LoginUI>(title), CreateHidden<Popup_Create_Nickname>(title)]);
        CreateHidden<Lobby>(CreateHolder<Network_Lobby>("Dummy_Lobby"));
        CreateHidden<Ingame>(CreateHolder<Network_Ingame>("Dummy_InGame"));

        var bots = SceneObject.Create("Dummies");
        var spawner = CreateHidden<DummyRunThread>(bots);
        spawner.DummyObj = bots;
        spawner.Dummy = CreateHidden<DummyManager>(bots);
        spawner.Dummy_Number = "1";
        spawner.firstNumber = number;
        spawner.Dummy_ID = id;
        spawner.Dummy_IP = address;
        spawner.Create_Dummy();
        return spawner.DummyList[0].Add<DummyScript>();
    }

    /// <summary>
    /// Lists the bots, with default values where nothing is set. It doesn't run in the process of a single bot, because
    /// <see cref="MakeScene"/> keeps this component hidden there.
    /// </summary>
    protected override void WhenStarted()
    {
        DummyManager.Fill(ref Dummy_Number, "2");
        DummyManager.Fill(ref Dummy_ID, DummyManager.DefaultId);
        DummyManager.Fill(ref Dummy_IP, DummyManager.DefaultAddress);
        DummyInfo.instance.Init();
        DummyInfo.instance.dummyGlobal.IP = Dummy_IP;
        Run_Thread();
    }

    /// <summary>
    /// Lists the bots in order. Each one has a thread, which waits for the one before, asks the main thread to add the
    /// bot to the list, and then only sleeps for a while: the bots play in processes of their own.
    /// </summary>
    public void Run_Thread()
    {
        var dispatcher = MainThreadDispatcher.Instance;
        var lastRegistered = Task.CompletedTask;
        for (var i = 1; i <= Count; i++)
        {
            var bot = CreateHidden<DummyManager>(Owner);
            bot.Dummy_ID = Dummy_ID + i;
            var previous = lastRegistered;
            var registered = new TaskCompletionSource();
            lastRegistered = registered.Task;
            new Thread(() =>
            {
                previous.Wait();
                dispatcher.Enqueue(() => DummyInfo.instance.dummyGlobal.DM_List.Add(bot));
                registered.SetResult();
                DummyManager.Test_Update();
            })
            { IsBackground = true }.Start();
        }
    }

    public void Create_Dummy()
    {
        for (var i = 0; i < Count; i++)
        {
            var bot = SceneObject.Copy(Dummy, DummyObj.Transform);
            bot.Dummy_ID = Dummy_ID + (firstNumber + i);
            bot.Dummy_IP = Dummy_IP;
            DummyList.Add(bot);
        }

        foreach (var bot in DummyList)
        {
            bot.Dummy_Init();
            bot.Owner.SetActive(true);
        }
    }

    /// <summary>Creates an object whose message receiver stays disabled until its phase begins.</summary>
    static SceneObject CreateHolder<T>(string name) where T : Component, new()
    {
        var holder = SceneObject.Create(name);
        holder.Add<T>().Enabled = false;
        return holder;
    }

    static T CreateHidden<T>(SceneObject parent) where T : Component, new()
    {
        var holder = SceneObject.Create(typeof(T).Name, parent.Transform);
        holder.SetActive(false);
        return holder.Add<T>();
    }
}
