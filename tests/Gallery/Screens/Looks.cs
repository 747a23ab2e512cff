/*
 * Draws the painted parts of the interface side by side, so that they can be judged together. Kit
 * and More each fill a Sheet, which stores drawing commands instead of painting, and hand it to
 * DrawingScreen, whose callback replays them. Order is therefore depth: what is added later covers
 * what was added before. Sprites and texts are prepared once, when a command is added, and the
 * stored closures just place them. Kit scales its sheet by Fit to the height of the screen and
 * adds two animated figures above it, while More uses the screen's own units.
 */
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Gallery;

/// <summary>All painted parts of windows on one sheet.</summary>
static class Looks
{
    /// <summary>The sheet is 1180 units high, the screen 960. The exhibit is rendered 1180 pixels high, so one unit of the sheet is one pixel.</summary>
    const float Fit = 960f / 1180;

    /// <summary>
    /// With row vectors the leftmost matrix acts first: scale, then turn, then move. At(10, 20, 2,
    /// 90) takes the point (1, 0) to (2, 0), then to (0, 2), and finally to (10, 22). The turn is
    /// in degrees, and positive ones go clockwise on a screen whose y points down.
    /// </summary>
    static Matrix3x2 At(float x, float y, float size = 1, float turn = 0) =>
        Matrix3x2.CreateScale(size) * Matrix3x2.CreateRotation(turn * Angles.ToRadians) * Matrix3x2.CreateTranslation(x, y);

    /// <summary>Collects drawing commands and executes them in their order.</summary>
    sealed class Sheet
    {
        readonly Typesetter typesetter = Stage.Current.Service<Typesetter>();
        readonly Art art = Stage.Current.Service<Art>();
        readonly List<Action<Painter, Matrix3x2>> all = [];
        /// <summary>
        /// Placement for the commands added from now on. It has to be set back to Identity after
        /// use, or later parts inherit it.
        /// </summary>
        public Matrix3x2 Transform = Matrix3x2.Identity;

        public void Add(Action<Painter, Matrix3x2> draw)
        {
            // Copies the current Transform, so that a later change doesn't move commands already
            // stored. The part's own placement acts first, then home, then the place given when
            // drawing.
            var home = Transform;
            all.Add((painter, place) => draw(painter, home * place));
        }

        public void Draw(Painter painter, Matrix3x2 transform)
        {
            foreach (var draw in all) draw(painter, transform);
        }

        /// <summary>
        /// Places the sprite's own origin at x and y, and turns and scales around that point.
        /// </summary>
        public void Put(Sprite sprite, float x, float y, float size = 1, float turn = 0, float alpha = 1) =>
            Add((painter, place) => painter.Draw(sprite, At(x, y, size, turn) * place, Colour.White.Fade(alpha)));

        /// <summary>Draws a sprite around a centre.</summary>
        public void Mid(Sprite sprite, float x, float y, float size = 1, float turn = 0, float alpha = 1) =>
            Add((painter, place) =>
                painter.Draw(sprite, Matrix3x2.CreateTranslation(-sprite.Canvas.Centre) * At(x, y, size, turn) * place, Colour.White.Fade(alpha)));

        public void File(string name, float x, float y, float size = 1, float turn = 0) => Put(art.Get(name), x, y, size, turn);

        /// <summary>Draws a text; y is its baseline.</summary>
        public void DrawText(string text, float x, float y, float size, Colour colour, Align align = Align.Left, float rim = 0, Colour rimColour = default,
            Face face = Face.Display, float room = 0, string language = "", Colour? lower = null)
        {
            // With a room, the text gets a box of that width, placed so that x stays its left
            // edge, middle or right edge. For x = 753 and room = 110, centred, the box runs from
            // 698 to 808. With room 0 the box has no width and x itself is the anchor for every
            // alignment.
            float left = align switch { Align.Centre => x - room / 2, Align.Right => x - room, _ => x };
            // A room above 0 also permits shrinking, so that long words fit; without one the size
            // stays as given. The block is set once here and merely drawn later.
            var block = typesetter.Set(text, new(size, face, colour, rimColour, rim, align, lower, ShrinkToFit: room > 0), new(room, 0), language);
            // Raises the block by 0.34 of the size, which turns the baseline y into the origin the
            // block is drawn from: at size 50 it lies 17 above.
            Add((painter, place) => block.Draw(painter, At(left, y - size * 0.34f) * place, Colour.White));
        }

