namespace Krelo.Engine;

enum SettingKind : byte { Whole, Float, Text }

/// <summary>One value of the settings. A text may still be the record that it will be written from.</summary>
readonly record struct Setting(SettingKind Kind, long Number, object? Content)
{
    float Float => BitConverter.Int32BitsToSingle((int)Number);

    public long? AsLong => Kind switch { SettingKind.Whole => Number, SettingKind.Float => (long)Float, _ => null };
    public float? AsFloat => Kind switch { SettingKind.Whole => Number, SettingKind.Float => Float, _ => null };
    public string? Text => Content is null or string ? (string?)Content : Record.Write(Content);
}
