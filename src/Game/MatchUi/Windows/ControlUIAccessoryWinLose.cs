/*
 * Fills the reward list of the match's end from the current match. Enabling the widget puts the
 * old cells away, lays out the currency plates that have an amount, and adds a cell for each
 * recipe, kind of material, other prize and the event coins. Cells are kept on spare stacks and
 * used again. Play comes afterwards: it counts the visible amounts up from 0 and starts the
 * sounds. ItemAccessoryWinLose is the cell, which looks up its picture, rarity and count by type
 * and id.
 */
using System.Collections;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Ui;

namespace Krelo.MatchUi;

/// <summary>Lists the rewards of a match: gold, experience and souls, below them recipes, materials and event coins. The list is updated each time it is
/// shown.</summary>
public sealed class ControlUIAccessoryWinLose : Widget
{
    /// <summary>
    /// Three plates of 216 at steps of 232 fill the width of 680, and so do seven cells: 6 * 99.3 +
    /// 84 = 679.8.
    /// </summary>
    const float Column = 232, CellSize = 84, CellStep = 99.3f, CellInterval = 0.06f, CountTime = 0.5f;

    public SceneObject itemGold = null!, itemExp = null!, itemGem = null!;
    public ScrollView gridMaterial = null!;
    /// <summary>
    /// A cell is on one of these stacks at a time: active while it is shown, deactive while it
    /// waits to be used again. Recipes have their own pair; the other types share the materials
    /// pair.
    /// </summary>
    public readonly Stack<ItemAccessoryWinLose> listActiveMaterials = [], listActiveRecipes = [], listDeactiveMaterials = [], listDeactiveRecipes = [];

    /// <summary>Whether there are items besides the currencies.</summary>
    public bool HasItems => listActiveMaterials.Count + listActiveRecipes.Count > 0;

    public bool HasCurrencies => itemGold.IsShown || itemExp.IsShown || itemGem.IsShown;

    public void Build()
    {
        itemGold = PutAmount("items/currency/gold_middle");
        itemExp = PutAmount("items/currency/exp_middle");
        itemGem = PutAmount("items/currency/soul_middle");
        // leaves room for the badges above the cells
        gridMaterial = this.Put<ScrollView>("things", new(0, 76, 680, CellSize), v =>
        {
            v.Direction = ScrollDirection.Horizontal;
            v.RowStep = CellStep;
            v.VisibleMargin = 8;
            v.Snap = ScrollSnap.Rows;
        });
    }

    SceneObject PutAmount(string picture)
    {
        var plate = this.Put<Picture>("amount", new(0, 0, 216, 48), p => p.Sprite = Paper.Plate(216, 48, Pigment.White, radius: 16));
        plate.Put<Picture>("coin", new(9, 0, 46, 46), p => p.Name = picture);
        plate.Put<Label>("number", new(66, 0, 140, 48), l => l.Style = new(25, ShrinkToFit: true));
        return plate.Object;
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        InitAndUpdateItems();
        // Comes after the filling, as the list may have been scrolled when it was last shown.
        gridMaterial.ScrollToStart();
    }

    void InitAndUpdateItems()
    {
        // Must come first: CreateItem derives the place of a cell from the number of active ones,
        // so leftovers would push the new cells to the right.
        DestroyAllChilrends();
        if (ManagerModeBase.Instance is not { } match)
        {
            foreach (var entry in new[] { itemGold, itemExp, itemGem }) entry.Hide();
            return;
        }
        float x = 0;
        // x is passed on from plate to plate, so that a missing amount leaves no gap.
        foreach (var (entry, amount) in Amounts(match)) ShowAmount(entry, amount, ref x);

        var found = match.resourceAccessory;
        // Each copy of a recipe gets a cell of its own, without a count. If no recipes were found
        // the list is empty.
        foreach (var (id, count) in found.GetValueOrDefault(TypeResources.Recipes) ?? [])
            for (int i = 0; i < count; i++) CreateItem(TypeResources.Recipes, id, 0, 1);
        // A material gets one cell for all its pieces, with the match's factor on the badge.
        foreach (var (id, count) in found.GetValueOrDefault(TypeResources.Materials) ?? [])
            CreateItem(TypeResources.Materials, id, count, ManagerModeBase.MaterialsFactor);
        // Prizes of type Resources get no cell here; Amounts adds their gold, experience and souls
        // to the plates.
        foreach (var thing in match.Prize)
            if (thing.type != TypeResources.Resources) CreateItem(thing.type, thing.id, thing.value, 1);
        if (match.GetValueResourcesCommon(TypeResourcesValue.EventCoin) is > 0 and var pumpkins)
            CreateItem(TypeResources.Resources, (int)TypeResourcesValue.EventCoin, pumpkins, 1);
    }

