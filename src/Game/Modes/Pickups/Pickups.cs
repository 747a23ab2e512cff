/*
 * Defines how each kind of pickup is built, and fills the pools with the common ones. Register
 * stores a factory under each name; the factories share Make, which assembles trigger, body,
 * drawing and behaviour, while MakeCup adds what potions have in common. Preload passes the same
 * names to the pool, so a renamed template has to change in both places through the constants and
 * Cup.
 */
using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>Templates of everything that can be picked up in a match.</summary>
static class Pickups
{
    public const string Coin = "Pickup/Coin", EventCoin = "Pickup/EventCoin", Soul = "Pickup/Soul", Item = "Pickup/Thing", PoisonedCup = "Pickup/Cup/Wrong";

    /// <summary>Scale of the drawings, which windows also use at their full size.</summary>
    const float Size = 0.62f;

    /// <summary>
    /// PoisonedCup uses the same prefix, so no kind may be called Wrong.
    /// </summary>
    public static string Cup(TypeBonusInMap kind) => "Pickup/Cup/" + kind;

    public static void Register(Stage stage)
    {
        var templates = stage.Templates;
        // No drawing is given, because CoinInGame.OnCreate sets the first frame itself.
        templates.Register(Coin, () => Make<CoinInGame>("coin", reach: 0.5f, c =>
        {
            c.audioCoin = "pickup_coin";
            c.Radius = 0.18f;
            c.Bounce = 0.45f;
        }));
        templates.Register(EventCoin, () =>
            Make<EventCoinInGame>("pumpkin", reach: 0.6f, c =>
            {
                // With a single frame the index is always 0, so this coin shows no rotation.
                c.Drawings = ["props/pumpkin"];
                c.audioCoin = "pickup_coin";
                c.Radius = 0.25f;
                c.Bounce = 0.5f;
            }));
        templates.Register(Soul, () =>
            Make<SoulInGame>("cinnabar", reach: 0.6f, s =>
            {
                s.audioCoin = "pickup_soul";
                s.TakenEffect = "taken_vermilion";
            }, "props/cinnabar"));
        // AccessoryInGame chooses its picture when thrown and then replaces the scale of the look,
        // so Size has no effect on items.
        templates.Register(Item, () =>
            Make<AccessoryInGame>("thing", reach: 0.6f, a =>
            {
                a.audioCoin = "pickup_item";
                a.Radius = 0.35f;
                a.TakenEffect = "taken_malachite";
            }));
        // Each pass has its own kind, so a factory that runs later still builds the right potion.
        foreach (var kind in PotionKind.All)
            templates.Register(Cup(kind), () =>
                MakeCup(PotionKind.Of(kind).Drawing,
                    b =>
                    {
                        b.typeBonus = kind;
                        b.text = PotionKind.Of(kind).MessageKey;
                        b.audioCoin = PotionKind.Of(kind).Sound;
                    }));
        templates.Register("Pickup/Motion", () =>
        {
            var thing = new SceneObject("motion") { Tag = "Buff", Layer = CollisionLayers.Pickups };
            thing.Add<CircleShape>(s => { s.Radius = 0.5f; s.IsTrigger = true; });
            // ItemDropInGame moves the object itself, so physics must not.
            thing.Add<Body>(b => b.Kind = BodyKind.Kinematic);
            new SceneObject("look", thing) { Scale = new(Size) }.Add<Prop>(p => { p.Order = DrawLayers.Effects; p.IsCentred = true; });
            thing.Add<ItemDropInGame>();
            return thing;
        });
        // The trap flag selects the poison buff in place of the one for the kind. The message key
        // stays empty, so no text appears when it is taken.
        templates.Register(PoisonedCup, () => MakeCup("props/cup_wrong", b => b.isTrap = true));
    }

    /// <summary>Potions fall slowly, so that they can be caught in the air.</summary>
    static SceneObject MakeCup(string drawing, Action<BonusInGame> setUp)
    {
        var cup = Make<BonusInGame>("cup", reach: 0.5f, b =>
        {
            b.audioCoin = "pickup_potion";
            // Once the potion can be caught, its first two landings only bounce and the third ends
            // the fall. With the bounce below, a landing speed of 10 becomes 7.8, then about 6.1.
            b.jumpOne = true;
            b.Bounce = 0.78f;
            b.Radius = 0.3f;
            b.TakenEffect = "taken_white";
            // Runs last so that a kind can replace these defaults, as the ordinary potions do with
            // the sound.
            setUp(b);
        }, drawing);
        // From rest, the same drop takes about 1.5 times as long as at full gravity.
        cup.Get<Body>()!.GravityScale = 0.45f;
        return cup;
    }

    /// <param name="reach">Radius in which a character touches it; larger than the drawing.</param>
    static SceneObject Make<T>(string name, float reach, Action<T> setUp, string drawing = "") where T : Pickup, new()
    {
        var thing = new SceneObject(name) { Tag = "Buff", Layer = CollisionLayers.Pickups };
        thing.Add<CircleShape>(s => { s.Radius = reach; s.IsTrigger = true; });
        thing.Add<Body>();
        // The scale sits on a child because Pickup.OnEnable resets that of the root to one.
        new SceneObject("look", thing) { Scale = new(Size) }.Add<Prop>(p =>
        {
            p.Drawing = drawing;
            p.Order = DrawLayers.Effects;
            p.IsCentred = true;
        });
        // Added after the shape, body and look, which Pickup.OnCreate looks up and relies on.
        thing.Add(setUp);
        return thing;
    }

    /// <summary>Fills the object pools, so that the first kills don't have to create objects.</summary>
    public static void Preload()
    {
        var pool = SmartPool.Instance;
        pool.Preload(Coin, 10);
        // Two of each kind, so a new kind in PotionKind.All is preloaded without a change here.
        foreach (var kind in PotionKind.All) pool.Preload(Cup(kind), 2);
        pool.Preload(Item, 2);
    }
}
