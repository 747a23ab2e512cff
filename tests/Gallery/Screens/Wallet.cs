/*
 * Shows a player's purse, bag, hero and recent events, and lets buttons or a timer change them.
 * Enter creates the player and loads the scene; OnCreate builds the widgets, and OnStart
 * subscribes to the events, fills the widgets and starts the timer. Changes made by buttons and by
 * Do go through Change, which runs the action and then has Refresh read the whole state again.
 * Events arrive separately in AddEvent, which keeps the list of the latest ones.
 */
using System.Text.RegularExpressions;
using Krelo.Boot;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Gallery;

/// <summary>An interactive view of the player's wallet, inventory and level, with a list of the events that changes post.</summary>
sealed class Wallet : Component
{
    /// <summary>
    /// Cells make five rows of four; the last ends at y 524, above the buttons at 552.
    /// </summary>
    const int Lines = 9, Cells = 20;

    public static IEnumerable<Exhibit> All =>
    [
        new("wallet", () => Enter(isRich: false)) { PictureTime = 6.2f, FrameInterval = 0.7f },
        new("wallet-late", () => Enter(isRich: true)) { PictureTime = 6.2f, FrameInterval = 0.7f },
    ];

    /// <summary>
    /// Takes the enum's values from 0 up to but not including EXP. The result decides the rows of
    /// the purse and the keys of amounts.
    /// </summary>
    static readonly TypeResourcesValue[] currencies = [.. Enum.GetValues<TypeResourcesValue>().Where(c => c is >= 0 and < TypeResourcesValue.EXP)];
    static readonly TextStyle number = new(22, Face.Display, Pigment.Ink, Align: Align.Right, ShrinkToFit: true);
    static readonly TextStyle words = new(16, Face.Body, Pigment.Umber, ShrinkToFit: true);

    /// <summary>
    /// Shown is the balance given to the label last, from which the next count starts.
    /// </summary>
    readonly Dictionary<TypeResourcesValue, (Label Amount, long Shown)> amounts = [];
    /// <summary>
    /// The newest event is at index 0, and there are never more than Lines entries after AddEvent.
    /// </summary>
    readonly List<(string Text, string Amount)> heard = [];
    readonly List<Label> lines = [], payloads = [];
    readonly List<Cell> cells = [];
    Label level = null!, room = null!, strength = null!;
    Bar exp = null!;
    Figure hero = null!;
    SceneObject page = null!;
    /// <summary>
    /// step is the next deed of Do; foundCount decides which kind of item is found next.
    /// </summary>
    int step, foundCount;

    static GameManager Hub => GameManager.Instance;
    static ResourcesUtil Resources => ResourcesUtil.Instance;
    static AccessoriesData ItemTables => ObjectDataManager.Instance.accessoriesData;

    static void Enter(bool isRich)
    {
        var stage = Stage.Current;
        GameParts.Register(stage);
        TextIcons.Register(stage);
        // Finish completes the loading of the art here, ahead of the scene that uses it.
        stage.Service<Art>().Load("lands/almost-village", "heroes/hero0").Finish();
        // The player comes first, then the hero, then its selection; the changes below and the
        // scene work on that state.
        Hub.LoadPlayerCreated();
        Hub.CreateHero(0, "Madder");
        Hub.SelectPlayerStartGame(0);
        if (isRich)
        {
            // The largest int shows whether long amounts still fit their labels.
            foreach (var currency in currencies) Resources.AddResource(TypeResources.Resources, (int)currency, int.MaxValue, save: false);
            // Up to 24 charms are more than the 20 cells, so this also shows a bag that overflows.
            Resources.AddResource([.. ItemTables.listAccessoriesData.TakeLast(24).Select(charm => new Item(TypeResources.Accessory, charm.id, 1))],
                save: false);
            Hub.UpdateLevelPlayer(UtilityGame.MAX_HERO_LEVEL, 0);
        }
        stage.Scenes.Register("wallet", () => new SceneObject("wallet").Add<Wallet>());
        stage.Scenes.Load("wallet");
    }

    protected override void OnCreate()
    {
        page = Object;
        page.Add<ScreenRoot>();
        page.Put<Scenery>("land", new(0, 0, Screen.MinWidth, Screen.MinHeight),
            s =>
            {
                s.Land = "almost-village";
                s.ScrollPosition = 150;
                s.Anchors = Edges.All;
            });
        // These calls create the labels, cells and bars that Refresh and AddEvent write to, so
        // they must be done before OnStart.
        PutBalances();
        PutInventory();
        PutEvents();
        PutHero();
    }

