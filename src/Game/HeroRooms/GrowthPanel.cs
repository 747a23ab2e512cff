using Krelo.Ui;

namespace Krelo.HeroRooms;

/// <summary>A window in which the hero grows. What it shows is written anew when purses, his level or the language have changed.</summary>
public abstract class GrowthPanel : AnimatorPanel, ILocalized
{
    /// <summary>Something that it shows has changed.</summary>
    protected bool IsStale { get; set; }

    /// <summary>Writes everything: see <see cref="Renew"/>.</summary>
    protected abstract void Fill();

    protected override void OnCreate()
    {
        foreach (var change in new[] { EventID.ChangeGold, EventID.ChangeSoul, EventID.LevelUp }) this.RegisterListener(change, (_, _) => IsStale = true);
    }

    public override void OpenPanelOnly()
    {
        Renew();
        base.OpenPanelOnly();
    }

    protected override void OnUpdate()
    {
        if (IsStale && IsOpened) Renew();
    }

    protected void Renew()
    {
        IsStale = false;
        Fill();
    }

    void ILocalized.OnLocalize() => IsStale = true;
}
