namespace AshBastion.Game;

/// <summary>One kind of reusable object: its tag, its template and how many to begin with.</summary>
public sealed record ObjectPoolItem(string tag, string objectToPool, int amountToPool, bool shouldExpand);

/// <summary>
/// The battle's short-lived objects by tag. A caller takes one, places and activates it; deactivating gives it back.
/// </summary>
[RunOrder(Created = -100)]
public sealed partial class ObjectPooler : Component
{
    public static ObjectPooler? SharedInstance;

    static ObjectPooler() => World.SceneEnded += () => SharedInstance = null;

    public List<ObjectPoolItem> itemsToPool = [];
    public readonly Dictionary<string, ObjectPoolItem> itemDictionary = [];
    public readonly Dictionary<string, List<SceneObject>> pooledObjectsDictionary = [];
    readonly Dictionary<string, int> positions = [];

    /// <summary>A free object of the tag, still inactive; none where the pool may not grow or the tag is unknown.</summary>
    public SceneObject? GetPooledObject(string tag)
    {
        if (!pooledObjectsDictionary.TryGetValue(tag, out var list))
        {
            Log.Once("warning", $"There is no pool \"{tag}\".");
            return null;
        }
        int n = list.Count, last = positions[tag];
        for (int i = 1; i < n; i++)
        {
            int at = (last + i) % n;
            if (!list[at].ActiveInHierarchy)
            {
                positions[tag] = at;
                return list[at];
            }
        }
        return itemDictionary[tag].shouldExpand ? Grow(tag, list) : null;
    }

    /// <summary>Defines a pool. A tag that has one keeps it.</summary>
    public void AddObject(string tag, string template, int amount, bool expand)
    {
        var item = new ObjectPoolItem(tag, template, amount < 3 ? 2 : amount, expand);
        itemsToPool.Add(item);
        if (!pooledObjectsDictionary.ContainsKey(tag))
        {
            Build(item);
        }
    }

    public List<SceneObject>? GetAllPooledObjects(string tag) => pooledObjectsDictionary.GetValueOrDefault(tag);

    public void DeActiveAllPoolObject(string tag)
    {
        if (GetAllPooledObjects(tag) is { } list)
        {
            for (int i = 0; i < list.Count; i++)
            {
                if (list[i].ActiveInHierarchy)
                {
                    list[i].SetActive(false);
                }
            }
        }
    }

    void Build(ObjectPoolItem item)
    {
        var list = new List<SceneObject>(item.amountToPool);
        itemDictionary[item.tag] = item;
        pooledObjectsDictionary[item.tag] = list;
        positions[item.tag] = 0;
        for (int i = 0; i < item.amountToPool; i++)
        {
            if (Grow(item.tag, list) is null)
            {
                break;
            }
        }
    }

    SceneObject? Grow(string tag, List<SceneObject> list)
    {
        var copy = Templates.Make(itemDictionary[tag].objectToPool, Object);
        if (copy is not null)
        {
            copy.Pooled = true;
            list.Add(copy);
        }
        return copy;
    }
}
