using System.Diagnostics;
using System.Text;
using AshBastion.Contract;
using AshBastion.Engine;
using AshBastion.Server;

/// <summary>
/// How long the game needs from the start of its process to a lobby that is whole and can be used: the first start on a machine, then later ones. It
/// runs with its real window code, drawing off the screen.
/// </summary>
static class StartBench
{
    const int LaterStarts = 5;

    /// <param name="program">A published game to start instead of the one that was just built.</param>
    public static async Task Run(string? program)
    {
        program ??= Build();
        string folder = Directory.CreateTempSubdirectory("ash-start-").FullName;
        try
        {
            await MakePlayer(folder);
            Console.WriteLine("first start   " + Start(program, folder));
            for (int i = 0; i < LaterStarts; i++)
            {
                Console.WriteLine("later start   " + Start(program, folder));
            }
        }
        finally
        {
            Directory.Delete(folder, true);
        }
    }

    /// <summary>The game as "dotnet run" starts it.</summary>
    static string Build()
    {
        string? root = AppContext.BaseDirectory;
        while (root is not null && !File.Exists(Path.Combine(root, "src", "Desktop", "Desktop.csproj")))
        {
            root = Path.GetDirectoryName(root);
        }
        string folder = Path.Combine(root ?? throw new DirectoryNotFoundException("The game's project is not there."), "src", "Desktop");
        using var build = Process.Start("dotnet", ["build", folder, "-c", "Release", "-t:Build;RunAhead", "-v", "q", "--nologo"])!;
        build.WaitForExit();
        return Path.Combine(folder, "bin", "Release", "net10.0", "AshBastion.dll");
    }

    /// <summary>A new player would go into his first battle instead of the lobby.</summary>
    public static async Task MakePlayer(string folder)
    {
        DataFolder.Path = folder;
        await using var server = await GameServer.StartAsync(new ServerOptions { DataFolder = DataFolder.File("server") });
        using var http = new HttpClient { BaseAddress = server.Address };
        async Task<LoginData> Post(string path, string body)
        {
            var reply = await http.PostAsync(path, new StringContent(body, Encoding.UTF8, "application/json"));
            return Json.Read<LoginDataResponse>(await reply.EnsureSuccessStatusCode().Content.ReadAsStringAsync())!.data;
        }
        var player = await Post(Api.LoginTessel, $$"""{"device_id":"{{Device.UniqueIdentifier}}","version":"1.0.0"}""");
        http.DefaultRequestHeaders.Add("x-access-token", player.token);
        player.tutorialStep = TutorialStep.LootBioFuel;
        await Post(Api.TutorialStep, Json.Write(player));
    }

    static string Start(string program, string folder)
    {
        var info = new ProcessStartInfo("dotnet", [program]) { RedirectStandardError = true };
        info.Environment["SDL_VIDEODRIVER"] = "offscreen";
        info.Environment["ALSOFT_DRIVERS"] = "null";
        info.Environment["ASHBASTION_HOME"] = folder;
        using var game = Process.Start(info)!;
        string? line;
        do
        {
            line = game.StandardError.ReadLine();
        }
        while (line is not null && !line.Contains("start: "));
        double work = game.TotalProcessorTime.TotalMilliseconds;
        game.Kill();
        game.WaitForExit();
        return line is null ? "did not reach the lobby" : FormattableString.Invariant($"{line[(line.IndexOf("start: ") + 7)..]}; all cores together {work:0} ms");
    }
}
