/*
 * Paints the flag of a language as a sprite. Paint hands the Art service a name and a callback,
 * and the callback builds a Painting and draws it. The Painting constructor lays down a white
 * cloth, lets Field add the coloured shapes, then puts faint white streaks on top. Later shapes
 * cover earlier ones, so the order of calls decides the picture. Coloured areas go through On,
 * which cuts them to the cloth, so bands and strokes may overshoot its ragged edge.
 */
using Krelo.Engine;
using SkiaSharp;

namespace Krelo.Ui;

/// <summary>Draws the flags of the languages in the style of wide brush strokes.</summary>
static class Flags
{
    const float Width = 120, Height = 70;
    const string Cloth = "-2,5! 20,1 60,3 104,0! 98,7! 121,9! 112,18! 124,30! 113,38! 122,51! 108,57! 116,68! 70,69 30,71 3,68! 6,40 -3,24";
    static readonly Colour red = "#d22f3a", blue = "#2b4c96", gold = "#f6c63c", green = "#1f8f5c", black = "#2a2430", white = Pigment.White;

    /// <summary>
    /// The language is part of the name, so each flag has its own. The 4 extra units of width match
    /// the cloth's rightmost point at x = 124.
    /// </summary>
    public static Sprite Paint(LanguageType language) =>
        Stage.Current.Service<Art>().Paint("core/flag " + language, new(Width + 4, Height), canvas => new Painting(language).Draw(canvas), margin: 10);

    sealed class Painting
    {
        readonly SKPath cloth = Brush.Shape(Cloth);
        readonly Cutout flag = new("flag", weight: 4);

        public Painting(LanguageType language)
        {
            // White is the ground of each flag: Japanese and Korean add only their emblems, and a
            // language without a case in Field stays plain white.
            flag.Fill(white, cloth, shade: 0);
            Field(language);
            for (int i = 0; i < 5; i++)                     // gaps where the brush was dry
            {
                // Each streak starts 9 further right and 13 lower: the first at (20, 9), the last
                // at (56, 61). All end at x = 126, past the cloth, where On cuts them.
                var way = Brush.Shape($"{20 + i * 9},{9 + i * 13} 70,{7 + i * 13} 126,{9 + i * 13}", closed: false);
                On(white.Fade(0.34f), Brush.Dry(way, 7, hairs: 3, i + 2, ragged: 0.6f));
            }
        }

        public void Draw(SKCanvas canvas) => flag.Draw(canvas);

        void Field(LanguageType language)
        {
            switch (language)
            {
                case LanguageType.English: Union(); break;
                case LanguageType.Vietnamese: Rows(red); On(gold, Star(60, 36, radius: 22)); break;
                case LanguageType.German: Rows(black, red, gold); break;
                case LanguageType.French: Columns(blue, white, red); break;
                // Naming a colour twice doubles its share: four rows of 17.5 give gold 35, half
                // the height.
                case LanguageType.Spanish: Rows(red, gold, gold, red); break;
                case LanguageType.Italian: Columns(green, white, red); break;
                case LanguageType.Polish: Rows(white, red); break;
                case LanguageType.Russian: Rows(white, blue, red); break;
                case LanguageType.Indonesian: Rows(red, white); break;
                case LanguageType.Thai: Rows(red, white, blue, blue, white, red); break;
                case LanguageType.Japanese: On(red, Disc(60, 35, radius: 19)); break;
                case LanguageType.Korean: Circle(); break;
                case LanguageType.Portuguese:
                    Rows(red);
                    // The band ends at x = -9 + 56 = 47, the centre of the discs below.
                    On(green, Band(-9, -9, 56, Height + 20));
                    // Largest first, since each disc covers the middle of the one before and
                    // leaves only a ring of it.
                    foreach (var (colour, radius) in new[] { (gold, 16f), (red, 9f), (white, 4f) })
                        On(colour, Disc(47, 35, radius));
                    break;
                case LanguageType.Malaysia:
                    Rows(red, white, red, white, red, white, red, white);
                    On(blue, Band(-9, -9, 70, 48));
                    // The second disc reaches x = 40.66, past the first one's 37, so cutting it
                    // out leaves a crescent open to the right.
                    On(gold, Brush.Cut(Disc(24, 19, radius: 13), Disc(30, 19, 13 * 0.82f)));
                    On(gold, Star(41, 19, radius: 10));
                    break;
                case LanguageType.ChineseSimplified:
                    Rows(red);
                    On(gold, Star(26, 24, radius: 14));
                    foreach (var (x, y) in new[] { (46, 10), (54, 20), (54, 33), (46, 43) })
                        On(gold, Star(x, y, radius: 5));
                    break;
            }
        }