        public void Caption(string text, float x, float y) => DrawText(text, x, y, 17, Pigment.White, Align.Left, 2.6f, "#1f4a50");
        public void Small(string text, float x, float y, float size, Align align = Align.Centre) =>
            DrawText(text, x, y, size, Pigment.White, align, 2.4f, Pigment.Ink, Face.Body);

        public void Button(string text, float x, float y, float w, float h, Colour ink, ButtonState state = ButtonState.Normal, string language = "")
        {
            bool off = state == ButtonState.Disabled;
            // Plate and text sink together when pressed, so the label stays in the middle of the
            // plate.
            float down = state == ButtonState.Pressed ? Paper.PressedDepth : 0, size = h * 0.42f;
            Put(Paper.Button(w, h, ink, state), x, y + down);
            // The 0.34 of the size added here is taken off again in DrawText, which puts the block
            // at half the height. A button of 136 by 48 has text of size 20.16 and 136 - 33.6 =
            // 102.4 units of room. A disabled one loses its rim along with its bright colour.
            DrawText(text, x + w / 2, y + down + h / 2 + size * 0.34f, size, off ? Pigment.OffText : Pigment.White, Align.Centre, off ? 0 : size * 0.11f, ink.Rim(),
                room: w - h * 0.7f, language: language);
        }

        public void Round(string icon, float x, float y, float r, Colour ink, string dot = "")
        {
            Mid(Paper.Round(r * 2, ink), x, y);
            Mid(Paper.Icon(icon, r * 1.02f), x, y);
            if (dot != "") Dot(x + r * 0.74f, y - r * 0.7f, dot);
        }

        /// <summary>
        /// A text of two or more characters, such as "9+", is set smaller so that it fits in the
        /// dot.
        /// </summary>
        public void Dot(float x, float y, string text)
        {
            Mid(Paper.Dot(), x, y);
            DrawText(text, x, y + 5, text.Length > 1 ? 12 : 14, Pigment.White, Align.Centre, face: Face.Body);
        }

        /// <summary>
        /// X and Y are the point of the drawing that goes to the middle of a cell, Turn is in
        /// degrees, and Size is the scale for a cell of 84 units.
        /// </summary>
        static readonly (string File, float X, float Y, float Turn, float Size)[] weapons =
            [("heroes/hero0/weapon", 242, 264, -45, .36f), ("heroes/hero1/weapon", 232, 262, -45, .36f), ("heroes/hero2/weapon", 184, 290, -125, .52f),
                ("heroes/hero3/weapon_b", 239, 248, 45, .36f), ("heroes/hero4/weapon", 212, 258, -45, .36f)];

        public void Cell(float x, float y, float size, int rarity, int weapon, bool chosen = false, string count = "")
        {
            // Three layers in order: plate, weapon, stars, so that the weapon can't hide the
            // stars. A negative weapon leaves the cell empty; others must be an index of the
            // table.
            Put(Paper.Cell(size, rarity, chosen), x, y);
            if (weapon >= 0)
            {
                var (file, cx, cy, turn, z) = weapons[weapon];
                var sprite = art.Get(file);
                // Moves the chosen point of the weapon to the origin first, so that turning and
                // scaling happen around it, and then to the centre of the cell, 3 units higher.
                // The scale follows the cell: a weapon with .36 gets about 0.326 in a cell of 76.
                Add((painter, place) =>
                    painter.Draw(sprite, Matrix3x2.CreateTranslation(-cx, -cy) * At(x + size / 2, y + size / 2 - 3, z * size / 84, turn) * place));
            }
            Put(Paper.CellStars(size, rarity), x, y);
            if (count != "") Small(count, x + size - 8, y + 20, 15, Align.Right);
        }

