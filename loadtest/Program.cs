namespace Ironveil.LoadTest;

static class Program
{
    static int Main() => 0;
}
