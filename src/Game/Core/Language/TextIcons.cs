using Krelo.Engine;

namespace Krelo.Core;

/// <summary>The small pictures that texts name as ":gold:".</summary>
public static class TextIcons
{
    static readonly (string Word, string Drawing)[] currencies =
    [
        ("gold", "gold"), ("soul", "soul"), ("skip", "skip"), ("stamina", "stamina"), ("pumpkin", "pumpkin"), ("exp", "exp"),
        ("ladderpoint", "ladder-point"), ("coinnormal", "lucky-coin"), ("coinvip", "fortune-coin"),
    ];

    /// <summary>The large drawing of a currency's word; null for any other word.</summary>
    public static string? Find(string word) => Array.Find(currencies, c => c.Word == word).Drawing is { } drawing ? $"items/currency/{drawing}_middle" : null;

    public static void Register(Stage stage)
    {
        var texts = stage.Service<Typesetter>();
        var art = stage.Service<Art>();
        foreach (var (word, drawing) in currencies) texts.AddIcon(word, art.Get($"items/currency/{drawing}_small"));
        texts.AddIcon("video", art.Paint("core/video", new(46, 36), canvas =>
            new Cutout("video", 3).Fill(Pigment.Plum, Brush.Sheet(3, 3, 40, 30, 6), 4).Flat(Pigment.White, "18,10! 18,26! 33,18!").Draw(canvas)));
    }
}
