using Ironveil.Server;

namespace Ironveil.Tests;

public sealed class CompileAheadTests
{
    /// <summary>An exception there would stop the server.</summary>
    [Fact]
    public void All_methods_of_the_server_can_be_compiled_in_advance() => CompileAhead.Run();
}
