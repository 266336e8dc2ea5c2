switch (args.FirstOrDefault())
{
    case "engine":
        EngineBench.Run();
        break;
    case "server":
        await ServerBench.Run();
        break;
    default:
        Console.WriteLine("Usage: bench engine|server");
        break;
}
