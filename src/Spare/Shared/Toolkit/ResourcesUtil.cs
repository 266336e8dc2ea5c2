/*
 * Keeps one store for each kind of thing and sends questions, gains and prices to it by
 * TypeResources. InitResources has to run once the player's record exists: it points the stores at
 * the inventory's own lists, so that later changes land in the player's record. From then on
 * AddResource and SubResource change a store, and the store reports through eventChangeValue,
 * which posts an event for some currencies and saves the record for stacks. Without a store,
 * amounts read as 0 and changes are dropped.
 */
namespace AshBastion.Game;

/// <summary>A store of one kind of things. It works in place on the list that it was given.</summary>
public abstract class UserResource
{
    public TypeResources type;

    /// <summary>Hears the id and the amount of every change.</summary>
    public Action<int, long>? eventChangeValue;

    public abstract void AddValue(int idAdd, long valueAdd);

    public abstract void SubValue(int idSub, long valueSub);

    public abstract long GetValue(int id);

    protected void InvokeEventChange(int id, long value) => eventChangeValue?.Invoke(id, value);
}

/// <summary>Currencies: one record an id.</summary>
public sealed class UserResourceItem : UserResource
{
    public List<ItemResources> itemCollections = [];

    public void SetValue(List<ItemResources> valueSet) => itemCollections = valueSet;

    public ItemResources? GetItemById(int id) => itemCollections.Find(item => item.idItem == id);

    public override long GetValue(int id) => GetItemById(id)?.value ?? 0;

    public override void AddValue(int idAdd, long valueAdd)
    {
        if (GetItemById(idAdd) is { } item)
        {
            item.Add(valueAdd);
        }
        else
        {
            itemCollections.Add(new ItemResources { idItem = idAdd, value = valueAdd, type = type });
        }
        InvokeEventChange(idAdd, valueAdd);
    }

    /// <summary>
    /// An id without a record is passed over silently: nothing is created and nobody is told.
    /// </summary>
    public override void SubValue(int idSub, long valueSub)
    {
        if (GetItemById(idSub) is { } item)
        {
            item.Sub(valueSub);
            InvokeEventChange(idSub, -valueSub);
        }
    }

    public void AddOrOverrideValue(int id, long value)
    {
        if (GetItemById(id) is { } item)
        {
            item.value = value;
            // Listeners get the new total here, while AddValue and SubValue report the signed
            // amount asked for: taking 50 from 30 reports -50.
            InvokeEventChange(id, value);
        }
        else
        {
            AddValue(id, value);
        }
    }
}

/// <summary>Counted things: one stack an id.</summary>
public sealed class UserResourceCollectionItem : UserResource
{
    public List<ItemStack> itemCollections = [];
    public int limitStackCount = int.MaxValue;

    public void SetValue(List<ItemStack> valueSet)
    {
        itemCollections = valueSet;
        foreach (var item in valueSet)
        {
            // Makes each stack carry the kind of its store. Amounts are not held against
            // limitStackCount here, only in AddValue.
            item.type = type;
        }
    }

    public ItemStack? GetItemById(int id) => itemCollections.Find(item => item.idItem == id);

    public override long GetValue(int id) => GetItemById(id)?.Value ?? 0;

    public override void AddValue(int idAdd, long valueAdd)
    {
        var item = GetItemById(idAdd);
        if (item is null)
        {
            itemCollections.Add(item = new ItemStack { idItem = idAdd, type = type });
        }
        item.Add(valueAdd);
        // Cut after the addition: with a limit of 99, 95 and 10 give 99, while the event still
        // says 10.
        item.fragment = Math.Min(item.fragment, limitStackCount);
        InvokeEventChange(idAdd, valueAdd);
    }

    public override void SubValue(int idSub, long valueSub)
    {
        if (GetItemById(idSub) is { } item)
        {
            item.Sub(valueSub);
            InvokeEventChange(idSub, -valueSub);
        }
    }
}

/// <summary>Answers what a player made on this device owns, changes it and saves his record.</summary>
public sealed class ResourcesUtil : PersistentSingleton<ResourcesUtil>
{
    const int FirstGold = 150;

    readonly Dictionary<TypeResources, UserResource> resourceDict = [];

    public bool ContainStat(TypeResources type) => resourceDict.ContainsKey(type);

    public UserResource? GetResource(TypeResources type) => resourceDict.GetValueOrDefault(type);

    public T? GetResource<T>(TypeResources type) where T : UserResource => GetResource(type) as T;

