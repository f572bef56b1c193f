using System.Diagnostics;
using System.Numerics;
using Ironveil.LoadTest;

namespace Ironveil.Tests;

/// <summary>The load-test bots: in processes of their own against a server, and their settings and launcher.</summary>
public class BotTests : ServerFixture
{
    public BotTests() => BotCount = 16;

    static DummyManager NewBot() => SceneObject.Create("Bot").Add<DummyManager>();

    static async Task<(int Code, string Output, string Errors)> RunBots(params string[] args)
    {
        var start = new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, "Ironveil.LoadTest"), args)
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
            Environment = { ["KX_LocalServer"] = "off" },
        };
        using var bots = Process.Start(start)!;
        var output = bots.StandardOutput.ReadToEndAsync();
        var errors = bots.StandardError.ReadToEndAsync();
        await bots.WaitForExitAsync();
        return (bots.ExitCode, await output, await errors);
    }

    [Fact]
    public async Task Bots_reach_a_match_and_one_that_fails_is_reported()
    {
        // The third bot can't get its name, because another player has it.
        await OnLoop(() => Server.Accounts.Rename(Server.Accounts.FindOrCreate("somebody"), "Bot3"));
        var (code, output, errors) = await RunBots("3", "Bot", OwnAddress.First, "--until-arrived");

        Assert.Equal(1, code);
        Assert.Contains("2 of 3 bots are in a match", output);
        Assert.Matches("Bot2 .*Dummy On Send HEARTBIT", output);
        Assert.Contains("Bot3 didn't arrive; it is stuck at \"nickname\"", errors);
        Assert.DoesNotContain("Error", errors);
        // The bot has skipped the tutorial: 8 is Tutorial_Type.Release, and 10 the end of all tutorials.
        Assert.InRange(Server.Accounts.FindNick("Bot1")!.TutorialStage, 8, 10);
    }

    [Theory]
    [InlineData("0", "Bot", "127.0.0.1", "count")]
    [InlineData("ten", "Bot", "127.0.0.1", "count")]
    [InlineData("10", "Bot Army", "127.0.0.1", "nickname")]
    [InlineData("10", "ElevenChars", "127.0.0.1", "nickname")]
    [InlineData("10", "Bot", "0", "address")]
    public void Invalid_settings_are_reported(string count, string id, string address, string fault)
    {
        var bot = NewBot();
        bot.DataSetting_Client(["bots", count, id, address]);
        Assert.Contains(fault, bot.FindFault());
    }

    [Fact]
    public void The_first_source_of_a_setting_counts()
    {
        // The number comes from the arguments, the name from the console, and the address from the defaults.
        var bot = NewBot();
        var console = new StringWriter();
        bot.DataSetting_Client(["bots", "5"]);
        bot.Input_Console(new StringReader("9\nBot\n\n"), console);
        bot.DataSetting_Editor();
        Assert.EndsWith("IP : You entered: 9 Bot ", console.ToString().TrimEnd('\r', '\n'));
        Assert.Equal(("5", "Bot", "127.0.0.1"), (bot.Dummy_Number, bot.Dummy_ID, bot.Dummy_IP));

        // Each call takes the next name: Bot1, then Bot2.
        bot.Dummy_Insert_ID_Check();
        bot.Dummy_Insert_ID_Check();
        Assert.Equal("Bot2", bot.Dummy_ID);
    }

    [Fact]
    public void Bots_are_registered_in_order_and_threads_pass_their_work_on()
    {
        SceneObject.Create("Spawner").Add<DummyRunThread>().Dummy_Number = "12";
        var allBots = () => DummyInfo.instance.dummyGlobal.DM_List;
        PlayUntil(() => allBots().Count == 12);
        Assert.Equal(Enumerable.Range(1, 12).Select(n => $"DummyTest{n}"), allBots().Select(bot => bot.Dummy_ID));

        // Starts one thread, which asks the main thread to connect the fourth bot. That bot then finds its index in the
        // list. The listed bots are hidden and can't run routines, so a new one does it.
        var fourth = allBots()[3];
        fourth.Dummy_Number = "1";
        NewBot().StartRoutine(fourth.Thread_Run());
        PlayUntil(() => fourth.is_Title);
        Assert.Equal(3, fourth.index);
    }

    [Fact]
    public void The_launcher_rejects_bad_input_and_passes_on_three_arguments()
    {
        Scenes.LoadNow("DummyLauncher");
        Host.Step();
        var launcher = SceneObject.FindOne<DummyManager>()!;
        var received = Path.Combine(Data, "arguments");
        launcher.InputField.Text = "5";
        launcher.ID_Input.Text = "A B";
        launcher.OnClick_Run();
        Assert.Contains("nickname", launcher.Info_ment.Value);
        Assert.True(launcher.button.Active);
        var messageTop = TopOf(launcher.Info_ment.Rect);
        foreach (var control in (SceneObject[])[launcher.IP_Input.Owner, launcher.button])
        {
            var isBelow = messageTop <= BottomOf((UiRect)control.Transform);
            Assert.True(isBelow, $"{control.Name} covers the message");
        }

        // The program doesn't exist yet.
        launcher.ID_Input.Text = "Bot";
        launcher.target_path = Path.Combine(Data, "bots");
        launcher.OnClick_Run();
        Host.Step();
        Assert.Contains("[Warning] : ", SceneObject.FindOne<Dummy_LogToScreen>()!.Get<Text>()!.Value);

        // A program that writes its arguments into a file.
        File.WriteAllText(launcher.target_path,
            $"#!/bin/sh\nprintf '%s|' \"$@\" >{received}.new && mv {received}.new {received}\n");
        if (!OperatingSystem.IsWindows())
            File.SetUnixFileMode(launcher.target_path, UnixFileMode.UserRead | UnixFileMode.UserExecute);

        launcher.InputField.Text = "00";
        launcher.OnClick_Run();
        Assert.True(launcher.button.Active);

        launcher.InputField.Text = "5";
        launcher.OnClick_Run();
        Assert.True(SpinWait.SpinUntil(() => File.Exists(received), 10000));
        Assert.Equal(("5|Bot|127.0.0.1|", false), (File.ReadAllText(received), launcher.button.Active));
    }

    static float TopOf(UiRect rect) => rect.ToScreen(new Vector2(rect.MinX, rect.MinY + rect.Size.Y)).Y;

    static float BottomOf(UiRect rect) => rect.ToScreen(new Vector2(rect.MinX, rect.MinY)).Y;
}