        public void Bar(float x, float y, float w, float h, float share, Colour ink)
        {
            // The bar is made once for its size and colour, and the share is applied when it is
            // drawn.
            var bar = Paper.Bar(w, h, ink);
            Add((painter, place) => bar.Draw(painter, At(x, y) * place, share, Colour.White));
        }

        public void Price(string coin, string text, float x, float y, bool enough = true)
        {
            // enough changes both plate and text colour, so the two can't disagree.
            Put(Paper.Price(112, 32, enough), x, y);
            Mid(Paper.Icon(coin, 29), x + 20, y + 16, 0.95f);
            DrawText(text, x + 40, y + 22, 18, enough ? Pigment.Ink : Pigment.UnaffordableText, face: Face.Body);
        }

        public void DrawBalance(string coin, string text, float x, float y, float w)
        {
            Put(Paper.BalancePlate(w), x, y, alpha: 0.9f);
            Mid(Paper.Icon(coin, 32), x + 10, y + 14);
            DrawText(text, x + w - 32, y + 20, 17, Pigment.White, Align.Right, face: Face.Body);
            Mid(Paper.Plus(), x + w - 14, y + 14);
        }

        public void Skill(string icon, float x, float y, float r, Colour ink, float wait = 0, string left = "")
        {
            Mid(Paper.Round(r * 2, ink), x, y, alpha: 0.96f);
            Mid(Paper.Icon(icon, r), x, y);
            // Without a wait there is neither dial nor number. Otherwise both come after the icon
            // and so lie over it.
            if (wait <= 0) return;
            var clock = new CooldownDial(r * 2);
            Add((painter, place) => clock.Draw(painter, At(x, y) * place, wait, Colour.White));
            DrawText(left, x, y + r * 0.26f, r * 0.72f, Pigment.White, Align.Centre, 3);
        }

        public void Title(float x, float y)
        {
            // The strokes are laid over one another at the same place, in the order of their
            // index.
            for (int i = 0; i < Lettering.Strokes; i++) Put(Lettering.Stroke("Brushkin", "Sagas", i), x - 160, y - 74);
        }
    }

