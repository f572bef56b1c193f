namespace Ironveil.LoadTest;

/// <summary>The list of all bots.</summary>
public sealed class DummyInfo : Singleton<DummyInfo>
{
    public DummyGlobal dummyGlobal = new();

    public void Init() => dummyGlobal = new DummyGlobal();
}

public sealed class DummyGlobal
{
    /// <summary>All bots in the order in which they were registered.</summary>
    public readonly List<DummyManager> DM_List = [];

    /// <summary>The server's address.</summary>
    public string IP = "";
}