    protected override void OnStart()
    {
        // Listening starts before the first change, so the events of the timer's deeds are heard.
        // Each handler keeps its own id, because foreach makes a new variable for each turn.
        foreach (var id in Enum.GetValues<EventID>()) this.RegisterListener(id, (_, what) => AddEvent(id, what));
        Refresh();
        // The 17 deeds run from 0.5 s to 6.1 s, just before the picture at 6.2 s. More deeds or a
        // longer interval would push the last ones past it.
        After(0.5f, Do, every: 0.35f);
    }

    /// <summary>
    /// titleAt is the share of the free width left of the title: 0.5 centres it, and 0.08 on a
    /// sheet of 376 puts it about 14 from the left edge. At y -20 it straddles the sheet's upper
    /// edge.
    /// </summary>
    Panel Sheet(string title, Box frame, float titleAt = 0.5f)
    {
        var sheet = page.Put<Panel>(title, frame);
        sheet.Put<Title>("title", new((frame.Width - 200) * titleAt, -20, 200, 42), t =>
        {
            t.MinWidth = 200;
            t.TextSize = 22;
            t.Colour = "#3b2c46";
            t.Text = title;
        });
        return sheet;
    }

    // ---- wallet

    void PutBalances()
    {
        var sheet = Sheet("Purse", new(24, 56, 384, 640));
        for (int i = 0; i < currencies.Length; i++)
        {
            // Declared inside the loop, so that each pair of buttons keeps its own currency.
            var currency = currencies[i];
            float y = 36 + i * 72;
            // The amount for one click on minus or plus. This local hides the field step, which
            // counts deeds.
            int step = i switch { 0 => 250, 1 => 20, _ => 5 };
            // The symbol has the form used in texts, with colons around it, while the icon is
            // looked up by the bare name.
            sheet.Put<Picture>("coin", new(28, y + 8, 48, 48), p => p.Name = TextIcons.Find(UtilityGame.GetSymbolItem(currency).Trim(':'))!);
            sheet.Put<Label>("name", new(88, y + 6, 128, 22), l =>
            {
                l.Style = words;
                l.Text = Resources.GetNameLocalizeFromType(TypeResources.Resources, (int)currency);
            });
            // Starting from 0 makes the first Refresh count up to the balance.
            amounts[currency] = (sheet.Put<Label>("amount", new(88, y + 27, 128, 32), l => l.Style = number with { Align = Align.Left }), 0);
            Round(sheet, new(232, y + 9, 46, 46), "minus", Pigment.Vermilion, () =>
                Resources.SubResource(TypeResources.Resources, (int)currency, step, save: true));
            Round(sheet, new(290, y + 9, 46, 46), "plus", Pigment.Malachite, () =>
                Resources.AddResource(TypeResources.Resources, (int)currency, step, save: true));
        }
    }

    /// <summary>
    /// The click is wrapped in Change here, so callers pass only the bare action.
    /// </summary>
    void Round(Widget on, Box frame, string icon, Colour colour, Action action) => on.Put<Button>(icon, frame, b =>
    {
        b.Shape = ButtonShape.Round;
        b.Icon = icon;
        b.Colour = colour;
        b.Clicked += () => Change(action);
    });

    // ---- inventory

    void PutInventory()
    {
        var sheet = Sheet("Bag", new(424, 56, 440, 640));
        for (int i = 0; i < Cells; i++)
            cells.Add(sheet.Put<Cell>("cell", new(30 + i % 4 * 98, 40 + i / 4 * 100, 84, 84), c =>
            {
                // The cell is not in the list yet, so the count equals its index. A captured i
                // would be shared by all handlers and be 20 by the time of a click.
                int place = cells.Count;
                c.Clicked += () => Change(() => SellItem(place));
            }));
        room = sheet.Put<Label>("room", new(36, 572, 120, 24), l => l.Style = words);
        sheet.Put<Button>("find", new(160, 552, 120, 52), b =>
        {
            b.Text = "Find";
            b.Colour = Pigment.Malachite;
        }).Clicked += () => Change(AddRandomItem);
        sheet.Put<Button>("sell", new(292, 552, 120, 52), b =>
        {
            b.Text = "Sell";
            b.Colour = Pigment.Indigo;
        }).Clicked += () => Change(() => SellItem(0));
    }

    /// <summary>
    /// Built anew at each access. Its order is what ties a cell's index to an item, so Refresh and
    /// SellItem must both go through it.
    /// </summary>
    static List<(ItemAccessories Entry, TypeResources Kind)> Bag =>
    [
        .. Resources.GetResourceAccessory().Select(item => ((ItemAccessories)item, TypeResources.Accessory)),
        .. Resources.GetResourceRecipes().Select(item => ((ItemAccessories)item, TypeResources.Recipes)),
        .. Resources.GetResourceMaterials().Select(item => ((ItemAccessories)item, TypeResources.Materials)),
        .. Resources.GetResourceCards().Select(item => ((ItemAccessories)item, TypeResources.Cards)),
    ];