        /// <summary>
        /// White goes before red within each pair, and both diagonals before the upright cross that
        /// covers them. The differing widths leave white edges: (17 - 7) / 2 = 5 beside the
        /// diagonals and (24 - 13) / 2 = 5.5 beside the cross.
        /// </summary>
        void Union()
        {
            Rows(blue);
            foreach (var (width, colour) in new[] { (17f, white), (7f, red) })
                foreach (var way in new[] { "-6,-4 60,35 126,74", "-6,74 60,35 126,-4" })
                    On(colour, Brush.Stroke(Brush.Shape(way, closed: false), width, Taper.Blunt));
            foreach (var (width, colour) in new[] { (24f, white), (13f, red) })
            {
                On(colour, Band(-9, 35 - width / 2, Width + 20, width));
                On(colour, Band(60 - width / 2, -9, width, Height + 20));
            }
        }

        void Circle()
        {
            On(red, Disc(60, 35, radius: 17));
            // The upper edge dips left of the centre and rises right of it, so red and blue meet
            // in a wave.
            On(blue, Brush.Shape("43,37 50,44 60,35 70,28 77,35! 76,46 68,52 60,52 50,51 44,45"));
            // Three parallel bars per corner; way mirrors their slope. For (24, 16, -1) the middle
            // bar runs from (18, 23) up to (30, 9). These lines skip On, so they must stay on the
            // cloth by themselves: they span x 14 to 106 and y 6 to 64.
            foreach (var (x, y, way) in new[] { (24, 16, -1), (96, 16, 1), (24, 54, 1), (96, 54, -1) })
                for (int i = -1; i < 2; i++)
                    flag.Line(Pigment.Ink, $"{x + i * 4 - 6},{y + way * (i * 3 - 7)} {x + i * 4 + 6},{y + way * (i * 3 + 7)}", 3, Taper.Blunt);
        }

        void On(Colour colour, SKPath shape) => flag.FillOnly(colour, Brush.Inside(shape, cloth));

        void Rows(params Colour[] colours)
        {
            float high = Height / colours.Length;
            // Rows overlap so that no white shows between their uneven edges. Three colours start
            // at -9, 23.3 and 46.7, each 33.3 high: the first ends at 24.3, just under the second,
            // and the last ends at 80, beyond the cloth.
            for (int i = 0; i < colours.Length; i++) On(colours[i], Band(-9, high * i - (i == 0 ? 9 : 0), Width + 20, high + 10));
        }

        void Columns(params Colour[] colours)
        {
            float wide = Width / colours.Length;
            // Same overlap as in Rows, but sideways: three columns cover -9 to 51, 40 to 100 and
            // 80 to 140.
            for (int i = 0; i < colours.Length; i++) On(colours[i], Band(wide * i - (i == 0 ? 9 : 0), -9, wide + 20, Height + 20));
        }

        static SKPath Band(float x, float y, float w, float h) => Brush.Sheet(x, y, w, h, radius: 0, bend: 1.2f, (int)(x + y));
        /// <summary>
        /// A corner radius of half the side turns the square sheet into a circle.
        /// </summary>
        static SKPath Disc(float x, float y, float radius) => Brush.Sheet(x - radius, y - radius, radius * 2, radius * 2, radius, bend: 0);
        static SKPath Star(float x, float y, float radius) => Brush.Moved(Brush.Star(radius), x, y);
    }
}