    /// <summary>The amounts include the bonus of the end, which is credited together with the purse.</summary>
    (SceneObject Entry, int Amount)[] Amounts(ManagerModeBase match) =>
    [
        (itemGold, match.Found(TypeResourcesValue.Gold) + match.bonusGold + Won(match, TypeResourcesValue.Gold)),
        (itemExp, match.expEndGame + (int)match.WithExpBonuses(match.bonusEXP) + Won(match, TypeResourcesValue.EXP)),
        (itemGem, match.Found(TypeResourcesValue.Soul) + match.bonusSoul + Won(match, TypeResourcesValue.Soul)),
    ];

    static int Won(ManagerModeBase match, TypeResourcesValue currency) =>
        match.Prize.Where(thing => thing.type == TypeResources.Resources && thing.id == (int)currency).Sum(thing => thing.value);

    /// <summary>
    /// Places a plate at x and moves x on only if the plate is shown. With 120 gold, no experience
    /// and 3 souls, gold stands at 0 and souls at 232.
    /// </summary>
    static void ShowAmount(SceneObject entry, int amount, ref float x)
    {
        entry.Show(amount >= 1);
        if (amount < 1) return;
        entry.GetInDescendants<Label>()!.Text = "+" + UtilityGame.ConvertKMT((long)amount);
        entry.Get<Widget>()!.Frame = new(x, 0, 216, 48);
        x += Column;
    }

    void DestroyAllChilrends()
    {
        Rest(listActiveRecipes, listDeactiveRecipes);
        Rest(listActiveMaterials, listDeactiveMaterials);

        // Hides the cells but leaves them in the scroll content, so they can return without being
        // built again.
        static void Rest(Stack<ItemAccessoryWinLose> from, Stack<ItemAccessoryWinLose> to)
        {
            while (from.TryPop(out var cell))
            {
                cell.Object.Hide();
                to.Push(cell);
            }
        }
    }

    public void CreateItem(TypeResources type, int id, int value, int multiplier)
    {
        var (active, spare) = type == TypeResources.Recipes ? (listActiveRecipes, listDeactiveRecipes) : (listActiveMaterials, listDeactiveMaterials);
        // Counted before the new cell is pushed, so the first cell gets place 0. Recipes and
        // materials share one row.
        int place = listActiveMaterials.Count + listActiveRecipes.Count;
        if (!spare.TryPop(out var cell)) cell = gridMaterial.Content.Put<ItemAccessoryWinLose>("thing", new(0, 0, CellSize, CellSize), c => c.Build());
        cell.Frame = new(place * CellStep, 0, CellSize, CellSize);
        cell.UpdateInfo(type, id, value, multiplier);
        // Each cell starts 0.06 seconds after the one before, up to place 7; later ones start
        // together with it, so a long list doesn't keep the player waiting.
        cell.HopIn(WindowAnimation.OpenTime + 0.9f + CellInterval * Math.Min(place, 7));
        active.Push(cell);
        // The gap after the last cell is left out: three cells give 3 * 99.3 - 15.3 = 282.6.
        gridMaterial.Content.Size = new((place + 1) * CellStep - (CellStep - CellSize), CellSize);
    }

    /// <summary>Plays the sounds while the amounts count up.</summary>
    IEnumerator Ring(float at)
    {
        yield return Wait.RealSeconds(at);
        if (itemGold.IsShown) SoundManager.Instance.PlayAudioSE(TypeSoundSE.UpdateGold);
        // The sound of the souls follows that of the gold by 0.25 seconds, half the counting time.
        yield return Wait.RealSeconds(CountTime / 2);
        if (itemGem.IsShown) SoundManager.Instance.PlayAudioSE(TypeSoundSE.UpdateSoul);
    }

