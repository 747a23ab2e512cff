using Krelo.Data;
using Krelo.Engine;
using Krelo.MatchUi;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.HeroRooms;

/// <summary>The equipment window: raises weapon, armour, ring and amulet level by level, for gold or souls.</summary>
public sealed class ControlUIUpdateChar : GrowthPanel, IEquipmentWindow
{
    static readonly string[] words = ["weapon", "armour", "ring", "amulet"];

    GearView view = null!;

    static GameManager Hub => GameManager.Instance;
    static IReadOnlyList<EquipmentStat> Pieces => EquipmentStat.All;

    protected override void OnCreate()
    {
        view = Object.Add<GearView>(v => v.Build());
        view.Window.BackButton.Clicked += Close;
        for (int i = 0; i < Pieces.Count; i++)
        {
            var piece = Pieces[i];
            view.Rows[i].RaiseForGold.Clicked += () => OnClickUpgrade(piece.Type, TypeResourcesValue.Gold);
            view.Rows[i].RaiseForSoul.Clicked += () => OnClickUpgrade(piece.Type, TypeResourcesValue.Soul);
        }
        base.OnCreate();
    }

    // ---- displayed content

    protected override void Fill()
    {
        var slot = Hub.GetCurrDataPlayerCreated();
        view.ShowHero(slot.idPlayer, TypedText.Escape(slot.Name ?? ""), HeroUi.CostumeOf(slot), Pieces[0].Look, Pieces[1].Look, Strength());
        for (int i = 0; i < Pieces.Count; i++)
        {
            ShowRow(i, slot.idPlayer);
            view.ShowNext(i, StrengthWith(Pieces[i]));
        }
        // when opened from another window, start with the weakest piece: the player was sent here to improve it
        if (!IsOpened) view.SetInitialFocus(Advice.Weakest(Hub.GetDataPlayerInGamePlay()), wasSent: originPanelType != TypeWindowInMainMenu.None);
    }

    void ShowRow(int index, int hero)
    {
        var piece = Pieces[index];
        var row = view.Rows[index];
        var word = words[index];
        bool isOwn = index < 2;                            // weapon and armour have a name and a picture for each hero
        string key = isOwn ? $"{word}_{hero}_" : word + "_";
        string sign = index switch { 0 => HeroUi.Attack(hero), 1 => HeroUi.Defence, 2 => HeroUi.Health, _ => HeroUi.Critical };
        row.Show(Text(key + piece.Look), $"{Text(word + "_word")}, {HeroUi.Level(piece.Level + 1)}", sign, Gain(piece, ToDisplayed(piece, piece.Value)),
            piece.IsFinished ? Text("best_word_gear") : Gain(piece, ToDisplayed(piece, piece.ValueNext) - ToDisplayed(piece, piece.Value)),
            isOwn ? $"equipment/hero{hero}_{word}_" : $"equipment/all_{word}_", piece.Look,
            LookLevels, [.. Enumerable.Range(0, GearRow.Looks).Select(look => Text(key + look))]);
        row.StatHint = index switch { 0 => Text("attack_word"), 1 => Text("defence_word"), 2 => Text("health_word"),
            _ => UtilityGame.Format(Text("stat_9"), UtilityGame.FormatNumber((long)ToDisplayed(piece, piece.Value))) };
        row.ShowPrices(Cost(piece, TypeResourcesValue.Gold), Cost(piece, TypeResourcesValue.Soul),
            piece.IsHeroReady ? null : UtilityGame.Format(Text("string_need_level_to_upgrade"), piece.Level + 2));
    }

    /// <summary>Converts a stat to the whole number that is displayed. The gain of a level is the difference of two displayed numbers.</summary>
    static int ToDisplayed(EquipmentStat piece, float value) =>
        (int)(piece.Type == EquipmentType.Amulet ? MathF.Round(value * 100, MidpointRounding.AwayFromZero) : value);

    static string Gain(EquipmentStat piece, int number) => piece.Type == EquipmentType.Amulet ? $"+{number}%" : "+" + UtilityGame.FormatNumber(number);

    static Price? Cost(EquipmentStat piece, TypeResourcesValue coin) =>
        !piece.IsFinished && piece.PriceIn(coin) is > 0 and var amount ? Price.In(coin, amount, !piece.IsHeroReady || piece.CanPay(coin)) : null;

    /// <summary>Levels at which the looks begin, counted from 1.</summary>
    static int[] LookLevels =>
        [.. Enumerable.Range(0, GearRow.Looks).Select(look =>
            ObjectDataManager.Instance.equipmentCollection.ListEquipmentDataLevel.FindIndex(row => row.IconId == look) + 1)];

    static HeroStrength Strength()
    {
        var numbers = Hub.GetHeroStat()!;
        return new(numbers[StatType.PhysicalDamage], numbers[StatType.PhysicalDefense], numbers[StatType.Health]);
    }

    /// <summary>Strength of the hero if the piece had one more level. Raises the level only for the calculation, and saves nothing.</summary>
    static HeroStrength StrengthWith(EquipmentStat piece)
    {
        int level = piece.Level;
        piece.Level = piece.LevelNext;
        try { return Strength(); }
        finally { piece.Level = level; }
    }

    // ---- upgrading

    public void OnClickUpgrade(EquipmentType type, TypeResourcesValue coin)
    {
        int index = type - EquipmentType.Weapon;
        var piece = Pieces[index];
        if (piece.IsFinished || !piece.IsHeroReady || piece.PriceIn(coin) is not (> 0 and var price))
            return;
        if (!piece.CanPay(coin))
        {
            PopupManager.Instance.OfferMissing(coin, price);
            return;
        }
        ExpensivePurchase.Confirm(new(TypeResources.Resources, (int)coin, price), Text(words[index] + "_word"), () => Raise(index, coin));
    }

    void Raise(int index, TypeResourcesValue coin)
    {
        var piece = Pieces[index];
        int look = piece.Look;
        if (!piece.Raise(coin)) return;
        AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventUpgradeEquipmentItem, piece.Type.ToString(), piece.LevelNext,
            $"{TypeResources.Resources}_{(int)coin}");
        bool isNewLook = piece.Look != look;
        Stage.Service<Sound>().PlayOnce(isNewLook ? "gilded" : "forge_claim");
        Refresh();
        view.ShowRaised(index, isNewLook);
    }

    /// <summary>Sets the level of all four pieces and saves it.</summary>
    public void SetLevel(int level)
    {
        foreach (var piece in Pieces) piece.Level = level;
        Hub.SaveDataToLocal();
        IsStale = true;
    }
}