    static void Kit()
    {
        var s = new Sheet();
        var white = Pigment.White;
        var centre = Align.Centre;
        s.Caption("Buttons: normal, hover, pressed, disabled", 32, 40);
        (Colour, string)[] kinds = [(Pigment.Vermilion, "Fight"), (Pigment.Gold, "Claim"), (Pigment.Malachite, "Confirm"), (Pigment.Indigo, "Details")];
        for (int row = 0; row < 4; row++)
            for (int k = 0; k < 4; k++) s.Button(kinds[row].Item2, 32 + k * 152, 56 + row * 62, 136, 48, kinds[row].Item1, (ButtonState)k);

        s.Caption("Round buttons, red dots", 32, 340);
        (string, Colour, string)[] rounds = [("envelope", Pigment.Ochre, "3"), ("scroll-unfurled", Pigment.Malachite, "!"), ("present", Pigment.Plum, ""),
            ("shop", Pigment.Vermilion, "9+"), ("cog", Pigment.Slate, ""), ("trophy-cup", Pigment.Indigo, "")];
        for (int i = 0; i < 6; i++) s.Round(rounds[i].Item1, 66 + i * 84, 390, 30, rounds[i].Item2, rounds[i].Item3);
        s.Caption("Toggles", 548, 340);
        s.Put(Paper.Toggle(true), 552, 360);
        s.Put(Paper.Toggle(false), 552, 404);

        s.Caption("Cells: plain, tinted, fine, gilded, sealed, signed", 32, 472);
        for (int i = 0; i < 6; i++)
        {
            // The column is the rarity, 0 to 5. There are five weapons, so the last cell shows
            // weapon 0 again; the fifth is the chosen one and the first has a count.
            s.Cell(34 + i * 100, 490, 84, i, i % 5, i == 4, i == 0 ? "x12" : "");
            s.Small("Lv " + (i * 7 + 3), 76 + i * 100, 600, 14);
        }

        s.Caption("Bars", 32, 640);
        s.Bar(34, 654, 260, 26, share: 0.72f, Pigment.Vermilion);
        s.Small("2,160 / 3,000", 164, 673, 16);
        s.Bar(34, 692, 260, 16, share: 0.45f, Pigment.Sky);
        s.Bar(34, 722, 260, 20, share: 0.9f, Pigment.Gold);
        s.Bar(34, 754, 260, 20, share: 0.3f, Pigment.Malachite);
        s.Caption("Prices, purse", 330, 640);
        s.Price("gold", "4,500", 332, 656);
        s.Price("soul", "120", 458, 656);
        s.Price("gold", "99,000", 332, 700, enough: false);
        s.Price("skip", "2", 458, 700);
        s.DrawBalance("gold", "128,450", 336, 746, 150);
        s.DrawBalance("stamina", "48/60", 504, 746, 118);

        s.Caption("Tabs on a panel", 668, 40);
        string[] tabs = ["Weapons", "Armour", "Charms"];
        // Goes from right to left, so that a tab covers the edge of its right neighbour and the
        // active one, at 0, comes out on top. That one also starts 6 units higher.
        for (int i = 2; i >= 0; i--) s.Put(Paper.Tab(126, 60, i == 0, i), 690 + i * 128, i == 0 ? 56 : 62);
        s.Put(Paper.Panel(400, 296), 672, 96);
        // The panel has just covered the feet of the tabs. This patch of paper hides its upper
        // edge below the active tab, so that the two look like one sheet; the labels follow
        // afterwards to stay on top.
        s.Add((painter, place) => painter.Fill(new(696, 90, 116, 14), place, Pigment.Paper));
        for (int i = 0; i < 3; i++) s.DrawText(tabs[i], 753 + i * 128, 87, 18, i == 0 ? Pigment.Vermilion : Pigment.Umber, centre, room: 110);
        s.Put(Paper.Swash(84, 8, Pigment.Vermilion, seed: 3, hasContour: false), 712, 94);
        s.Dot(936, 66, "2");
        int[] rarities = [5, 4, 3, 2, 1, 1, 0, 0];
        // Two rows of four: i % 4 is the column and i / 4 the row. The weapons go 0, 2, 4, 1, 3,
        // 0, 2, and the eighth cell gets -1 to show an empty one.
        for (int i = 0; i < 8; i++) s.Cell(696 + i % 4 * 90, 120 + i / 4 * 96, 76, rarities[i], i == 7 ? -1 : i * 2 % 5, i == 0);
        s.Button("Equip", 872, 324, 172, 50, Pigment.Malachite);
        s.Button("Sell", 700, 324, 150, 50, Pigment.Indigo);

        s.Caption("Popup", 668, 430);
        s.Put(Paper.Panel(400, 250, seed: 7), 672, 466);
        s.Put(Paper.Swash(290, 54, Pigment.Vermilion), 726, 440);
        s.DrawText("Level up!", 868, 477, 28, white, centre, 3, "#7a1420");
        s.DrawText("You have grown. Mind the lamp.", 872, 530, 19, Pigment.Ink, centre, face: Face.Body);
        s.DrawText("Attack +24   Health +180", 872, 556, 19, Pigment.Malachite.Shade(), centre, face: Face.Body);
        for (int i = 0; i < 3; i++)
        {
            var rarity = new[] { 1, 3, 4 }[i];
            var coin = new[] { "gold", "soul", "skip" }[i];
            var count = new[] { "500", "20", "1" }[i];
            // Layered as in Cell, with a coin in place of the weapon, so the stars again come
            // after the picture.
            s.Put(Paper.Cell(64, rarity), 760 + i * 80, 574);
            s.Mid(Paper.Icon(coin, 29 * 1.4f), 792 + i * 80, 603);
            s.Put(Paper.CellStars(64, rarity), 760 + i * 80, 574);
            s.Small(count, 816 + i * 80, 594, 15, Align.Right);
        }
        s.Button("Thank you", 772, 662, 200, 52, Pigment.Gold);
        s.Mid(Paper.Close(36), 1064, 474);

        s.Caption("Wheel", 1110, 40);
        s.Mid(Paper.Wheel(284, 8), 1262, 214);
        for (int i = 0; i < 8; i++)
        {
            // Makes the centre of the wheel the origin and turns it by 45 degrees per field, so
            // that the icon and the number can use the same coordinates for all eight. For i = 2
            // the turn is 90, and the icon at (0, -86) lands 86 units to the right of the centre,
            // at (1348, 214).
            s.Transform = At(1262, 214, 1, i * 45);
            s.Mid(Paper.Icon(new[] { "gold", "soul", "stamina", "skip" }[i % 4], 29 * 1.3f), 0, -86);
            s.Small(new[] { "500", "20", "10", "1", "2K", "50", "20", "3" }[i], 0, -50, 15);
        }
        // Needed before the next command, which would otherwise be turned and moved like the last
        // field.
        s.Transform = Matrix3x2.Identity;
        s.DrawText("Spin", 1262, 221, 19, white, centre);
        s.Put(Paper.Pointer(), 1244, 48);
        s.Button("Spin x1", 1120, 376, 136, 48, Pigment.Malachite);
        s.Button("Spin x10", 1270, 376, 136, 48, Pigment.Gold);

        s.Caption("Match controls", 1110, 466);
        s.Skill("crossed-sabres", 1170, 540, 50, Pigment.Vermilion);
        s.Skill("whirlwind", 1268, 524, 33, Pigment.Indigo);
        s.Skill("fire-dash", 1350, 524, 33, Pigment.Plum, 0.62f, "5");
        s.Mid(Paper.Ring(112, 10, white), 1180, 660, alpha: 0.8f);
        s.Mid(Paper.Round(50, Pigment.Slate), 1196, 652);
        s.Skill("boot-stomp", 1290, 620, 28, Pigment.Malachite);
        s.Skill("running-ninja", 1362, 620, 28, Pigment.Ochre);

        s.Caption("Effects: hits, dust, numbers", 32, 820);
        s.File("fx/hit_indigo", 120, 930, 0.84f);
        s.File("fx/hit_plum", 300, 930, 0.84f);
        s.File("fx/hit_vermilion", 480, 930, 0.84f);
        s.File("fx/hit_malachite", 600, 930, 0.66f);
        s.File("fx/dust", 736, 980);
        s.DrawText("1,284", 800, 890, size: 46, "#fff3b0", centre, 5.5f, "#8a1a1a", lower: Pigment.Gold);
        s.DrawText("346", 770, 934, 28, white, centre, 3.6f);
        s.DrawText("+40", 846, 934, size: 26, "#a6f0b4", centre, 3.4f, "#0b4a44");

        s.Put(Paper.Panel(500, 346, seed: 9), 916, 806);
        s.DrawText("Merienda Black: titles, numbers 0123456789", 940, 846, 19, Pigment.Vermilion, room: 452);
        s.DrawText("Alegreya Sans ExtraBold: all running text 0123456789", 940, 872, 19, Pigment.Ink, face: Face.Body, room: 452);
        (string, string)[] words = [("Fight", ""), ("Chiến đấu", ""), ("Combattre", ""), ("Kämpfen", ""), ("Combatti", ""), ("Bertarung", ""),
            ("Berlawan", ""), ("¡A luchar!", ""),
            ("Lutar já", ""), ("В бой", ""), ("Dövüş", ""), ("สู้เลย", ""), ("전투", "ko"), ("戦う", "ja"), ("战斗", "zh")];
        Colour[] inks = [Pigment.Vermilion, Pigment.Indigo, Pigment.Malachite, Pigment.Gold, Pigment.Plum];
        // Three columns, with one ink per row. The last three words also pass their language to
        // the typesetter; the others pass none.
        for (int i = 0; i < 15; i++) s.Button(words[i].Item1, 940 + i % 3 * 154, 888 + i / 3 * 48, 144, 40, inks[i / 3], language: words[i].Item2);
        s.Title(520, 1080);

        s.Caption("Hit: hero, enemy", 32, 1024);

        var ground = Paper.Ground(1440, 1180, "#8fc3bd", "#fff6d678");
        // The ground is painted before the sheet, and both are scaled by Fit. In these units a
        // part at 1180 ends at 960, the bottom of the screen.
        var screen = DrawingScreen.Show((painter, place) =>
        {
            painter.Draw(ground, Matrix3x2.CreateScale(Fit) * place);
            s.Draw(painter, Matrix3x2.CreateScale(Fit) * place);
        });
        Hurt("hero3", 118, 1168, size: 0.58f, direction: 1, white, "#d3201a");
        Hurt("drip", 216, 1162, size: 0.8f, direction: -1, "#ff421a", white);

        void Hurt(string name, float x, float y, float size, int direction, Colour fill, Colour rim)
        {
            // The figure isn't a command of the sheet, so its position and size are multiplied by
            // Fit here to match the captions. A direction of -1 mirrors it, which lets the two
            // face each other.
            var figure = new SceneObject(name, screen) { Position = new Vector2(x, y) * Fit, Scale = new(direction, 1) }.Add<Figure>(f =>
            {
                f.Name = name;
                f.Size = size * Fit;
                // Paused, so that the pose set below stays as it is for the picture.
                f.IsPaused = true;
            });
            // Takes the pose at 0.1 seconds of the clip for being hurt. The kind must be known by
            // then, which is why the name is given while the figure is being added.
            ClipSheets.At(figure, figure.Kind!.Find(figure.Role("a_getHurt"))!, 0.1f);
            figure.Fill = fill;
            figure.FillAmount = 0.8f;
            figure.Rim = rim;
        }
    }

