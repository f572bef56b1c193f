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
        Assert.Equal(result, Run(Script, state, installed, needed));
        File.Delete(installed);
    }

    [Theory]
    [InlineData("Play.cs(3,1): error CS1002: ; expected", "error CS1002")]
    [InlineData("error MSB3491: Access to the path 'obj/a' is denied.", "belongs to another user")]
    public void Files_of_another_user_are_only_named_if_they_stop_the_build(string error, string shown)
    {
        if (OperatingSystem.IsWindows())
            return;

        const string script = """
            error=$1
            . tools/setup.sh
            flock() { return 1; }
            find() { echo ./out; }
            dotnet() { echo "$error"; return 1; }
            build game/game.csproj 2>&1
            """;
        Assert.Contains(shown, Run(script, error));
    }

    /// <summary>Runs a script in the folder of the repository, and returns its output.</summary>
    static string Run(string script, params string[] arguments)
    {
        var start = new ProcessStartInfo("bash", ["-c", script, "play", .. arguments])
        {
            WorkingDirectory = Path.Combine(Assets.BuiltIn.Folder, ".."),
            RedirectStandardOutput = true,
        };
        using var process = Process.Start(start)!;
        return process.StandardOutput.ReadToEnd().Trim();
    }
}
