using AshBastion.ArtBuilder;

if (args is ["--png", ..])
{
    return Png.Draw(args.AsSpan(1));
}
if (args.Length != 2)
{
    Console.Error.WriteLine("usage: ArtBuilder ART_FOLDER OUTPUT_FOLDER");
    return 2;
}
return ArtFile.Build(args[0], args[1]) ? 0 : 1;