    /// <summary>There must be none of this type yet.</summary>
    public T CreateResource<T>(TypeResources type) where T : UserResource, new()
    {
        var store = new T { type = type };
        resourceDict.Add(type, store);
        return store;
    }

    /// <summary>
    /// A store of another class under this type counts as missing here, so CreateResource is tried
    /// and its Dictionary.Add throws.
    /// </summary>
    public T CreateOrGetResource<T>(TypeResources type) where T : UserResource, new() => GetResource<T>(type) ?? CreateResource<T>(type);

    /// <summary>
    /// Before InitResources this is the store's own list, which binding replaces; a caller that
    /// kept it would not see the player's things.
    /// </summary>
    public List<ItemStack> GetResourceArtifact() => CreateOrGetResource<UserResourceCollectionItem>(TypeResources.Artifact).itemCollections;

    public List<ItemStack> GetResourceArtifactFragment() => CreateOrGetResource<UserResourceCollectionItem>(TypeResources.Fragment).itemCollections;

    public long GetResource(TypeResourcesValue value) => GetResource(TypeResources.Resources)?.GetValue((int)value) ?? 0;

    public long GetResourceGold() => GetResource(TypeResourcesValue.Gold);

    public long GetResourceGem() => GetResource(TypeResourcesValue.Gem);

    public long GetResourceStamina() => GetResource(TypeResourcesValue.Stamina);

    public long GetResourceKey() => GetResource(TypeResourcesValue.KeyGacha);

    /// <summary>
    /// None is a price that can always be paid. A missing store or id counts as 0, so it still
    /// covers a value of 0.
    /// </summary>
    public bool CheckResource(TypeResources type, int id, long value) =>
        type == TypeResources.None || (GetResource(type)?.GetValue(id) ?? 0) >= value;

    public bool CheckResource(Item item) => CheckResource(item.type, item.id, item.value);

    public void AddResource(TypeResources type, int id, long value, bool save = true)
    {
        GetResource(type)?.AddValue(id, value);
        Save(save);
    }

    public void AddResource(Item item) => AddResource(item.type, item.id, item.value);

    /// <summary>
    /// Each item goes through the overload above with save left at true, so three items ask for at
    /// least three saves.
    /// </summary>
    public void AddResource(List<Item> items) => items.ForEach(AddResource);

    /// <summary>
    /// Call CheckResource first: nothing is refused here, and a currency that falls short simply
    /// ends at 0.
    /// </summary>
    public void SubResource(TypeResources type, int id, long value, bool save)
    {
        GetResource(type)?.SubValue(id, value);
        Save(save);
    }

    public void SubResource(Item item, bool save) => SubResource(item.type, item.id, item.value, save);

    /// <summary>Binds the stores to the player's lists. A new player gets his first gold.</summary>
    public void InitResources()
    {
        if (GameManager.Instance.OrNone()?.dataCreatePlayer?.Inventory is not { } inventory)
        {
            return;
        }
        var currencies = CreateOrGetResource<UserResourceItem>(TypeResources.Resources);
        // Has to come before the first gold, which would otherwise go into a list that is not the
        // player's.
        currencies.SetValue(inventory.resources);
        if (inventory.resources.Count == 0)
        {
            currencies.AddOrOverrideValue((int)TypeResourcesValue.Gold, FirstGold);
        }
        // Assigned, not added, so that a repeated call leaves one handler. It is set after the
        // first gold, which on a first call therefore posts nothing. Exp and KeyGacha post no
        // event.
        currencies.eventChangeValue = static (id, _) =>
        {
            EventID? changed = (TypeResourcesValue)id switch
            {
                TypeResourcesValue.Gold => EventID.ChangeGold,
                TypeResourcesValue.Gem => EventID.ChangeGem,
                TypeResourcesValue.Stamina => EventID.ChangeStamina,
                _ => null,
            };
            if (changed is { } e && EventDispatcher.Instance is { } bus)
            {
                bus.PostEvent(e, bus);
            }
        };
        Bind(TypeResources.Artifact, inventory.artifacts);
        Bind(TypeResources.Fragment, inventory.fragments);
    }

    void Bind(TypeResources type, List<ItemStack> list)
    {
        var store = CreateOrGetResource<UserResourceCollectionItem>(type);
        store.SetValue(list);
        // Saves on any change of a stack, whatever the save argument was; the currency handler
        // only posts events and leaves saving to that argument.
        store.eventChangeValue = static (_, _) => Save(true);
    }

    static void Save(bool save)
    {
        if (save)
        {
            GameManager.Instance.OrNone()?.SaveDataCreatePlayer();
        }
    }
}
