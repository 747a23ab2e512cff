using System.Globalization;
using System.Text;
using System.Text.Json;
using Krelo.Engine;

namespace Krelo.Services;

/// <summary>Remote switches, as texts by key. They change the behaviour of released versions.</summary>
public abstract class RemoteConfig : SingletonMonoDontDestroy<RemoteConfig>
{
    public bool isFetched, isThrottled;

    /// <summary>Whether the switches are loaded, or can't be loaded for now.</summary>
    public bool IsHasData => isFetched || isThrottled;

    protected override void OnCreate() => className = nameof(RemoteConfig);

    public void Init() => InitializeFirebase();

    public abstract void InitializeFirebase();
    public abstract void FetchData();
    public abstract string GetStringValue(string key);
    public abstract double GetDoubleValue(string key);
    public abstract long GetLongValue(string key);
    public abstract bool GetBooleanValue(string key);
    public abstract IEnumerable<byte> GetByteArrayValue(string key);
}

/// <summary>Reads the switches that are part of the game. A file of the same name in the player's data folder overrides single ones.</summary>
public sealed class RemoteConfigServices : RemoteConfig
{
    const string FileName = "switches.json";

    readonly Dictionary<string, string> values = [];

    public override void InitializeFirebase() => FetchData();

    public override void FetchData()
    {
        if (isFetched) return;
        Read(Stage.Options.Content);
        if (Stage.Options.Data is { } own) Read(own);
        isFetched = true;
    }

    void Read(string folder)
    {
        var file = Path.Combine(folder, FileName);
        if (!File.Exists(file)) return;
        try
        {
            using var text = JsonDocument.Parse(File.ReadAllText(file), new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true });
            foreach (var entry in text.RootElement.EnumerateObject()) values[entry.Name] = entry.Value.ToString();
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException or IOException or UnauthorizedAccessException)
        {
            Log.Error($"{file} can't be read: {error.Message}");
        }
    }

    public override string GetStringValue(string key) => values.GetValueOrDefault(key, "");
    public override double GetDoubleValue(string key) => double.TryParse(GetStringValue(key), CultureInfo.InvariantCulture, out double value) ? value : 0;
    public override long GetLongValue(string key) => long.TryParse(GetStringValue(key), CultureInfo.InvariantCulture, out long value) ? value : 0;
    /// <summary>A missing or invalid value counts as true.</summary>
    public override bool GetBooleanValue(string key) => !bool.TryParse(GetStringValue(key), out bool value) || value;
    public override IEnumerable<byte> GetByteArrayValue(string key) => Encoding.UTF8.GetBytes(GetStringValue(key));
}
