using System.Diagnostics;

namespace Ironveil.Tests;

/// <summary>The functions that ./play, ./test and the other scripts share.</summary>
public class SetupScriptTests
{
    /// <summary>
    /// Pretends to be root on a system without fonts. "busy" is a new machine that is still installing its updates: the
    /// list of packages can be updated after two pauses.
    /// </summary>
    const string Script = """
        state=$1 installed=$2 pauses=0
        shift 2
        . tools/setup.sh
        needs=("font Roboto|fonts-roboto")
        has() { [ -e "$installed" ]; }
        uname() { echo Linux; }
        getconf() { echo glibc 2.40; }
        id() { echo 0; }
        sleep() { pauses=$((pauses + 1)); }
        apt-get() {
            if [ "$state" = offline ]; then
                echo "Could not resolve the name"
                return 100
            elif [ "$pauses" -lt 2 ]; then
                echo "Could not get lock /var/lib/apt/lists/lock"
                return 100
            fi
            [ "$1" != install ] || touch "$installed"
        }
        install_packages "$@" 2>/dev/null
        echo "$? after $pauses pauses"
        """;

    [Theory]
    [InlineData("busy", "fonts", "0 after 2 pauses")]
    [InlineData("offline", "fonts", "1 after 0 pauses")]
    [InlineData("offline", "", "0 after 0 pauses")]
    public void Only_tests_need_fonts_and_wait_for_a_busy_package_manager(string state, string needed, string result)
    {
        if (OperatingSystem.IsWindows())
            return;

        var installed = Path.Combine(Path.GetTempPath(), Path.GetRandomFileName());
        var start = new ProcessStartInfo("bash", ["-c", Script, "play", state, installed, needed])
        {
            WorkingDirectory = Path.Combine(Assets.BuiltIn.Folder, ".."),
            RedirectStandardOutput = true,
        };
        using var script = Process.Start(start)!;
        Assert.Equal(result, script.StandardOutput.ReadToEnd().Trim());
        File.Delete(installed);
    }
}
