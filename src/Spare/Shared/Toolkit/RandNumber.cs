namespace AshBastion.Game.Toolkit;

/// <summary>One source of chance for everybody who needs no run that can be repeated.</summary>
public static class RandNumber
{
    static Random source = Make();

    public static void ResetRandom() => source = Make();

    public static int Random(int inclusiveMin, int exclusiveMax) => source.Next(inclusiveMin, exclusiveMax);

    public static float Random(float inclusiveMin, float inclusiveMax) => (float)(inclusiveMin + (inclusiveMax - inclusiveMin) * source.NextDouble());

    public static float Random01() => Random(0f, 1f);

    static Random Make() => new(unchecked((int)DateTime.Now.Ticks));
}
