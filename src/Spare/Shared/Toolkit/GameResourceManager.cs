/*
 * Hands out assets and web pictures and remembers them by kind and path. Get looks in memory, then
 * in the player's folder, and then has GameChecker download the file and looks there again. Fetch
 * brings a picture into memory without a file, and GetCompetitorIcons strings such fetches
 * together, so that a later Get finds them ready. Callbacks may run before the call returns or
 * much later.
 */
namespace AshBastion.Game.Toolkit;

/// <summary>Pictures from the web, kept in memory and in the player's folder, and a cache for what came with the game.</summary>
public sealed class GameResourceManager : Component
{
    const string RESOURCE_PATH = "_Resource", HERO_ICON_PATH = "_Hero", AVATAR_PATH = "_Avatar";

    public static GameResourceManager? Instance { get; private set; }

    static GameResourceManager() => World.WasReset += () => Instance = null;

    /// <summary>
    /// The prefix keeps a sprite and a text of the same path apart. GetResourceKey throws for a
    /// type that is not listed, so a new kind of asset needs an entry here.
    /// </summary>
    static readonly Dictionary<Type, string> assetTypeToString = new()
    {
        [typeof(Sprite)] = "image_",
        [typeof(AudioClip)] = "audio_",
        [typeof(string)] = "text_",
        [typeof(Template)] = "object_",
    };

    readonly Dictionary<string, object> cache = [];

    /// <summary>The address before the path of a hero's picture.</summary>
    public string heroIconStorage = "";

    public override void OnCreated()
    {
        Instance = this;
        Object.KeepAcrossScenes();
    }

    public T? GetResourceByPath<T>(string path) where T : class
    {
        string key = GetResourceKey<T>(path);
        // A miss is not remembered, so the next call asks the loader again.
        var asset = GetCacheResourceByKey<T>(key) ?? ResourceLoader.Load<T>(path);
        if (asset is null)
        {
            LogUtils.LogWarning("GetResourceByPath", path + " not founded");
            return null;
        }
        cache[key] = asset;
        return asset;
    }

    /// <summary>
    /// Takes the full key with its prefix, not the bare path; an entry of another type gives null.
    /// </summary>
    public T? GetCacheResourceByKey<T>(string key) where T : class => cache.GetValueOrDefault(key) as T;

    /// <summary>
    /// Drops the cache's reference only; whoever holds the asset keeps it.
    /// </summary>
    public void ReleaseResource<T>(string path) where T : class => cache.Remove(GetResourceKey<T>(path));

    public void ReleaseAllResource() => cache.Clear();

    /// <param name="resourcePath">The whole address.</param>
    public void GetImagebyPath(string resourcePath, Action<Sprite> onLoadCompleted) => Get(resourcePath, resourcePath, HERO_ICON_PATH, true, onLoadCompleted);

    /// <summary>
    /// The key in memory comes from the short path, the file name from the whole address.
    /// GetSingleHeroIcon uses the same key, so a picture it fetched is found here.
    /// </summary>
    public void GetHeroIconByPath(string resourcePath, Action<Sprite> onLoadCompleted) => Get(resourcePath, HeroAddress(resourcePath), HERO_ICON_PATH, true, onLoadCompleted);

    /// <summary>Adds none to those in memory: there are as many avatars as players.</summary>
    public void GetAvatarByPath(string resourcePath, Action<Sprite> onLoadCompleted) => Get(resourcePath, resourcePath, AVATAR_PATH, false, onLoadCompleted);

    /// <summary>The avatar and then each icon; the first that fails ends it.</summary>
    public void GetCompetitorIcons(string avatarPath, List<string> iconPaths, Action successCallback, Action failedCallback)
    {
        if (avatarPath != "")
        {
            GetCompetitorAvatarIcon(avatarPath, Next, failedCallback);
        }
        else
        {
            Next();
        }

        void Next()
        {
            // The list is the caller's own and is emptied along the way. After a failure it holds
            // the icons not yet tried, without the one that failed.
            if (iconPaths.Count == 0)
            {
                successCallback();
                return;
            }
            string path = iconPaths[0];
            iconPaths.RemoveAt(0);
            GetSingleHeroIcon(path, Next, failedCallback);
        }
    }

    public void GetSingleHeroIcon(string iconPath, Action successCallback, Action failedCallback) => Fetch(iconPath, HeroAddress(iconPath), successCallback, failedCallback);

    public void GetCompetitorAvatarIcon(string avatarPath, Action successCallback, Action failedCallback) => Fetch(avatarPath, avatarPath, successCallback, failedCallback);

    public static Sprite? LoadSprite(string path) => File.Exists(path) ? Sprite.Decode(path, File.ReadAllBytes(path)) : null;

    /// <summary>
    /// "a" and "a/" as storage both give "a/path", with a single slash between.
    /// </summary>
    string HeroAddress(string path) => $"{heroIconStorage.TrimEnd('/')}/{path}";

    static string GetResourceKey<T>(string path) => assetTypeToString[typeof(T)] + path;

    void Get(string path, string url, string folder, bool remember, Action<Sprite> done)
    {
        // Without a path there is nothing to show, and the callback is not called.
        if (path == "")
        {
            return;
        }
        string key = GetResourceKey<Sprite>(path), file = Path.Combine(DataFolder.File(RESOURCE_PATH), folder, WebFile.NameFor(url));
        if (GetCacheResourceByKey<Sprite>(key) is { } known)
        {
            done(known);
        }
        else if (!Show())
        {
            // No hash is passed, so the decoding in Show is the check on what arrived. If the
            // download fails or brings no picture, done is not called.
            GameChecker.Instance.DownloadSingleFile(GameChecker.Instance.Manager.BuildRequest(url, file), downloadedCallback: () => Show());
        }

        bool Show()
        {
            if (LoadSprite(file) is not { } sprite)
            {
                if (File.Exists(file))
                {
                    File.Delete(file); // no picture: the next one who asks gets a new try
                }
                return false;
            }
            if (remember)
            {
                // Two askers can get here with the same key; TryAdd keeps the first sprite and
                // does not throw.
                cache.TryAdd(key, sprite);
            }
            done(sprite);
            return true;
        }
    }

    /// <summary>
    /// Loads without looking in memory first. A null from Decode becomes an exception, so that an
    /// answer that is no picture takes the same way to failed as a broken connection.
    /// </summary>
    void Fetch(string path, string url, Action success, Action failed) => MainThread.Run(() => Sprite.Decode(path, WebFile.FetchAll(url)) ?? throw new IOException("No picture"), sprite =>
    {
        // Stored before success is called, so the callback can already find the sprite by its key.
        cache[GetResourceKey<Sprite>(path)] = sprite;
        success();
    }, e =>
    {
        LogUtils.LogWarning("GetSingleHeroIcon", e.Message);
        failed();
    });
}
