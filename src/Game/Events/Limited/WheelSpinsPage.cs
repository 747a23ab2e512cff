/*
 * Lays out a page with a slowly turning wheel and its turn counter, a table of tokens per tier
 * with a claim button under it, and a list of prizes to the right. Build creates these parts, so
 * it has to run before the Show methods, the update or the entrance use them. The page decides
 * nothing itself: its owner passes in finished texts and reaches the wheel, button and list
 * through the properties.
 */
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>Page of the wheel event: rewards for the number of spins, and free daily tokens for premium players.</summary>
public sealed class WheelSpinsPage : EventPage
{
    /// <summary>
    /// Row isn't used as it stands: tier rows are Row - 4 = 30 apart and Row - 6 = 28 high, which
    /// leaves a gap of 2.
    /// </summary>
    const float Left = 28, Side = 348, WheelSize = 248, Row = 34;

    readonly List<(Picture Ground, Label Name, Label Count)> tiers = [];
    Group table = null!;
    Label turns = null!;

    public Wheel Wheel { get; private set; } = null!;
    /// <summary>Claims today's free tokens. Afterwards it shows the time until the next ones.</summary>
    public Button Claim { get; private set; } = null!;
    public GoalList Prizes { get; private set; } = null!;

    protected internal override void Build()
    {
        Wheel = this.Put<Wheel>("wheel", new(Left + (Side - WheelSize) / 2, 38, WheelSize, WheelSize));
        turns = Wheel.Put<Label>("turns", new(WheelSize / 2 - 40, WheelSize / 2 - 22, 80, 44), l =>
            l.Style = new(26, Face.Display, Pigment.White, Pigment.Ink, OutlineWidth: 3, Align.Centre, ShrinkToFit: true));
        table = this.Put<Group>("table", new(Left, 300, Side, 280));
        table.Put<Picture>("ground", new(0, 0, Side, 280), p =>
        {
            p.Sprite = Paper.Patch(Side, 280, "#ecd6a8", radius: 16);
            p.Fit = PictureFit.Native;
        });
        table.Put<Label>("about", new(18, 10, Side - 36, 26), l => l.Style = Name(18)).SetTextKey("free_tokens");
        Claim = table.Put<Button>("claim", new((Side - 220) / 2, 226, 220, 48), b => b.Colour = Pigment.Gold).SetTextKey("claim");
        float x = Left + Side + 24;
        PutText(new(x, 26, Width - x - Left, 30), "lucky_wheel_about");
        Prizes = this.Put<GoalList>("prizes", new(x, 66, Width - x - 20, Height - 96));
        Prizes.Build();
    }

    public void ShowTurns(string count) => turns.Text = count;

    /// <summary>Shows the number of free tokens for a premium tier; the player's own tier is highlighted.</summary>
    public void ShowTier(int index, string name, string tokens, bool own)
    {
        // Rows are made on demand and then reused. A first call with index 2 makes rows 0 to 2 at
        // y = 40, 70 and 100; rows 0 and 1 have no text until their own calls. Six rows fit: the
        // sixth ends at 190 + 28 = 218, and the claim button starts at 226.
        while (tiers.Count <= index)
        {
            float y = 40 + tiers.Count * (Row - 4);
            var ground = table.Put<Picture>("own" + tiers.Count, new(12, y, Side - 24, Row - 6), p =>
            {
                p.Sprite = Paper.Plate(Side - 24, Row - 6, Pigment.Gold, radius: 9, shade: 3, weight: 2.4f);
                p.Fit = PictureFit.Native;
            });
            var label = table.Put<Label>("name" + tiers.Count, new(24, y, 190, Row - 6), l => l.Style = new(17, ShrinkToFit: true));
            table.Put<Picture>("token" + tiers.Count, new(Side - 58, y - 1, 30, 30), p => p.Name = "items/currency/lucky-coin_small");
            tiers.Add((ground, label, table.Put<Label>("count" + tiers.Count, new(Side - 110, y, 46, Row - 6), l => l.Style = new(18, Align: Align.Right))));
        }
        var (mark, who, count) = tiers[index];
        mark.Object.Show(own);
        (who.Text, count.Text) = (name, tokens);
        who.Colour = count.Colour = own ? Pigment.Ink : Pigment.Umber;
    }

    /// <summary>
    /// Scaled by the frame's duration, so the speed doesn't depend on the frame rate.
    /// </summary>
    protected override void OnUpdate() => Wheel.Rotate(0.12f * Time.RealDelta);

    protected internal override void PlayEntrance() => Prizes.PlayEntrance();
}
