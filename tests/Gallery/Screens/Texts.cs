/*
 * Shows how text is set in many scripts, styles and boxes, next to paper panels and buttons.
 * Scripts sets each text once through Put, which keeps the finished block with its position, and
 * then hands DrawingScreen a callback that only draws what is in the list.
 */
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Gallery;

/// <summary>Text styles and layouts.</summary>
static class Texts
{
    /// <summary>
    /// The last two entries share the character 直, so that its forms under ja and zh can be
    /// compared.
    /// </summary>
    static readonly string[] words =
        ["Fight", "Chiến đấu", "Kämpfen", "¡A luchar!", "Lutar já", "В бой", "Dövüş", "สู้เลย ที่นี่ น้ำ ปั๊ม", "전투 시작", "戦う", "战斗", "직직 直 ja", "直 zh"];

    static void Scripts()
    {
        var setter = Stage.Current.Service<Typesetter>();
        // The icon is added before any text is set, because a text below refers to it as :gold:.
        setter.AddIcon("gold", Stage.Current.Service<Art>().Get("ui/coin_gold"));
        var blocks = new List<(TextBlock Text, Vector2 At)>();
        void Put(string text, float x, float y, TextStyle style, Vector2 box = default, string language = "") =>
            blocks.Add((setter.Set(text, style, box, language), new(x, y)));
        for (int i = 0; i < words.Length; i++)
        {
            // Everything not picked out as zh is set as ja, including the Latin, Cyrillic and Thai
            // samples.
            var language = words[i].EndsWith("zh") || words[i] == "战斗" ? "zh" : "ja";
            Put(words[i], 40, 40 + i * 50, new(30, Face.Display, Pigment.White, Pigment.Vermilion.Rim(), OutlineWidth: 3.3f), language: language);
            Put(words[i], 300, 40 + i * 50, new(19), language: language);
        }
        // Mixes nested colours of eight and six digits with [sic], which is no colour, and
        // :nothing:, for which no icon is added here.
        Put("You have [E5431FFF]never[-] seen a goat with [1C9F7C]five [2F55A0]good[-] legs[-], [sic] and it costs :gold:500, not :nothing: at all.", 460, 40,
            new(19, Wrap: true, Align: Align.TopLeft), new(300, 200));
        Put("墨がまだ乾いていないうちに、山羊は五本目の足で逃げてしまいました。「待て！」と筆が叫んだ。", 460, 180, new(19, Wrap: true, Align: Align.Top), new(300, 200));
        Put("แพะหนีไปด้วยขาที่ห้าก่อนที่หมึกจะแห้งและไม่มีใครเห็นมันอีกเลย", 460, 290, new(19, Wrap: true, Align: Align.Top), new(300, 200));
        // The same long word goes into boxes 300 and 200 wide, to show two degrees of shrinking.
        Put("Donaudampfschifffahrtsgesellschaftskapitän", 460, 400, new(24, Face.Display, ShrinkToFit: true, Align: Align.Top), new(300, 40));
        Put("Donaudampfschifffahrtsgesellschaftskapitän", 460, 450, new(24, Face.Display, ShrinkToFit: true, Align: Align.Top), new(200, 40));
        Put("1,284", 900, 80, new(74, Face.Display, "#fff3b0", "#8a1a1a", OutlineWidth: 6, Lower: Pigment.Gold));
        Put("Small words of fourteen px: the quick brown fox jumps over the lazy dog 0123456789", 820, 160, new(14));
        Put("Small words of sixteen px: the quick brown fox jumps over 0123", 820, 190, new(16, Colour: Pigment.White, OutlineWidth: 2.4f));
        DrawingScreen.Show((painter, place) =>
        {
            foreach (var (text, at) in blocks) text.Draw(painter, Matrix3x2.CreateTranslation(at) * place, Colour.White);
            // The third block from the end is "1,284"; a Put added after it would shift this
            // index. Scaling and turning come before the move, so they act about the text's own
            // origin.
            blocks[^3].Text.Draw(painter, Matrix3x2.CreateScale(0.6f) * Matrix3x2.CreateRotation(-0.1f) * Matrix3x2.CreateTranslation(900, 300) * place,
                Colour.White);
            painter.Draw(Paper.Panel(400, 200), Matrix3x2.CreateTranslation(820, 400) * place);
            float x = 840;
            // x grows before each button is drawn, so the first stands at 930, with gaps of 10
            // between widths of 80.
            foreach (var state in Enum.GetValues<ButtonState>())
                painter.Draw(Paper.Button(80, 48, Pigment.Vermilion, state), Matrix3x2.CreateTranslation(x += 90, 450) * place);
        });
    }

    public static IEnumerable<Exhibit> All => [new("text/scripts", Scripts)];
}
