using Krelo.Data;
using Krelo.Ui;

namespace Krelo.HeroRooms;

/// <summary>Preview of costumes that another window offers, such as a reward or a shop item.</summary>
public sealed class PanelEquipController : AnimatorPanel, ISkinPreview
{
    CostumeListController costumeList = null!;

    protected override void OnCreate()
    {
        var view = Object.Add<WardrobeView>(v => v.Build(hasTabs: false));
        costumeList = new(view);
        view.Window.BackButton.Clicked += Close;
        this.RegisterListener(EventID.BuySkinSuccess, (_, _) => Close());
    }

    public void Show(List<SkinData> skins, int index, bool isPurchase)
    {
        costumeList.Show(skins, index, isPurchase ? CostumeListMode.Buy : CostumeListMode.Look);
        Controller?.OpenPopupAndCloseParent(TypeWindowInMainMenu.SkinEquip);
    }
}
