using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.HeroRooms;

/// <summary>Hero selection: the list of the player's hero slots and the details of the selected one.</summary>
public sealed class ControlSlotPlayer : Component, ILocalized
{
    sealed class LastSelection { public int Slot; }

    /// <summary>Below this screen scale, the list with the details beside it is too small to read, and cards are shown instead.</summary>
    const float MinScale = 0.64f;

    ISlotsView view = null!;
    SceneObject page = null!;
    bool isSmall;
    SelectCharacterData chosen = null!;

    /// <summary>Index of the slot that was played last. It is selected when the player comes back.</summary>
    public static int idSlotOld { get => Stage.Current.Service<LastSelection>().Slot; set => Stage.Current.Service<LastSelection>().Slot = value; }

    static GameManager Hub => GameManager.Instance;
    static List<DataCreatePlayerInfo> Slots => Hub.dataPlayerCreated.listPlayerCreated;

    protected override void OnCreate()
    {
        var manager = SelectCharacterManager.Instance!;
        chosen = manager.Get<SelectCharacterData>()!;
        if (idSlotOld < Slots.Count) chosen.dataPlayer.Index = idSlotOld;
        Build();
        chosen.dataPlayer.changeIndex += ShowHero;
        manager.changeData += Show;
    }

    static bool IsSmallWindow => Stage.Current.Service<Screen>().Scale < MinScale;

    void Build()
    {
        isSmall = IsSmallWindow;
        page = new("page", Object);
        view = isSmall ? page.Add<SlotCardsView>() : page.Add<HeroSlotsView>();
        view.Picked += index => chosen.dataPlayer.Index = index;
        view.Play.Clicked += chosen.ButtonStart;
        view.Delete.Clicked += chosen.ButtonDelete;
        view.NewHero.Clicked += SelectCharacterManager.Instance!.ShowCreate;
        view.Quit.Clicked += SelectCharacterManager.Instance.BackButton;
    }

    /// <summary>Switches between list and cards when the window size has crossed the limit.</summary>
    protected override void OnUpdate()
    {
        if (isSmall == IsSmallWindow) return;
        page.Destroy();
        Build();
        Show();
    }

    protected override void OnEnable()
    {
        Show();
        Stage.Service<WidgetInput>().Focus.Set(view.Play);
    }

    void ILocalized.OnLocalize()
    {
        if (IsActive) Show();
    }

    void Show()
    {
        view.ShowSlots([.. Slots.Select(Of)], UtilityGame.MAX_NUMBER_SLOT);
        view.NewHero.Dot().Count = HeroOffers.HasNew ? -1 : 0;
        ShowHero();
    }

    static HeroSlot Of(DataCreatePlayerInfo slot)
    {
        var gear = HeroUi.GearOf(slot);
        return new(slot.idPlayer, TypedText.Escape(slot.Name ?? ""), slot.LvPlayer + 1, HeroUi.CostumeOf(slot), HeroUi.LookOf(gear[0]),
            HeroUi.LookOf(gear[1]),
            Hub.dataAccount.dataEventLevelChallenges.GetCurrentData()?.createIndexSlot == slot.indexCreate);
    }

    void ShowHero()
    {
        int index = chosen.dataPlayer.Index;
        if (index < 0 || index >= Slots.Count) return;
        var slot = Slots[index];
        view.ShowHero(index, Of(slot), StrengthOf(slot, index), index > 0 ? Of(Slots[index - 1]) : null, index + 1 < Slots.Count ? Of(Slots[index + 1]) : null);
        view.ShowEquipment([.. HeroUi.GearOf(slot).Select((level, i) => Piece(slot.idPlayer, EquipmentType.Weapon + i, level))],
            [Charm(slot, 0), Charm(slot, 1)]);
    }

    static (string, int, int) Piece(int hero, EquipmentType piece, int level)
    {
        int look = HeroUi.LookOf(level);
        return (Hub.GetIcon(piece, hero, look), look, level + 1);
    }

    static HeroStrength StrengthOf(DataCreatePlayerInfo slot, int index)
    {
        var numbers = Hub.GetHeroStat(slot.idPlayer, slot.dataPlayer ?? new(), Hub.GetAccessoryIdAndLevelEquipped(index))!;
        return new(numbers[StatType.PhysicalDamage], numbers[StatType.PhysicalDefense], numbers[StatType.Health]);
    }

    /// <summary>The charm worn in a place of the slot; null if the place is empty or the charm is no longer in the inventory.</summary>
    static (string, int, string)? Charm(DataCreatePlayerInfo slot, int place)
    {
        int worn = place < slot.IdAccessory.Count ? slot.IdAccessory[place] : -1;
        if (worn < 0 || ResourcesUtil.Instance.GetResourceAccessory().Find(item => item.idOnInventory == worn) is not { } item)
            return null;
        var charm = AccessoriesHelper.GetAccessoryData(item.idItem);
        return (charm.spriteName, (int)charm.rarity, charm.NameLocalize);
    }
}
