/*
 * Keys that tie each gun together: GunKind.All has a row for each of them, and GunTemplates builds
 * template names and picture paths from the same number, so a changed value must change there too.
 */
namespace AshBastion.Game;

/// <summary>Guns whose behaviour is their own.</summary>
public static class GunId
{
    public const int Revolver = 1110000;
    public const int Scattergun = 1110001;
    public const int Whip = 1110002;
    public const int NeonBlade = 1110003;
    public const int Machete = 1110004;
    public const int Chatterguns = 1110005;
    public const int Gatling = 1110006;
    public const int OathWhip = 1110007;
    public const int TwinNeons = 1110008;
    public const int Crossbow = 1110009;
    public const int HoleCannon = 1110010;
    public const int Redthirst = 1110011;
    public const int Ultrabow = 1110012;
    public const int NightsVeil = 1110013;
}
