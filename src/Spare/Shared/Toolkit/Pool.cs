using System.Globalization;

namespace AshBastion.Game.Toolkit;

/// <summary>Keeps the objects of one template for the next time. None is made before it is needed.</summary>
public sealed class Pool
{
    readonly SceneObject templateContainer;
    readonly Stack<SceneObject> inactive;
    readonly string name;
    Template? template;
    int nextId;

    public Pool(Template template, int initQuantify)
    {
        this.template = template;
        name = template.Path[(template.Path.LastIndexOf('/') + 1)..];
        templateContainer = new SceneObject(name + "_pool");
        inactive = new Stack<SceneObject>(initQuantify);
    }

    /// <summary>None once the pool has been given up.</summary>
    public SceneObject? Spawn(Vector3 position, float rotation)
    {
        SceneObject? obj = null;
        while (obj is null && inactive.TryPop(out var waiting))
        {
            // One that came back twice stands here twice, and may be in use again.
            obj = waiting.Alive() && !waiting.ActiveSelf ? waiting : null;
        }
        if (obj is null)
        {
            if (template is null || !CheckPoolExist())
            {
                return null;
            }
            obj = template.Make(templateContainer);
            obj.Name = string.Create(CultureInfo.InvariantCulture, $"{name}_{nextId++:00}");
            obj.Add(new PoolIdentify { pool = this });
        }
        obj.Position = position;
        obj.Rotation = rotation;
        obj.SetActive(true);
        return obj;
    }

    public void Despawn(SceneObject obj)
    {
        obj.SetActive(false);
        inactive.Push(obj);
    }

    public void ReturnPool()
    {
        foreach (var child in templateContainer.Children.Where(c => c.ActiveSelf).ToList())
        {
            Despawn(child);
        }
    }

    public void DestroyAll()
    {
        template = null;
        inactive.Clear();
        templateContainer.Destroy();
    }

    public bool CheckPoolExist() => templateContainer.Alive();

    public SceneObject GetTemplateContainer() => templateContainer;
}

/// <summary>Knows where an object has to go back to.</summary>
public sealed class PoolIdentify : Component
{
    public Pool pool = null!;
}
