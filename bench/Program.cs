switch (args.FirstOrDefault())
{
    case "engine":
        EngineBench.Run();
        break;
    case "server":
        await ServerBench.Run(args.Length > 1 ? int.Parse(args[1]) : 5);
        break;
    case "battle":
        BattleBench.Run();
        break;
    case "balance":
        BattleBench.Balance(int.Parse(args.ElementAtOrDefault(1) ?? "1000000"), int.Parse(args.ElementAtOrDefault(2) ?? "10"),
            float.Parse(args.ElementAtOrDefault(3) ?? "1", System.Globalization.CultureInfo.InvariantCulture));
        break;
    default:
        Console.WriteLine("Usage: bench engine | battle | balance [stage] [runs] [strength]|server [seconds of the long run]");
        break;
}
