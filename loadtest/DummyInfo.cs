namespace Ironveil.LoadTest;

/// <summary>The register of bots.</summary>
public sealed class DummyInfo : Singleton<DummyInfo>
{
    public DummyGlobal dummyGlobal = new();

    public void Init() => dummyGlobal = new DummyGlobal();
}

public sealed class DummyGlobal
{
    /// <summary>In the order in which they were registered.</summary>
    public readonly List<DummyManager> DM_List = [];

    /// <summary>Address of the server.</summary>
    public string IP = "";
}
