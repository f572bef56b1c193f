using System.Diagnostics;

namespace Ironveil.Tools;

/// <summary>
/// Plays the game as a script says. Every client is a process of its own with its own data folder; lines that begin
/// with "2:" go to the second one. Ends with 0 when every line worked, else it names the line that did not.
/// </summary>
static class Drive
{
    public static int Run(string[] args)
    {
        if (args.Length == 0)
        {
            Console.Error.WriteLine("which script? A file, or - for standard input");
            return 2;
        }

        var name = args[0] == "-" ? "input" : args[0];
        var lines = args[0] == "-" ? Console.In.ReadToEnd().Split('\n') : File.ReadAllLines(args[0]);
        var clients = new SortedDictionary<int, Client>();
        try
        {
            for (var i = 0; i < lines.Length; i++)
            {
                var (number, line) = Split(lines[i]);
                if (line.Length == 0)
                    continue;

                if (!clients.TryGetValue(number, out var client))
                    clients[number] = client = new Client(number);

                if (client.Do(line) is { } fault)
                {
                    Console.Error.WriteLine($"{name}({i + 1}): {lines[i].Trim()}: {fault}");
                    return 1;
                }
            }

            return 0;
        }
        finally
        {
            foreach (var client in clients.Values)
                client.Dispose();
        }
    }

    /// <summary>The client's number and the line without comment.</summary>
    static (int, string) Split(string line)
    {
        var comment = line.IndexOf(" #", StringComparison.Ordinal);
        line = (line.StartsWith('#') ? "" : comment < 0 ? line : line[..comment]).Trim();
        return line.Length > 2 && char.IsAsciiDigit(line[0]) && line[1] == ':' ? (line[0] - '0', line[2..].Trim()) : (1, line);
    }

    sealed class Client : IDisposable
    {
        readonly Process process;
        readonly string data;

        public Client(int number)
        {
            data = Path.Combine(Path.GetTempPath(), $"ironveil-drive-{Environment.ProcessId}-{number}");
            var start = new ProcessStartInfo(Environment.ProcessPath!, ["player"])
            {
                RedirectStandardInput = true,
                RedirectStandardOutput = true,
            };
            if (Environment.GetEnvironmentVariable("KX_Data") is { } given)
                start.Environment["KX_Data"] = number == 1 ? given : given + number;
            else
                start.Environment["KX_Data"] = MakePlayer();

            process = Process.Start(start)!;
        }

        /// <summary>A data folder of somebody who has accepted the terms of service already: not every script is about them.</summary>
        string MakePlayer()
        {
            Directory.CreateDirectory(data);
            File.WriteAllText(Path.Combine(data, "preferences.json"), """{ "ServiceCheck": "TRUE" }""");
            return data;
        }

        /// <summary>Null when the line worked, else what went wrong.</summary>
        public string? Do(string line)
        {
            try
            {
                process.StandardInput.WriteLine(line);
            }
            catch (IOException)
            {
                return "the game has ended";
            }

            while (process.StandardOutput.ReadLine() is { } answer)
            {
                if (!answer.StartsWith(Player.Answer, StringComparison.Ordinal))
                {
                    Console.WriteLine(answer);
                    continue;
                }

                var fault = answer[Player.Answer.Length..];
                return fault.Length == 0 ? null : fault;
            }

            return line == "quit" ? null : "the game has ended";
        }

        public void Dispose()
        {
            process.StandardInput.Close();
            if (!process.WaitForExit(5000))
                process.Kill(true);

            if (Directory.Exists(data))
                Directory.Delete(data, true);
        }
    }
}
