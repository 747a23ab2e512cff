using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>Announces new levels of the hero and their rewards.</summary>
public sealed class ControlUIBonusLevelUp : SharedPopup
{
    BonusLevelUpView view = null!;

    [PublicApi] public UIAniamtionOnOff panelAnim => panel;

    protected internal override void Build()
    {
        view = Object.Add<BonusLevelUpView>(v => v.Build());
        view.Ok.Clicked += Close;
    }

    protected internal override void Back() => Close();

    /// <summary>Opens the popup. If it is open already, its content is updated.</summary>
    public void Open(int lv1, int lv2, (int Stamina, int Soul) paid)
    {
        var needs = PopupNeeds.Instance;
        view.Show(needs.Dress, (lv1, lv2), needs.StrengthAt(Math.Max(lv1 - 1, 0)), needs.StrengthAt(Math.Max(lv2 - 1, 0)), paid);
        if (Manager.Open(this)) Stage.Service<Sound>().Play("level_up", SoundGroup.Effects);
    }

    public void Close() => Manager.Close(this);
    public void OnClickClose() => Close();
}
