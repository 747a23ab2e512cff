namespace Krelo.Engine;

enum SettingKind : byte { Integer, Float, Text }

/// <summary>One value of the settings. The content of a text may still be an object, which is written as JSON when the text is needed.</summary>
readonly record struct Setting(SettingKind Kind, long Number, object? Content)
{
    float Float => BitConverter.Int32BitsToSingle((int)Number);

    public long? AsLong => Kind switch { SettingKind.Integer => Number, SettingKind.Float => (long)Float, _ => null };
    public float? AsFloat => Kind switch { SettingKind.Integer => Number, SettingKind.Float => Float, _ => null };
    public string? Text => Content is null or string ? (string?)Content : Record.Write(Content);
}
