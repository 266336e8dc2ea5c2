/*
 * Checks that a purchase survives the death of the program at any point. Run spreads the kills
 * over several players; Player starts this program again and again on one folder, and Live is what
 * runs in that child. The child prints STATE with the purse and the gems once it is in the lobby,
 * then TAP when it has pressed the button. Player checks the first against the state of the first
 * start and kills the child a random time after the second.
 */
using System.Diagnostics;
using System.Globalization;
using AshBastion.Engine;
using AshBastion.Game;
using AshBastion.Server;

/// <summary>
/// Kills the whole program, its server too, at any moment between the tap on "Buy" and the grant, and starts it again. Each
/// purse that was paid from must have brought its gems, once.
/// </summary>
static class PurchaseBench
{
    const int Tin = 2360001, Gems = 80, FirstBonus = 80;
    const double TinPrice = 0.99;
    const int PerPlayer = 50;               // what his purse pays for
    const int LongestLife = 2200;           // ms after the tap; the grant takes about 1500

    public static async Task<int> Run(int kills)
    {
        // Rounded up, with the rest for the last player: 120 kills make three players with 50, 50
        // and 20.
        var players = Enumerable.Range(0, (kills + PerPlayer - 1) / PerPlayer).Select(i => Task.Run(() => Player(i, Math.Min(PerPlayer, kills - i * PerPlayer)))).ToList();
        var results = await Task.WhenAll(players);
        Console.WriteLine($"{results.Sum(r => r.Kills)} kills, {results.Sum(r => r.Paid)} of them after the payment, {results.Sum(r => r.Wrong)} starts with lost or doubled gems");
        return results.Sum(r => r.Wrong) == 0 ? 0 : 1;
    }

    static async Task<(int Kills, int Paid, int Wrong)> Player(int number, int kills)
    {
        string folder = Directory.CreateTempSubdirectory("ash-purchases-").FullName;
        var dice = new Random(number);
        int done = 0, paid = 0, wrong = 0;
        (double Balance, int Gems)? first = null;
        // One start more than there are kills: the last one only reports its state, which shows
        // the outcome of the last kill.
        for (int i = 0; i <= kills; i++)
        {
            using var game = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, ["purchase-life", folder]) { RedirectStandardOutput = true, RedirectStandardError = true })!;
            // The error output is read and dropped, since a child blocks once a redirected pipe
            // that nobody empties is full.
            game.ErrorDataReceived += (_, _) => { };
            game.BeginErrorReadLine();
            while (await game.StandardOutput.ReadLineAsync() is { } line)
            {
                string[] words = line.Split(' ');
                if (words[0] == "STATE")
                {
                    var now = (Balance: double.Parse(words[1], CultureInfo.InvariantCulture), Gems: int.Parse(words[2], CultureInfo.InvariantCulture));
                    first ??= now;
                    // The purse tells how often was paid: from 50.00 down to 47.03 is 2.97, three
                    // tins. Rounding absorbs the error of the floating-point numbers.
                    int bought = (int)Math.Round((first.Value.Balance - now.Balance) / TinPrice);
                    // The bonus comes once, however many were bought: three tins are 3 * 80 + 80 =
                    // 320 gems above the first state.
                    int due = first.Value.Gems + bought * Gems + (bought > 0 ? FirstBonus : 0);
                    if (now.Gems != due)
                    {
                        wrong++;
                        Console.WriteLine($"player {number}, start {i}: {bought} paid, {now.Gems} gems in place of {due}");
                    }
                    // Counted from the first start, so it is replaced, not added to. The count of
                    // wrong starts differs: a lasting error counts again at each start.
                    paid = bought;
                    if (i == kills)
                    {
                        break;
                    }
                }
                else if (words[0] == "TAP")
                {
                    await Task.Delay(dice.Next(LongestLife));
                    done++;
                    break;
                }
            }
            game.Kill();
            await game.WaitForExitAsync();
        }
        Directory.Delete(folder, true);
        return (done, paid, wrong);
    }

    /// <summary>One life of the program: into the lobby, tell what the player has, and buy.</summary>
    public static async Task Live(string folder)
    {
        // Only the first life makes a player; later ones find the server's folder and go on with
        // it.
        if (!Directory.Exists(Path.Combine(folder, "server")))
        {
            await StartBench.MakePlayer(folder);
        }
        DataFolder.Path = folder;
        var server = await GameServer.StartAsync(new ServerOptions { DataFolder = DataFolder.File("server") });
        GameSettings.Use(server.Address, server.Keys);
        GameStart.Register();
        Scenes.Load(SceneNames.Boot);
        Until(() => Scenes.Active == SceneNames.Lobby && TitleScreenController.instance?.loadingScenePanel?.Object.ActiveInHierarchy == false);
        // What was cut off comes now.
        for (double end = Time.Real + 1.5; Time.Real < end;)
        {
            // These frames must come before the state is read, or a grant still on its way would
            // be taken for a lost one.
            Frame();
        }
        double? balance = null;
        IAPManager.instance!.GetPurse(purse => balance = purse!.balance);
        Until(() => balance is not null);
        // Player splits this line at the spaces and parses both numbers with the invariant
        // culture, so the order and the culture are part of the agreement.
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"STATE {balance} {GameDataManager.LoginData.gem}"));
        Transaction.ForMoney(null, Tin, () => Protocol_Set.Protocol_ShopBuy_Request<AshBastion.Contract.BuyPackDataResponse>(AshBastion.Contract.PackageType.GemPack, Tin, null, _ => { }, null));
        Button? buy = null;
        Until(() => (buy = Find.All<StoreWindow>().FirstOrDefault()?.buyBtn)?.IsInteractable == true);
        buy!.Press();
        // Printed after the press, so the random delay in the parent starts at the tap.
        Console.WriteLine("TAP");
        // Never true: it keeps the frames running, and with them the purchase, until the parent
        // kills the process.
        Until(() => false);
    }

    static void Until(Func<bool> condition)
    {
        while (!condition())
        {
            Frame();
        }
    }

    static void Frame()
    {
        World.Frame(1 / 60f);
        // Holds the game near real time, because the moment of the kill is drawn in real
        // milliseconds.
        Thread.Sleep(16);
    }
}
