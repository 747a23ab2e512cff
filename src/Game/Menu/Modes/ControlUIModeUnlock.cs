/*
 * Shows every feature whose unlocking stage still has no stars on normal difficulty. Closed works
 * the list out afresh on each read, and Fill turns its rows into pictures and texts before the
 * panel opens and when the language changes while it is open.
 */
using Krelo.Data;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>Lists the locked features, and the stages that unlock them.</summary>
public sealed class ControlUIModeUnlock : AnimatorPanel, ILocalized
{
    /// <summary>
    /// Pictures that take precedence over the sprite named in the data row. A feature without an
    /// entry here falls back to that sprite.
    /// </summary>
    static readonly Dictionary<Feature, string> pictures = new()
    {
        [Feature.BlackMarket] = "items/boxes/the-drawer_closed",
        [Feature.Accessory] = "items/charms/sleeping-cat",
        [Feature.Survival] = "items/charms/mothball",
        [Feature.TrickMode] = "theatre/wheel_prize",
        [Feature.PVP] = "items/charms/left-hook",
        [Feature.Ladder] = "items/currency/ladder-point_middle",
        [Feature.Raid] = "items/shop/gold_2",
    };

    ModeUnlockView view = null!;

    /// <summary>All features whose stage isn't won yet.</summary>
    public static List<DataUnlock> Closed =>
        [.. ObjectDataManager.Instance.generalGameData.listDataUnlock.Where(row =>
            PlayerFacts.Instance.GetStarStage(TypeLevelMap.Normal, row.mapId, row.stageRequired) == 0)];

    protected override void OnCreate()
    {
        view = Object.Add<ModeUnlockView>(v => v.Build());
        view.Window.CloseButton.Clicked += Close;
    }

    public override void OpenPanelOnly()
    {
        Fill();
        base.OpenPanelOnly();
    }

    void ILocalized.OnLocalize()
    {
        if (IsOpened) Fill();
    }

    /// <summary>
    /// Map and stage are stored from zero and displayed from one: mapId 0 with stageRequired 4
    /// reads as map 1, stage 5.
    /// </summary>
    void Fill() => view.Show([.. Closed.Select(row => new LockedFeature(pictures.GetValueOrDefault((Feature)row.id, row.spriteName), row.name,
        UtilityGame.Format(Localize.GetLocalizedString("pass_stage_unlock_feature"), row.mapId + 1, row.stageRequired + 1),
        UtilityGame.Format(row.Description, row.levelRequired)))]);
}
