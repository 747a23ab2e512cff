/*
 * Lays out a street picture with one card below it for each period of the event. Build creates the
 * street first, because PeriodCards places a building in it for every OpenHouse it makes. The
 * caller then fills each returned house with Show, and clicks on the claim buttons come back
 * through ClaimClicked with the index of the house.
 */
using System.Numerics;
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>Page of the event that gives rewards at certain hours of the day, drawn as houses that open and close.</summary>
public sealed class HourlyRewardsPage : EventPage
{
    const float Street = 344, HouseScale = 0.92f;

    readonly List<OpenHouse> houses = [];
    EventPicture street = null!;

    /// <summary>Raised with the index of the house whose reward was claimed.</summary>
    public event Action<int>? ClaimClicked;

    protected internal override void Build()
    {
        PutText(new(28, 22, Width - 56, 30), "viral_event_about", align: Align.Centre);
        street = this.Put<EventPicture>("street", new(28, 58, Width - 56, Street));
        street.ShowLand("almost-village", scrollPosition: 300, scale: 0.62f, groundHeight: 26);
        street.PutThing("events/tea-table", 0, 0.62f);
        street.Put("five-leg-goat", -128, 0.6f).HasAllParts = true;
        street.Put("half-farmer", 126, -0.66f).HasAllParts = true;
    }

    /// <summary>Shows the given number of houses, creates them if necessary, and returns them from left to right.</summary>
    public IReadOnlyList<OpenHouse> PeriodCards(int count)
    {
        // With an unchanged count the houses and their contents stay as they are. A count of 0
        // removes the old ones and adds none.
        if (houses.Count != count)
        {
            foreach (var old in houses) old.Remove();
            houses.Clear();
            // The distance from one card to the next, gap included. With a Width of 856 and two
            // cards it is (800 + 20) / 2 = 410: the cards are 390 wide, start at 28 and 438, and
            // end at 828, which leaves the same margin of 28 on the right.
            float gap = 20, wide = (Width - 56 + gap) / count;
            for (int i = 0; i < count; i++)
            {
                // The click handler needs its own copy: i is shared by all rounds of the loop and
                // would equal count by the time of a click.
                int index = i;
                var house = this.Put<OpenHouse>("house" + i, new(28 + i * wide, 58 + Street + 14, wide - gap, Height - Street - 58 - 14 - 28));
                // two houses keep clear of the table in the middle
                float x = count == 2 ? (i * 2 - 1) * (street.Width / 2 - 170) : (i + 0.5f) * street.Width / count - street.Width / 2;
                // x is counted from the middle of the street. At a street width of 800, two houses
                // stand at -230 and 230, and four at -300, -100, 100 and 300.
                house.Build(street, x, HouseScale);
                house.Claim.Clicked += () => ClaimClicked?.Invoke(index);
                houses.Add(house);
            }
        }
        return houses;
    }

    protected internal override void PlayEntrance()
    {
        for (int i = 0; i < houses.Count; i++) houses[i].SlideIn(new(0, 24), i * 0.08f);
    }
}

/// <summary>A house in the picture, and the card below it with its opening hours and its reward.</summary>
public sealed class OpenHouse : Widget
{
    Label hours = null!, stateText = null!;
    RewardRow gifts = null!;
    Picture seal = null!;
    SceneObject house = null!;
    /// <summary>
    /// Background of the card, kept between paints. Null means that it must be made again, which
    /// Show and OnResized ask for because it depends on state and size.
    /// </summary>
    Sprite? card;
    GoalState state;

    public Button Claim { get; private set; } = null!;

    /// <summary>
    /// Positions are calculated from Width and Height, so the widget needs its size before this
    /// call.
    /// </summary>
    internal void Build(EventPicture street, float x, float size)
    {
        house = street.PutThing("events/house-shut", x, size);
        hours = this.Put<Label>("hours", new(28, 14, 192, 54), l => l.Style = new(23, Face.Display, Wrap: true, ShrinkToFit: true));
        stateText = this.Put<Label>("word", new(28, 72, 196, 54), l =>
            l.Style = new(18, Colour: Pigment.Umber, Align: Align.TopLeft, Wrap: true, ShrinkToFit: true));
        gifts = this.Put<RewardRow>("gifts", new(Width - 256, (Height - 92) / 2, 100, 96), r => { r.CellSize = 92; r.VisibleMargin = 10; });
        Claim = this.Put<Button>("take", new(Width - 146, (Height - 56) / 2, 130, 56), b => b.Colour = Pigment.Gold).SetTextKey("claim");
        seal = this.PutSeal(Width - 82, Height / 2, 56);
    }

    /// <summary>
    /// The building stands in the shared street, not in this widget, so it has to be destroyed
    /// separately or it would stay in the picture.
    /// </summary>
    internal void Remove()
    {
        house.Destroy();
        Object.Destroy();
    }

    /// <summary>
    /// The state alone picks the look: Ready shows an open house with the claim button, Claimed an
    /// open house with the seal, and any other state a shut house with neither.
    /// </summary>
    public void Show(string time, string about, IReadOnlyList<Reward> rewards, GoalState state)
    {
        this.state = state;
        card = null;
        house.Get<StandingThing>()!.Drawing = state is GoalState.Ready or GoalState.Claimed ? "events/house-open" : "events/house-shut";
        (hours.Text, stateText.Text) = (time, about);
        hours.Colour = state == GoalState.Ready ? Pigment.Vermilion.Shade() : state == GoalState.NotReached ? Pigment.Ink : Pigment.Umber;
        gifts.Fill(rewards, state.ToRewardState());
        Claim.Object.Show(state == GoalState.Ready);
        seal.Object.Show(state == GoalState.Claimed);
    }

    protected override void OnResized() => card = null;

    /// <summary>
    /// Makes the background only if it was dropped. The shift to Area comes first in the product,
    /// so it happens in the widget's own coordinates before transform is applied.
    /// </summary>
    protected override void Paint(Painter painter, in Matrix3x2 transform) =>
        painter.Draw(card ??= Paper.Strip(Width, Height, state == GoalState.Ready, state == GoalState.NotReached),
            Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform, Tint);
}
