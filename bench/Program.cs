// Picks the bench named by the first argument, the engine bench if there is none, and hands on the
// rest. The kills and purchases benches decide the exit code themselves; the other branches end
// with 0, even the one that prints the usage.
switch (args.FirstOrDefault())
{
    case null or "engine":
        EngineBench.Run();
        break;
    case "server":
        await ServerBench.Run(args.Length > 1 ? int.Parse(args[1]) : 5);
        break;
    case "battle":
        BattleBench.Run(garbage: args.Contains("garbage"));
        break;
    case "drawn":
        // A missing number falls back to its usual value: "drawn 50" means 50 enemies on 540 x 960
        // pixels.
        int Number(int at, int usual) => args.Length > at ? int.Parse(args[at]) : usual;
        BattleBench.RunDrawn(Number(1, 200), (Number(2, DrawBench.Usual.Width), Number(3, DrawBench.Usual.Height)));
        break;
    case "balance":
        BalanceBench.Play(args[1..]);
        break;
    case "start":
        await StartBench.Run(args.ElementAtOrDefault(1));
        break;
    case "kills":
        return KillBench.Run(args[1..]);
    case "purchases":
        return await PurchaseBench.Run(args.Length > 1 ? int.Parse(args[1]) : 200);
    // Not in the usage text: PurchaseBench starts this program with it as the child that it kills.
    case "purchase-life":
        await PurchaseBench.Live(args[1]);
        break;
    default:
        Console.WriteLine("Usage: bench engine | start [AshBastion.dll] | battle [garbage] | drawn [enemies] [width height] | balance [stage | all] [seeds] [strength] [gun=1110004 | gun=all | gun=evolved] [lives | boss | daily | mine | trial1 | trial2 | trial3] [without=all] [worn=Gloves] [fps=25] | server [seconds of the long run] | kills [number] [damage] | purchases [kills]");
        break;
}
return 0;
