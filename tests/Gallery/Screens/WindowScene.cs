using Krelo.Boot;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Gallery;

/// <summary>Helpers to show a window alone, over a land, to a player who owns some of everything.</summary>
static class WindowScene
{
    public static void Prepare()
    {
        var stage = Stage.Current;
        GameParts.Register(stage);
        TextIcons.Register(stage);
        LanguageManager.Instance.SetLanguage(LanguageManager.OfDevice);
    }

    /// <summary>Creates a page with a land as background.</summary>
    public static SceneObject Open(string land = "title", float along = 0)
    {
        Prepare();
        var page = new SceneObject("page");
        page.Add<ScreenRoot>();
        page.Put<Scenery>("land", new(0, 0, Screen.MinWidth, Screen.MinHeight), s =>
        {
            s.Land = land;
            s.ScrollPosition = along;
            s.Anchors = Edges.All;
        });
        return page;
    }

    /// <summary>A translated text, with values for its placeholders.</summary>
    public static string Text(string key, params object[] values) =>
        values.Length == 0 ? Localize.GetLocalizedString(key) : UtilityGame.Format(Localize.GetLocalizedString(key), values);

    static readonly Dictionary<TypeResourcesValue, long> balances = new()
    {
        [TypeResourcesValue.Gold] = 48_250, [TypeResourcesValue.Soul] = 386, [TypeResourcesValue.Skip] = 24, [TypeResourcesValue.Stamina] = 72,
        [TypeResourcesValue.CoinNormal] = 17, [TypeResourcesValue.CoinVip] = 6, [TypeResourcesValue.EventCoin] = 845, [TypeResourcesValue.LadderPoint] = 365,
    };

    public static long Owned(TypeResourcesValue coin) => balances[coin];

    public static void Fill(BalanceBar purses)
    {
        foreach (var (coin, amount) in balances) purses.Show(coin, amount);
    }
}
