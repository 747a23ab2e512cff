using Krelo.Data;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.HeroRooms;

/// <summary>The wardrobe: costumes for sale for the selected hero, costumes that the player owns, and all costumes.</summary>
public sealed class ControlCostume : AnimatorPanel, ILocalized
{
    const int ForSale = 0, Mine = 1;
    /// <summary>Id of a duplicate of costume 7. It looks the same, so the list of all costumes leaves it out.</summary>
    const int DuplicateCostume = 10;

    WardrobeView view = null!;
    CostumeListController costumeList = null!;
    bool isStale;

    static int Hero => GameManager.Instance.selectedHeroId;
    static ObjectDataManager Tables => ObjectDataManager.Instance;
    static IEnumerable<SkinData> All => Tables.listSkinsData.SelectMany(hero => hero.GetListSkins());

    protected override void OnCreate()
    {
        view = Object.Add<WardrobeView>(v => v.Build());
        costumeList = new(view);
        view.Window.BackButton.Clicked += Close;
        view.Window.Tabs!.Changed += _ => { if (IsOpened) Fill(0); };
        this.RegisterListener(EventID.BuySkinSuccess, (_, _) => FinishPurchase());
        this.RegisterListener(EventID.ChangeSoul, (_, _) => isStale = true);
    }

    public override void OpenPanelOnly()
    {
        if (view.Window.Tabs!.Chosen < 0) view.Window.Tabs.Chosen = ForSale;
        Fill(0);
        base.OpenPanelOnly();
    }

    protected override void OnUpdate()
    {
        if (!isStale || !IsOpened) return;
        isStale = false;
        costumeList.Refresh();
    }

    void ILocalized.OnLocalize() => isStale = true;

    void Fill(int index)
    {
        isStale = false;
        switch (view.Window.Tabs!.Chosen)
        {
            case ForSale: costumeList.Show([.. Tables.GetListSkinData(Hero)
                .Where(skin => !CostumeListController.IsOwned(skin) && CostumeListController.IsSold(skin))
                .OrderBy(skin => skin.Priority)],
                index, CostumeListMode.Buy); break;
            case Mine: costumeList.Show(Owned, index, CostumeListMode.Wear); break;
            default: costumeList.Show([.. All.Where(skin => skin.Id != DuplicateCostume)], index, CostumeListMode.Look); break;
        }
    }

    /// <summary>Owned costumes; those of the selected hero come first.</summary>
    static List<SkinData> Owned => [.. All.Where(CostumeListController.IsOwned).OrderBy(skin => skin.PlayerId != Hero)];

    /// <summary>After a purchase, switches to the owned costumes and selects the new one.</summary>
    void FinishPurchase()
    {
        if (!IsOpened) return;
        var bought = costumeList.Chosen;
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.BuyPackage);
        if (bought != null && CostumeListController.IsOwned(bought))
        {
            view.Window.Tabs!.Chosen = Mine;
            Fill(Math.Max(0, Owned.IndexOf(bought)));
        }
        else Fill(0);
        view.Preview.Celebrate();
    }
}
