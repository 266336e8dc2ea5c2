using System.Globalization;

namespace AshBastion.Game;

/// <summary>Loads straight from the resources, without the cache of <see cref="LoadResourcesController"/>.</summary>
public static class ResourceLoader
{
    public static T? Load<T>(string path) where T : class => Resources.Load<T>(path);
}

public static partial class GameUtilitiesExtras
{
    const int LastTurn = 12, SurvivedAll = 10000;

    static readonly int[] scoreByTurn = [6000, 5000, 4500, 4000, 3500, 3000, 2500, 2000, 1500, 1000, 500, 0];

    extension(GameUtilities)
    {
        /// <summary>The object's scale with one axis changed; the object itself stays as it is.</summary>
        public static Vector3 SetVector3Scale(string type, SceneObject tr, float scale) => type switch
        {
            "x" => tr.LocalScale with { X = scale },
            "y" => tr.LocalScale with { Y = scale },
            "z" => tr.LocalScale with { Z = scale },
            _ => Vector3.One,
        };

        /// <summary>The object itself or one below it, sleeping ones too.</summary>
        public static SceneObject? GetObjectByName(SceneObject? objInput, string strFindName)
        {
            if (objInput is null || objInput.Name == strFindName)
            {
                return objInput;
            }
            foreach (var child in objInput.Children)
            {
                if (GetObjectByName(child, strFindName) is { } found)
                {
                    return found;
                }
            }
            return null;
        }

        public static T? GetComponentByName<T>(SceneObject go, string name) where T : Component =>
            go.GetAllInChildren<T>(true).Find(c => c.Object.Name == name);

        /// <param name="except">Names of objects that get <paramref name="minOrder"/>.</param>
        public static void SetParticleOrder(SceneObject vfx, int order, ICollection<string>? except = null, int minOrder = 0)
        {
            foreach (var particles in vfx.GetAllInChildren<ParticleEmitter>())
            {
                particles.Order = except?.Contains(particles.Object.Name) == true ? minOrder : order;
            }
        }

        /// <summary>Whoever has no name goes by both ends of his address.</summary>
        public static string GetPlayerName(string? name, string address) =>
            !string.IsNullOrEmpty(name) ? name : $"user_{address[..Math.Min(4, address.Length)]}...{address[^Math.Min(4, address.Length)..]}";

        public static int RarityPointRatio(int rare) => rare switch { 1 => 20, 2 => 30, 3 => 45, 4 => 60, _ => 0 };

        public static string TypeWarrior(int number) => number switch
        {
            1 or 4 or 7 => "Attack",
            2 or 6 or 8 => "Tank",
            3 or 5 or 9 => "Support",
            _ => "",
        };

        /// <summary>Reads "server|data" from the texts that came with the game.</summary>
        public static bool GetVersionInfo(out int serverVersion, out int dataVersion)
        {
            string[] parts = (Resources.Load<string>("version_info") ?? "").Split('|');
            bool hasServer = int.TryParse(parts[0], NumberStyles.Integer, CultureInfo.InvariantCulture, out serverVersion);
            return int.TryParse(parts.ElementAtOrDefault(1), NumberStyles.Integer, CultureInfo.InvariantCulture, out dataVersion) && hasServer;
        }

        /// <param name="platform">Stays as it is where none of the three runs.</param>
        public static bool GetApplicationInfo(out int serverVersion, out int dataVersion, ref string platform)
        {
            platform = OperatingSystem.IsBrowser() ? "web" : OperatingSystem.IsAndroid() ? "android" : OperatingSystem.IsIOS() ? "ios" : platform;
            return GameUtilities.GetVersionInfo(out serverVersion, out dataVersion);
        }

        public static int CalculateTournamentScoreByResult(int battleResult) => battleResult switch { 0 => 30000, 1 => 40000, _ => 0 };

        /// <summary>A win counts more the sooner it comes; the other side scores only by holding out to the end.</summary>
        public static int CalculateTournamentScoreByTurn(int battleResult, int roundCount) => battleResult switch
        {
            1 when roundCount is >= 1 and <= LastTurn => scoreByTurn[roundCount - 1],
            0 when roundCount == LastTurn => SurvivedAll,
            _ => 0,
        };
    }
}
