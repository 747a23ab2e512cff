using System.Globalization;
using Krelo.Engine;

namespace Krelo.Core;

/// <summary>The type of a stored setting.</summary>
public enum TypeValue { Int, Float, String }

/// <summary>A setting with its value at the time when it was listed.</summary>
public sealed record PlayerPrefData(string key, int id, bool isSave, TypeValue type, string data);

/// <summary>Collects existing settings and their values for inspection.</summary>
public sealed class PlayerPrefManager : SingletonMonoDontDestroy<PlayerPrefManager>
{
    public readonly List<PlayerPrefData> listKeys = [];
    int countKey;

    public void Init()
    {
        listKeys.Clear();
        countKey = 0;
    }

    /// <summary>Adds a setting to the list, unless it doesn't exist or is listed already. Its key is the concatenation of the parts.</summary>
    [PublicApi] public void AddKey(TypeValue type, bool isSave, params object[] parts)
    {
        var key = GetKey(parts);
        if (key == "" || !Stage.Service<Settings>().Has(key) || isContainKey(key)) return;
        listKeys.Add(new(key, countKey++, isSave, type, GetData(type, key)));
    }

    public string GetKey(params object[] parts) => string.Concat(parts);

    public bool isContainKey(string key) => listKeys.Exists(data => data.key == key);

    public string GetData(TypeValue type, string key)
    {
        var settings = Stage.Service<Settings>();
        return type switch
        {
            TypeValue.String => settings.GetText(key),
            TypeValue.Float => settings.GetFloat(key).ToString(CultureInfo.InvariantCulture),
            _ => settings.GetInt(key).ToString(CultureInfo.InvariantCulture),
        };
    }
}
