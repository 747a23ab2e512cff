using Krelo.Ui;

namespace Krelo.HeroRooms;

/// <summary>Base of the windows that upgrade the hero. The content is refreshed after a change of gold, souls, the hero's level or the language.</summary>
public abstract class GrowthPanel : AnimatorPanel, ILocalized
{
    /// <summary>The content must be refreshed in the next update.</summary>
    protected bool IsStale { get; set; }

    /// <summary>Fills the window with the current data. Called by <see cref="Refresh"/>.</summary>
    protected abstract void Fill();

    protected override void OnCreate()
    {
        foreach (var change in new[] { EventID.ChangeGold, EventID.ChangeSoul, EventID.LevelUp })
            this.RegisterListener(change, (_, _) => IsStale = true);
    }

    public override void OpenPanelOnly()
    {
        Refresh();
        base.OpenPanelOnly();
    }

    protected override void OnUpdate()
    {
        if (IsStale && IsOpened) Refresh();
    }

    protected void Refresh()
    {
        IsStale = false;
        Fill();
    }

    void ILocalized.OnLocalize() => IsStale = true;
}
