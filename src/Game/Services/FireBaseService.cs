/*
 * Receives events and player properties from the base class's interface and appends each as a line
 * of JSON to a RollingFile. LogEvent and SetUserProperty supply only their own part; Write adds
 * the time and name around it. Without a data folder there is no file, and calls to Write do
 * nothing.
 */
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using Krelo.Engine;

namespace Krelo.Services;

/// <summary>Writes analytics events to a local file, one JSON object a line. Nothing is sent, and the player can switch it off.</summary>
public sealed class FireBaseService : FireBaseManager
{
    public const string KeyIsOff = "IsAnalyticsOff";
    const string FileName = "events.log";

    /// <summary>
    /// Keeps accented and other non-ASCII letters readable. Line breaks are still escaped, so an
    /// entry stays on one line.
    /// </summary>
    static readonly JsonWriterOptions plain = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    RollingFile? file;

    /// <summary>
    /// Read anew for each entry, so switching it takes effect at once.
    /// </summary>
    bool IsOff => Stage.Service<Settings>().GetInt(KeyIsOff) == 1;

    protected override void OnCreate()
    {
        base.OnCreate();
        if (Stage.Options.Data is { } folder) file = new(Path.Combine(folder, FileName));
        Stage.Quitting += Finish;
    }

    protected override void OnDestroy()
    {
        Stage.Quitting -= Finish;
        Finish();
    }

    void Finish() => file?.Finish();

    public override void SetAnalyticsCollectionEnabled(bool enabled) => Stage.Service<Settings>().SetInt(KeyIsOff, enabled ? 0 : 1);

    public override void LogEvent(string name, FireBaseParameter[] parameters) => Write("event", name, line =>
    {
        // Leaves out "with" if there are no parameters.
        if (parameters.Length == 0) return;
        line.WriteStartObject("with");
        foreach (var parameter in parameters)
        {
            line.WritePropertyName(parameter.parameterName);
            JsonSerializer.Serialize(line, parameter.Value);
        }
        line.WriteEndObject();
    });

    public override void SetUserProperty(string name, string property) => Write("player", name, line => line.WriteString("is", property));

    // SetUserId isn't overridden, so that no account ids are recorded.

    void Write(string kind, string name, Action<Utf8JsonWriter> rest)
    {
        if (file == null || IsOff) return;
        using var bytes = new MemoryStream();
        // The inner block must end before the bytes are read, because disposing the writer flushes
        // it into the stream.
        using (var line = new Utf8JsonWriter(bytes, plain))
        {
            line.WriteStartObject();
            line.WriteString("at", Time.LocalNow.ToString("s", System.Globalization.CultureInfo.InvariantCulture));
            line.WriteString(kind, name);
            rest(line);
            line.WriteEndObject();
        }
        // GetBuffer also returns unused space at the end, so the length limits what is decoded.
        file.Write(Encoding.UTF8.GetString(bytes.GetBuffer(), 0, (int)bytes.Length));
    }
}