    void AddRandomItem()
    {
        var dice = Stage.Random;
        // In a cycle of five, finds 0 and 3 are charms, 1 is a recipe, 2 is 1 to 19 cards and 4 is
        // 10 to 139 materials; the upper bound of Next is exclusive.
        Resources.AddResource((foundCount++ % 5) switch
        {
            0 or 3 => new(TypeResources.Accessory, ItemTables.listAccessoriesData[dice.Next(ItemTables.listAccessoriesData.Count)].id, 1),
            1 => new(TypeResources.Recipes, ItemTables.listRecipesData[dice.Next(ItemTables.listRecipesData.Count)].id, 1),
            2 => new(TypeResources.Cards, ItemTables.listCardData[dice.Next(ItemTables.listCardData.Count)].id, dice.Next(1, 20)),
            _ => new Item(TypeResources.Materials, ItemTables.listMaterialData[dice.Next(ItemTables.listMaterialData.Count)].id, dice.Next(10, 140)),
        }, save: true);
    }

    /// <summary>Sells the item at a position.</summary>
    static void SellItem(int place)
    {
        // Past the end of the bag the default has a null Entry, which the pattern rejects, so a
        // click on an empty cell sells nothing.
        if (Bag.ElementAtOrDefault(place) is not { Entry: { } item, Kind: var kind }) return;
        // The price is taken while the item is still in the bag. Only the removal that follows
        // asks for a save, once both halves of the sale are made.
        Resources.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Gold, item.GetGoldSell(kind), save: false);
        // The whole stack goes, not a single piece.
        Resources.SubResource(kind, item.idOnInventory, item.count, save: true);
    }

    // ---- hero

    void PutHero()
    {
        page.Put<Title>("name", new(958, 18, 220, 46), t =>
        {
            t.Text = "Madder";
            t.TextSize = 24;
            t.Colour = Pigment.Madder;
        });
        level = page.Put<Label>("level", new(892, 80, 84, 30), l => l.Style = new(22, Face.Display, Pigment.White, Pigment.Ink, OutlineWidth: 4));
        exp = page.Put<Bar>("exp", new(976, 82, 212, 26), b => b.Colour = "#6db4dc");
        page.Put<Button>("learn", new(1200, 66, 58, 58), b =>
        {
            b.Shape = ButtonShape.Round;
            b.Icon = "plus";
            b.Colour = Pigment.Gold;
        }).Clicked += () =>
            Change(GainExperience);
        strength = page.Put<Label>("strength", new(892, 118, 300, 24), l => l.Style = new(17, Face.Body, Pigment.White, Pigment.Ink, OutlineWidth: 3.4f));
        hero = new SceneObject("hero", page) { Position = new(1140, 441) }.Add<Figure>(f => { f.Name = "hero0"; f.Size = 1.4f; });
    }

    /// <summary>
    /// Gains 70 % of what the level requires, so starting from none the second gain passes it. The
    /// 1 added keeps the gain above zero when the product is cut to 0.
    /// </summary>
    static void GainExperience() =>
        Resources.AddResource(TypeResources.Resources, (int)TypeResourcesValue.EXP, (int)(Hub.HeroLv.ExpRequired * 0.7f) + 1, save: true);

    // ---- events

    void PutEvents()
    {
        var sheet = Sheet("Heard", new(880, 436, 376, 260), 0.08f);
        for (int i = 0; i < Lines; i++)
        {
            lines.Add(sheet.Put<Label>("line", new(28, 30 + i * 23, 200, 22), l => l.Style = words));
            payloads.Add(sheet.Put<Label>("payload", new(212, 30 + i * 23, 136, 22), l => l.Style = words with { Align = Align.Right }));
        }
    }

    void AddEvent(EventID id, object? what)
    {
        // A space goes between a small and a capital letter, so LevelUp reads "Level Up". Levels
        // count from 0 and are shown from 1: a change from 0 to 1 reads "1 to 2".
        heard.Insert(0,
            (Regex.Replace($"{id}", "(?<=[a-z])(?=[A-Z])", " "),
                what switch { null => "", LevelChangeEventArgs change => $"{change.OldLevel + 1} to {change.NewLevel + 1}", _ => $"{what}" }));
        // Drops the oldest entry, so the loop below cannot run past the labels.
        if (heard.Count > Lines) heard.RemoveAt(Lines);
        for (int i = 0; i < heard.Count; i++)
        {
            (lines[i].Text, payloads[i].Text) = heard[i];
            // The newest line is red; older ones fade by 0.08 each, down to 0.36 for the ninth.
            lines[i].Style = words with { Colour = i == 0 ? Pigment.Vermilion : Pigment.Ink.Fade(1 - i * 0.08f) };
        }
        // Only a LevelUp goes on to the animation, and not one whose arguments say that the level
        // stayed the same.
        if (id != EventID.LevelUp || what is LevelChangeEventArgs { NewLevel: var now, OldLevel: var before } && now == before)
            return;
        hero.Play(0, "win", loop: false);
        // Queued behind the win animation, which plays once, so the hero does not stop at its end.
        hero.Add(0, "idle", loop: true);
    }

    // ---- changes

    void Change(Action action)
    {
        // The action must be finished first, because Refresh reads the state and is not told what
        // changed.
        action();
        Refresh();
    }

    void Refresh()
    {
        foreach (var currency in currencies)
        {
            var (label, shown) = amounts[currency];
            long now = Resources.GetCountItemByIdItem(TypeResources.Resources, (int)currency);
            // An unchanged balance gets a duration of 0, so only those that changed are seen
            // counting.
            label.CountUp(shown, now, shown == now ? 0 : 0.35f, UtilityGame.FormatNumber);
            // Stored at once, though the label may still be counting. The loop runs over
            // currencies, so the dictionary may be written here.
            amounts[currency] = (label, now);
        }
        var bag = Bag;
        for (int i = 0; i < Cells; i++)
        {
            var cell = cells[i];
            if (i >= bag.Count)
            {
                // Clearing the picture also makes the next item to land in this cell count as new.
                cell.Picture = null;
                cell.Count = "";
                cell.Rarity = 0;
                cell.HasStars = false;
                continue;
            }
            var (item, kind) = bag[i];
            var picture = AccessoriesHelper.GetItemData(kind, item.idItem)!.spriteName;
            // Compared before the picture is replaced. After a sale the later items move up, and
            // each cell whose picture changes hops, while one that gets the same picture stays
            // still.
            bool isNew = cell.Picture != picture;
            cell.Picture = picture;
            cell.Count = item.count > 1 ? $"x{item.count}" : "";
            // A recipe takes the rarity of the charm it makes; materials and cards have none and
            // get 0.
            cell.Rarity = kind switch
            {
                TypeResources.Accessory => (int)AccessoriesHelper.GetAccessoryData(item.idItem).rarity,
                TypeResources.Recipes => (int)AccessoriesHelper.GetAccessoryData(AccessoriesHelper.GetRecipesData(item.idItem).idAccessory).rarity,
                _ => 0,
            };
            cell.HasStars = kind is TypeResources.Accessory or TypeResources.Recipes;
            if (isNew) cell.HopIn();
        }
        // Counts the whole bag, including things beyond the last cell.
        room.Text = $"{bag.Count} things";
        level.Text = $"Lv {Hub.HeroLv.UILevel}";
        exp.Value = Hub.HeroLv.GetPercentExp();
        exp.Text = $"{UtilityGame.ConvertKMT((long)Hub.HeroLv.ExpCurrent)} / {UtilityGame.ConvertKMT((long)Hub.HeroLv.ExpRequired)}";
        // Without stats the label keeps its former text.
        if (Hub.GetHeroStat() is { } stats)
            strength.Text = string.Join("   ",
                new[] { ("Attack", StatType.PhysicalDamage), ("Defence", StatType.PhysicalDefense), ("Health", StatType.Health) }.Select(stat =>
                    $"{stat.Item1} {UtilityGame.ConvertKMT(stats[stat.Item2])}"));
    }

    /// <summary>Makes some changes on its own, so that a picture shows something.</summary>
    void Do()
    {
        // The list is rebuilt at each call; only step lasts between calls. The bare numbers are
        // currency ids. Currency 1 gains 60 before it loses 20, and many finds precede the sale,
        // so there is something to take.
        Action[] deeds =
        [
            AddRandomItem, AddRandomItem, () => Resources.AddResource(TypeResources.Resources, 0, 1250, save: true), AddRandomItem, AddRandomItem,
            GainExperience, AddRandomItem, AddRandomItem,
            () => Resources.AddResource(TypeResources.Resources, 1, 60, save: true),
            AddRandomItem, AddRandomItem, () => Resources.SubResource(TypeResources.Resources, 1, 20, save: true), AddRandomItem, () =>
            Resources.AddResource(TypeResources.Resources, 5, 3, save: true),
            AddRandomItem, () => SellItem(0), GainExperience,
        ];
        // step moves on before the deed runs. After the last deed, the next call ends the timer.
        if (step < deeds.Length) Change(deeds[step++]);
        else CancelTimer(nameof(Do));
    }
}
