using System.ComponentModel;
using System.Diagnostics;

namespace Ironveil.LoadTest;

// The launcher: how many bots to run, under which names and against which server, and the screen for these
// settings.
public sealed partial class DummyManager
{
    public const string DefaultId = "DummyTest";

    const int MaxBots = 999, MaxNicknameLength = 12;

    /// <summary>The bot's id, such as "DummyTest7". In the launcher it is the prefix of all ids.</summary>
    [NotStored] public string Dummy_ID = "";

    /// <summary>The prefix as it was entered, to which a bot's number is added.</summary>
    [NotStored] public string Input_ID = "";

    /// <summary>The number of bots.</summary>
    [NotStored] public string Dummy_Number = "";

    /// <summary>The server's address.</summary>
    [NotStored] public string Dummy_IP = "";

    /// <summary>The path of the bot program.</summary>
    [NotStored] public string target_path = "";

    // Only the launcher has these fields. InputField holds the number of bots.
    public InputField ID_Input = null!, InputField = null!, IP_Input = null!;
    public Text Info_ment = null!, mypath_Text = null!, ID_ment_Text = null!, IP_ment_Text = null!;
    public SceneObject button = null!;

    public static string DefaultAddress => Settings.Get("BotServer");

    /// <summary>Sets a value that is still empty.</summary>
    internal static void Fill(ref string setting, string? value)
    {
        if (setting.Length == 0)
            setting = value ?? "";
    }

    /// <summary>Sets the default values where nothing is set.</summary>
    public void DataSetting_Editor() => Fill("31", DefaultId, DefaultAddress);

    /// <param name="commandLine">The program, the number of bots, the id prefix and the server's address.</param>
    public void DataSetting_Client(string[] commandLine) =>
        Fill(commandLine.ElementAtOrDefault(1), commandLine.ElementAtOrDefault(2), commandLine.ElementAtOrDefault(3));

    public void Input_Console(TextReader input, TextWriter output)
    {
        string Ask(string question)
        {
            output.Write(question);
            return input.ReadLine() ?? "";
        }

        var count = Ask("Please enter the number of executions : ");
        var id = Ask("Please enter your ID : ");
        var address = Ask("Please enter your IP : ");
        output.WriteLine($"You entered: {count} {id} {address}");
        Fill(count, id, address);
    }

    /// <summary>The reason why bots can't run with these settings, or null.</summary>
    public string? FindFault()
    {
        if (!int.TryParse(Dummy_Number, out var count) || count is < 1 or > MaxBots)
            return $"the count must be a number from 1 to {MaxBots}, not \"{Dummy_Number}\"";

        if (!Dummy_ID.All(char.IsAsciiLetterOrDigit) || (Dummy_ID + count).Length > MaxNicknameLength)
            return $"\"{Dummy_ID}{count}\" can't be a nickname: at most {MaxNicknameLength} Latin letters and digits";

        // A plain number is a valid host name too, but certainly a mistake.
        var isNumber = Dummy_IP.All(char.IsAsciiDigit);
        var isAddress = Uri.CheckHostName(Dummy_IP) is UriHostNameType.Dns or UriHostNameType.IPv4;
        return isAddress && !isNumber ? null : $"\"{Dummy_IP}\" is no address";
    }

    public void Run_Path()
    {
        target_path = Path.Combine(AppContext.BaseDirectory,
            "Ironveil.LoadTest" + (OperatingSystem.IsWindows() ? ".exe" : ""));
        mypath_Text.Value = "Target Path : \n" + target_path;
        ID_Input.Text = DefaultId;
        IP_Input.Text = DefaultAddress;
    }

    public void OnClick_Run()
    {
        var hasCount = int.TryParse(InputField.Text, out _) && InputField.Text is not ("0" or "00");
        var hasId = ID_Input.Text is not ("" or " ");
        var hasAddress = IP_Input.Text is not ("" or "0" or "00");
        if (!hasCount || !hasId || !hasAddress)
            return;

        Dummy_Number = InputField.Text;
        Dummy_IP = IP_Input.Text;
        Dummy_ID = ID_Input.Text;
        Input_ID = ID_Input.Text;
        if (FindFault() is { } fault)
            Info_ment.Value = fault;
        else
            Build_Run();
    }

    /// <summary>Starts the bot program without waiting for it.</summary>
    public void Build_Run()
    {
        try
        {
            Process.Start(target_path, [Dummy_Number, Dummy_ID, Dummy_IP]).Dispose();
        }
        catch (Win32Exception e)
        {
            Log.Warning(e.Message);
            return;
        }

        mypath_Text.Value = "";
        foreach (var control in (SceneObject[])[button, InputField.Owner, ID_Input.Owner, IP_Input.Owner])
            control.SetActive(false);

        // "Finished starting: N bots", "ID that was set", "IP that was entered".
        Info_ment.Value = $"실행이 완료 되었습니다. {Dummy_Number}회 실행!";
        ID_ment_Text.Value = "세팅된 ID : " + Dummy_ID;
        IP_ment_Text.Value = "입력된 IP : " + Dummy_IP;
    }

    void Fill(string? count, string? id, string? address)
    {
        Fill(ref Dummy_Number, count);
        Fill(ref Dummy_ID, id);
        Fill(ref Input_ID, id);
        Fill(ref Dummy_IP, address);
    }
}
