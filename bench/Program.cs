switch (args.FirstOrDefault())
{
    case "engine":
        EngineBench.Run();
        break;
    default:
        Console.WriteLine("Usage: bench engine");
        break;
}
