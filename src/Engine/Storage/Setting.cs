namespace AshBastion.Engine;

/// <summary>One choice of the player's about this device: a number, a text, or yes and no. Its name stands here only.</summary>
/// <param name="Fallback">Until he has chosen.</param>
public sealed record Setting<T>(string Key, T Fallback) where T : notnull
{
    public bool IsChosen => Preferences.HasKey(Key);

    public T Value
    {
        get
        {
            // Asked for in frames of a battle: written so that nothing is boxed.
            if (typeof(T) == typeof(bool))
            {
                return (T)(object)(Preferences.GetInt(Key, (bool)(object)Fallback ? 1 : 0) == 1);
            }
            if (typeof(T) == typeof(int))
            {
                return (T)(object)Preferences.GetInt(Key, (int)(object)Fallback);
            }
            if (typeof(T) == typeof(float))
            {
                return (T)(object)Preferences.GetFloat(Key, (float)(object)Fallback);
            }
            return (T)(object)Preferences.GetString(Key, (string)(object)Fallback);
        }
        set
        {
            switch (value)
            {
                case bool yes: Preferences.SetInt(Key, yes ? 1 : 0); break;
                case int number: Preferences.SetInt(Key, number); break;
                case float fraction: Preferences.SetFloat(Key, fraction); break;
                default: Preferences.SetString(Key, value.ToString()!); break;
            }
        }
    }
}
