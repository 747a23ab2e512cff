/*
 * Lets the player switch rarities on and off with a row of round dabs of paint. Build creates the
 * toggles in order of rarity, so a rarity is also the index into the list, and Build has to run
 * before a rarity is queried or chosen. Each toggle passes its events on to Changed and Picked and
 * paints itself.
 */
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Charms;

/// <summary>A toggle button for each of the six rarities, used as a filter. If none is on, every rarity passes.</summary>
public sealed class RarityFilter : Widget
{
    public const float Step = 34;
    const float Side = 30;

    readonly List<RarityToggle> toggles = [];

    public RarityFilter() => Pivot = default;

    public event Action? Changed;
    /// <summary>Raised with the rarity that was clicked.</summary>
    public event Action<int>? Picked;

    public bool IsOn(int grade) => toggles[grade].IsOn;
    /// <summary>Items of this rarity pass the filter.</summary>
    [PublicApi] public bool Accepts(int grade) => toggles.TrueForAll(d => !d.IsOn) || toggles[grade].IsOn;

    public void Clear() => toggles.ForEach(d => d.IsOn = false);
    public void Choose(int grade) => toggles[grade].IsOn = true;

    public void Build()
    {
        for (int i = 0; i < Paper.Rarities.Count; i++)
            toggles.Add(this.Put<RarityToggle>("grade" + i, new(i * Step, 0, Side, Side), d =>
            {
                d.Grade = i;
                d.Hint = UtilityGame.GetLocalizeRarity((RarityType)i);
                d.Changed += _ => Changed?.Invoke();
                // Reads the rarity from the toggle, because the loop has a single i for all
                // passes, which is already past the last rarity when a click comes.
                d.Clicked += () => Picked?.Invoke(d.Grade);
            }));
        Size = new(Step * toggles.Count, Side);
    }

    sealed class RarityToggle : Toggle
    {
        /// <summary>
        /// Made at the first Paint and then kept, so Grade has to be set before that.
        /// </summary>
        Sprite? ink, paint, tick;

        public RarityToggle() => Look = ToggleLook.Invisible;

        public int Grade;

        protected override void Paint(Painter painter, in Matrix3x2 transform)
        {
            var corner = Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform;
            // A toggle that is on measures 30 * 1.12 = 33.6, which is still less than Step, so two
            // enlarged neighbours don't overlap.
            float big = IsOn ? 1.12f : 0.86f + 0.12f * HighlightAmount, side = Side * big;
            var room = new Box((Side - side) / 2, (Side - side) / 2, side, side);
            painter.DrawInto(ink ??= Round(Pigment.Ink, radius: 15, Grade), room, corner, Tint);
            painter.DrawInto(paint ??= Round(Grade == 0 ? "#c9bca4" : Paper.Rarities[Grade].Frame, radius: 12.5f, Grade), room, corner, Tint);
            if (IsOn) painter.DrawInto(tick ??= Paper.Icon("tick", 16), new(Side / 2 - 8, Side / 2 - 8, 16, 16), corner, Tint);
        }

        /// <summary>
        /// The name contains colour, radius and grade, since each of them changes the picture. Ink
        /// and paint of one grade differ only in colour and radius, which leaves a dark rim of
        /// about 2.5.
        /// </summary>
        static Sprite Round(Colour colour, float radius, int grade) =>
            Stage.Current.Service<Art>().Paint($"charms/dab {colour} {radius} {grade}", new(Side), canvas =>
        {
            canvas.Translate(Side / 2, Side / 2);
            new Cutout("dab", weight: 0).FillOnly(colour, Brush.Splash(0, 0, radius * 0.86f, radius, fingers: 11, grade + 3)).Draw(canvas);
        }, margin: 4);
    }
}
