using Krelo.Engine;

namespace Krelo.Core;

/// <summary>The inline icons of texts, which are written as ":gold:".</summary>
public static class TextIcons
{
    /// <summary>The large drawing of the currency with this icon; null if no currency has it.</summary>
    public static string? Find(string word) =>
        Currency.All.FirstOrDefault(coin => coin.Icon == word) is { } coin ? $"items/currency/{coin.Drawing}_middle" : null;

    public static void Register(Stage stage)
    {
        var texts = stage.Service<Typesetter>();
        var art = stage.Service<Art>();
        foreach (var coin in Currency.All) texts.AddIcon(coin.Icon, art.Get($"items/currency/{coin.Drawing}_small"));
        texts.AddIcon("video", art.Paint("core/video", new(46, 36), canvas =>
            new Cutout("video", weight: 3).Fill(Pigment.Plum, Brush.Sheet(3, 3, 40, 30, radius: 6), shade: 4).FillOnly(Pigment.White, "18,10! 18,26! 33,18!")
                .Draw(canvas)));
    }
}
