namespace Krelo.Engine;

enum SettingKind : byte { Whole, Float, Text }

/// <summary>One value of the settings.</summary>
readonly record struct Setting(SettingKind Kind, long Number, string? Text)
{
    float Float => BitConverter.Int32BitsToSingle((int)Number);

    public long? AsLong => Kind switch { SettingKind.Whole => Number, SettingKind.Float => (long)Float, _ => null };
    public float? AsFloat => Kind switch { SettingKind.Whole => Number, SettingKind.Float => Float, _ => null };
}