    /// <summary>Lets all amounts count up, after a delay in seconds.</summary>
    public void Play(float at)
    {
        Run(Ring(at));
        if (ManagerModeBase.Instance is not { } match) return;
        // Reads the amounts again, while the visibility of the plates dates from the last filling.
        foreach (var (entry, amount) in Amounts(match))
            if (entry.IsShown) entry.GetInDescendants<Label>()!.CountUp(0, amount, CountTime, value => "+" + UtilityGame.ConvertKMT(value)).Delay(at);
    }
}

/// <summary>Cell of a recipe, a material or another item, with its quantity.</summary>
public sealed class ItemAccessoryWinLose : Widget
{
    public int id, quantity, multiplier;
    public TypeResources type;
    public Cell icon = null!;
    public Picture iconRecipe = null!, badge = null!;
    public Label lbMultiplier = null!;

    public void Build()
    {
        icon = this.Put<Cell>("cell", new(0, 0, Width, Height), c => (c.TakesFocus, c.TakesInput) = (false, false));
        iconRecipe = this.Put<Picture>("makes", new(Width / 2 - 17, Height / 2 - 20, 34, 34));
        badge = this.Put<Picture>("badge", new(-6, -6, 32, 20), p => p.Sprite = Paper.Plate(32, 20, Pigment.Vermilion, radius: 8, shade: 2, weight: 2.6f));
        lbMultiplier = badge.Put<Label>("times", new(0, 0, 32, 20), l => l.Style = new(14, Colour: Pigment.White, Align: Align.Centre));
    }

    /// <summary>
    /// Stores the values before UpdateUI, which takes them from the fields. It serves new and
    /// reused cells alike.
    /// </summary>
    public void UpdateInfo(TypeResources type, int id, int quantity, int multiplier)
    {
        this.type = type;
        this.id = id;
        this.quantity = quantity;
        this.multiplier = multiplier;
        UpdateUI();
    }

    void UpdateUI()
    {
        // Undoes what the previous item may have left on a reused cell: it was hidden, and could
        // still carry a badge, a recipe picture or a count.
        Object.Show();
        badge.Object.Hide();
        iconRecipe.Object.Hide();
        icon.Count = "";
        icon.HasStars = type is TypeResources.Recipes or TypeResources.Accessory;
        // A failed lookup is logged here and goes no further, so the remaining rewards are still
        // listed.
        try
        {
            switch (type)
            {
                case TypeResources.Materials:
                    var material = AccessoriesHelper.GetMaterialsData(id);
                    icon.Picture = material.spriteName;
                    icon.Rarity = 0;
                    icon.Count = quantity.ToString();
                    // The count isn't multiplied: 3 pieces with a factor of 2 show 3 and the badge
                    // x2. A factor of 1 needs no badge.
                    if (multiplier <= 1) return;
                    lbMultiplier.Text = "x" + multiplier;
                    badge.Object.Show();
                    return;
                case TypeResources.Recipes:
                    var recipe = AccessoriesHelper.GetRecipesData(id);
                    // The rarity and the small picture come from the accessory that the recipe
                    // makes, as the recipe's own data gives only the main picture here.
                    var makes = AccessoriesHelper.GetAccessoryData(recipe.idAccessory);
                    icon.Picture = recipe.spriteName;
                    icon.Rarity = (int)makes.rarity;
                    iconRecipe.Name = makes.spriteName;
                    iconRecipe.Object.Show();
                    return;
                default:
                    var thing = Reward.Of(new Item(type, id, quantity));
                    icon.Picture = thing.Picture;
                    icon.Rarity = thing.Rarity;
                    icon.Count = thing.Amount;
                    return;
            }
        }
        catch (Exception error)
        {
            Log.Error($"Can't set spritename: {type} : {id}");
            Journal.Error("A found thing can't be shown", error);
        }
    }
}
