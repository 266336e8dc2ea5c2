/*
 * Picks the job by the arguments and returns its exit code: 0 for success, 1 for failure, 2 for
 * wrong usage.
 */
using AshBastion.ArtBuilder;

if (args is ["--png", ..])
{
    return Png.Draw(args.AsSpan(1));
}
if (args is ["icon", var drawing, var folder])
{
    IconFile.Write(drawing, folder);
    return 0;
}
if (args.Length != 2)
{
    Console.Error.WriteLine("usage: ArtBuilder ART_FOLDER OUTPUT_FOLDER | icon DRAWING.svg OUTPUT_FOLDER | --png [-s SCALE] [-bg COLOUR] IN.svg OUT.png ...");
    return 2;
}
return ArtFile.Build(args[0], args[1]) ? 0 : 1;
