namespace Ironveil.Tests;

public class FileErrorTests
{
    // Numbers of Windows with the value that .NET adds to them.
    const int DiskFullOnWindows = unchecked((int)0x80070070), QuotaOnWindows = unchecked((int)0x8007050F);
    const int BufferTooSmallOnWindows = unchecked((int)0x8007007A);

    [Theory]
    [InlineData(28, true)]
    [InlineData(122, true)]
    [InlineData(DiskFullOnWindows, true)]
    [InlineData(QuotaOnWindows, true)]
    [InlineData(BufferTooSmallOnWindows, false)]
    [InlineData(112, false)] // A network drive's server is down.
    public void The_error_numbers_of_Linux_and_Windows_are_not_confused(int number, bool isDiskFull)
    {
        if (OperatingSystem.IsLinux())
            Assert.Equal(isDiskFull, FileErrors.IsDiskFull(new IOException("", number)));
    }
}