    /// <summary>Further parts, for lists, forms and fights.</summary>
    static void More()
    {
        var s = new Sheet();
        var ink = Pigment.Ink;
        s.Put(Paper.Panel(528, 480, seed: 4), 24, 40);
        s.Put(Paper.Swash(260, 42, "#3b2c46"), 158, 20);
        s.DrawText("Where", 280, 49, 22, Pigment.White, Align.Centre, 2.2f, Colour.Parse("#3b2c46").Rim());
        for (int i = 0; i < 6; i++)
        {
            // Shows three states of a row: the third is selected, the sixth locked, the others
            // open. The colour of the number tests on before open, because the selected row is
            // open too.
            float y = 84 + i * 52;
            bool on = i == 2, open = i < 5;
            s.Put(Paper.Strip(464, 44, on, open), 48, y);
            s.DrawText("1-" + (i + 1), 90, y + 30, 20, on ? Pigment.Vermilion.Shade() : open ? Pigment.Vermilion : Pigment.Umber, Align.Centre);
            s.DrawText("Well, Half a Well", 124, y + 30, 19, open ? ink : Pigment.Umber, face: Face.Body);
            // k <= i % 3 fills 1, 2, 3, 1 and 2 stars in the open rows. The locked row has a lock
            // at 457 instead, where the middle star would be.
            if (open) for (int k = 0; k < 3; k++) s.Mid(Paper.Star(22, k <= i % 3), 430 + k * 27, y + 22);
            else s.Mid(Paper.Icon("lock", 26), 457, y + 22);
        }
        s.Put(Paper.ScrollRail(12, 300), 520, 84);
        s.Put(Paper.ScrollGrip(16, 130), 518, 84);
        s.Put(Paper.Patch(464, 36, "#ecd9b2"), 48, 410);
        s.DrawText("Attack", 64, 434, 19, ink, face: Face.Body);
        s.DrawText("342", 492, 435, 22, ink, Align.Right, face: Face.Body);

        string[] signs = ["film", "again", "onward", "back", "lock", "tick", "plus", "minus", "roll", "gold", "soul", "skip", "stamina", "crossed-sabres"];
        for (int i = 0; i < signs.Length; i++)
        {
            // Seven to a row. The icon is centred on its plate of 64 by 56, hence the offsets of
            // 32 and 28 between the two lines.
            s.Put(Paper.Button(64, 56, i % 2 == 0 ? Pigment.Indigo : Pigment.Malachite), 590 + i % 7 * 80, 24 + i / 7 * 72);
            s.Mid(Paper.Icon(signs[i], 32), 622 + i % 7 * 80, 52 + i / 7 * 72);
        }
        // The focus mark has the size and place of the button and is put down first, so the button
        // covers its inside.
        s.Put(Paper.Focus(200, 56), 590, 184);
        s.Button("Stay", 590, 184, 200, 56, Pigment.Indigo);
        s.Put(Paper.Field(240, 48), 820, 184);
        s.DrawText("Your name", 836, 215, 20, Pigment.OffText, face: Face.Body);
        s.Put(Paper.Field(150, 48, active: true), 1090, 184);
        s.DrawText("Mad|", 1104, 215, 20, ink, face: Face.Body);
        s.Mid(Paper.Tick(32, false), 606, 286);
        s.Mid(Paper.Tick(32, true), 650, 286);
        s.Bar(690, 278, 200, 16, share: 0.6f, Pigment.Ochre);
        // Set by hand near the end of the filled part, which is at 690 + 200 * 0.6 = 810.
        s.Mid(Paper.Knob(30), 808, 286);
        s.Mid(Paper.Close(), 930, 286);
        s.Mid(Paper.Close(44, ButtonState.Hover), 984, 286);
        // Placed 3 units lower by hand, because Mid doesn't sink a pressed part as Button does.
        s.Mid(Paper.Close(44, ButtonState.Pressed), 1038, 289);
        // Uses the value of the state as the column, so a new state would appear by itself, 50
        // units further to the right.
        foreach (var state in Enum.GetValues<ButtonState>()) s.Mid(Paper.Round(52, Pigment.Ochre, state), 1090 + (int)state * 50, 286);
        s.Put(Paper.Speech(220, 60, 0.3f), 590, 340);
        s.DrawText("Nobody asked me.", 700, 376, 19, ink, Align.Centre, face: Face.Body);
        s.Put(Paper.Plate(22, 21, Pigment.Paper, radius: 6, shade: 3, weight: 2.4f), 830, 340);
        s.DrawText("J", 841, 355, 14, ink, Align.Centre, face: Face.Body);
        s.Put(Paper.Plate(38, 28, Pigment.Indigo, radius: 12, shade: 4), 866, 336);
        s.DrawText("24", 885, 356, 18, Pigment.White, Align.Centre);
        s.Put(Paper.Plate(240, 34, Pigment.Purse, radius: 15, shade: 0), 830, 376, alpha: 0.88f);
        s.Small("Tailwind, double steps", 950, 398, 15);
        // The middle star is larger, upright and 10 units higher; the outer ones lean by 9 degrees
        // to either side. Two are filled and the last is empty.
        for (int i = 0; i < 3; i++) s.Mid(Paper.Star(i == 1 ? 112 : 92, i < 2), 660 + i * 120, i == 1 ? 500 : 510, 1, (i - 1) * 9);
        s.Mid(Paper.Splash(62, reach: 122, fingers: 17, Pigment.Gold, seed: 3), 1130, 500, alpha: 0.9f);
        s.Mid(Paper.Icon("soul", 90), 1130, 500);
        // Eleven bars in two columns, from empty to full in tenths, which shows how the ends look
        // at very small and very large shares.
        for (int i = 0; i < 11; i++) s.Bar(24 + i % 2 * 290, 550 + i / 2 * 28, 270, 22, i / 10f, i % 2 == 0 ? Pigment.Vermilion : Pigment.Sky);
        // The wait rises by eighths from 0 to 1. The first button has none, so its "0.0" isn't
        // drawn, and the last shows a full dial with 4.0.
        for (int i = 0; i < 9; i++) s.Skill("whirlwind", 640 + i * 72, 640, 32, Pigment.Indigo, i / 8f, (i / 2f).ToString("0.0"));
        // Passed directly, without Fit, so one unit of this sheet is one unit of the screen.
        DrawingScreen.Show(s.Draw);
    }

    /// <summary>
    /// The kit is 1574 by 1180 so that its height matches the sheet's units; "look/more" keeps the
    /// default size.
    /// </summary>
    public static IEnumerable<Exhibit> All => [new("look/kit", Kit) { Size = (1574, 1180) }, new("look/more", More)];
}
