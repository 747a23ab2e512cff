/*
 * Shows house adverts and requests to update in the gallery. An exhibit's setup registers services
 * on the current stage and then posts the call that brings up the advert or request, so that call
 * runs after the setup has returned.
 */
using Krelo.Boot;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Gallery;

/// <summary>Adverts, and requests to update the game.</summary>
static class ServiceExhibits
{
    /// <summary>
    /// The film exhibits differ only in the moment of the picture and, for the last two, in the
    /// screen's size.
    /// </summary>
    public static IEnumerable<Exhibit> All =>
    [
        Update("update", 0, 10300),
        Update("update-must", 10300, 10300),
        Film("film", 7),
        Film("film-end", 13.5f),
        Film("film-21x9", 9) with { Size = (1680, 720) },
        Film("film-4x3", 9) with { Size = (1280, 960) },
    ];

    static Exhibit Film(string name, float at) => new("services/" + name, () =>
    {
        CoreParts.Register(Stage.Current);
        Stage.Current.Post(() => Stage.Current.Service<HouseAds>().Show("", _ => { }));
    }) { PictureTime = at, FrameInterval = 1.5f };

    /// <summary>
    /// The local version is 10200. With must 0 and should 10300, only should lies above it; with
    /// both at 10300, both do.
    /// </summary>
    static Exhibit Update(string name, int must, int should) => new("services/" + name, () =>
    {
        var stage = Stage.Current;
        CoreParts.Register(stage);
        UiParts.Register(stage);
        ServiceParts.Register(stage);
        LanguageManager.Instance.SetLanguage(LanguageManager.OfDevice);
        RemoteConfig.Instance.Init();
        stage.Service<Settings>().SetInt(VersionRequired.keyVersionForceUpdateData, must);
        stage.Service<Settings>().SetInt(VersionRequired.keyVersionShouldUpdateData, should);
        var page = new SceneObject("page");
        page.Add<ScreenRoot>();
        page.Put<Scenery>("land", new(0, 0, Screen.MinWidth, Screen.MinHeight), s => { s.Land = "title"; s.Anchors = Edges.All; });
        stage.Post(() => VersionRequired.Make(page).SetLocal(10200));
    }) { FrameInterval = 0.06f };
}
