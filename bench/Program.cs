switch (args.FirstOrDefault())
{
    case "engine":
        EngineBench.Run();
        break;
    case "server":
        await ServerBench.Run(args.Length > 1 ? int.Parse(args[1]) : 5);
        break;
    default:
        Console.WriteLine("Usage: bench engine|server [seconds of the long run]");
        break;
}
