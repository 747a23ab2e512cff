/*
 * Draws one stage of a campaign map as a round button and turns a click on it into a StageRequest.
 * OnCreate builds the child widgets once without positions; UpdateInfo then fills in the stage's
 * data, places them and ends with SetNumStar and CheckShowPoint, which also work alone to refresh
 * stars or pointer. A click passes from ClickStart to RequestSelectMap, which raises Requested
 * with texts and rewards. Paint draws the way to the next stage from lineConnect and isLastMap,
 * which UpdateInfo leaves untouched, and from the stars last set.
 */
using System.Numerics;
using Krelo.Engine;
using Krelo.Modes;

namespace Krelo.Menu;

/// <summary>What the player is asked about before a stage begins.</summary>
public sealed record StageRequest(TypeLevelMap Difficulty, int MapId, int StageId, string Title, string Description, float Gold, float Exp, int Stamina);

/// <summary>A stage on the map of its land: a seal with its number, the stars that were won, and the way to the next one.</summary>
public sealed class LevelMapSelect : Widget
{
    /// <summary>
    /// Diameters of the three kinds of seal come first. Boss, the largest, is also the side of the
    /// whole widget.
    /// </summary>
    const float Ordinary = 98, Special = 108, Boss = 150, StarSize = 30, Mark = 40, Dab = 9, BetweenDabs = 20;
    const int Stars = 3;

    /// <summary>Stars are painted in the colour of their difficulty.</summary>
    static readonly Dictionary<TypeLevelMap, Colour> paints = new()
    {
        [TypeLevelMap.Normal] = Colour.White, [TypeLevelMap.Hard] = Pigment.Cloud, [TypeLevelMap.Extreme] = "#8fe0a8", [TypeLevelMap.Nightmare] = "#ff8a6a", [TypeLevelMap.Hell] = "#c79bff",
    };

    readonly List<Picture> starsSprite = [];
    Button seal = null!;
    Label txtNameState = null!;
    Picture lbSpecial = null!, lbPoint = null!;
    /// <summary>
    /// Created by the first Paint that needs them and then reused, so a stage that is never won
    /// makes only the dry one.
    /// </summary>
    Sprite? dry, wet;

    public int mapId { get; private set; }
    public int stageId { get; private set; }
    public TypeLevelMap typeMap { get; private set; }
    public bool isUnlock { get; private set; }
    public int numberStar { get; private set; }
    /// <summary>No way leads on from here.</summary>
    public bool isLastMap { get; set; }
    /// <summary>Where the next stage lies, seen from this one.</summary>
    public Vector2 lineConnect { get; set; }

    /// <summary>The player wants to know more about the stage; it opens on the hardest difficulty that he has won.</summary>
    public event Action<StageRequest>? Requested;

    static MapLevelManager Maps => MapLevelManager.Instance;
    static string Text(string key) => Localize.GetLocalizedString(key);

    /// <summary>
    /// The widget is 150 by 150 for every kind of stage, so its centre, from which the parts and
    /// the way are measured, stays put when UpdateInfo changes the seal's size.
    /// </summary>
    protected override void OnCreate()
    {
        (Width, Height) = (Boss, Boss);
        seal = this.Put<Button>("seal", default, b => b.Shape = ButtonShape.Round);
        seal.Clicked += ClickStart;
        txtNameState = this.Put<Label>("number", default, l => l.Style = new(26, Face.Display, Pigment.White, Pigment.Ink, 4, Align.Centre));
        for (int i = 0; i < Stars; i++) starsSprite.Add(this.Put<Picture>("star", default));
        lbSpecial = this.Put<Picture>("special", default, p => p.Sprite = Paper.Round(Mark, Pigment.Gold));
        lbSpecial.Put<Picture>("helm", new(7, 7, Mark - 14, Mark - 14), p => p.Sprite = Paper.Icon("visored-helm", Mark - 14));
        lbPoint = this.Put<Picture>("here", default, p => p.Sprite = Paper.Pointer());
    }

    /// <summary>
    /// The fields are assigned first because the last two calls read them: SetNumStar shows stars
    /// only if isUnlock is set, and CheckShowPoint compares mapId and stageId. Boss takes
    /// precedence over special in size, colour and badge. Ids count from 0, so map 0, stage 4 reads
    /// "1-5".
    /// </summary>
    public void UpdateInfo(TypeLevelMap typeMap, int mapId, int stageId, int numberStar, bool isUnlock, bool isBoss, bool isSpecial)
    {
        (this.typeMap, this.mapId, this.stageId, this.isUnlock) = (typeMap, mapId, stageId, isUnlock);
        float size = isBoss ? Boss : isSpecial ? Special : Ordinary;
        var middle = new Vector2(Width, Height) / 2;
        Place(seal, middle, size, size);
        (seal.Colour, seal.IsGrey) = (isBoss ? Pigment.Vermilion : isSpecial ? Pigment.Plum : Pigment.Indigo, !isUnlock);
        seal.Icon = !isUnlock ? "lock" : isBoss ? "visored-helm" : numberStar > 0 ? "tick" : "crossed-sabres";
        txtNameState.Text = $"{mapId + 1}-{stageId + 1}";
        Place(txtNameState, middle + new Vector2(0, size * 0.36f), size, 34);
        // The stars sit at -30, 0 and 30 from the middle, the centre one 6 further out, which
        // gives a shallow arc.
        for (int i = 0; i < Stars; i++)
            Place(starsSprite[i], middle + new Vector2((i - 1) * StarSize, size / 2 + (i == 1 ? 24 : 18)), StarSize, StarSize);
        Place(lbSpecial, middle + new Vector2(size * 0.36f, -size * 0.36f), Mark, Mark);
        Place(lbPoint, middle - new Vector2(0, size / 2 + 30), 36, 60);
        lbSpecial.Object.Show(isSpecial && !isBoss);
        SetNumStar(numberStar, typeMap);
        CheckShowPoint();
    }

    static void Place(Widget what, Vector2 middle, float width, float height) => what.Frame = new(middle.X - width / 2, middle.Y - height / 2, width, height);

    /// <summary>
    /// Stores the count that Paint uses for the way. levelMap only picks the colour of won stars
    /// and leaves typeMap as it is; a difficulty without a paint falls back to white.
    /// </summary>
    public void SetNumStar(int numStar, TypeLevelMap levelMap)
    {
        numberStar = numStar;
        for (int i = 0; i < Stars; i++)
        {
            starsSprite[i].Sprite = Paper.Star(StarSize, i < numStar);
            starsSprite[i].Tint = i < numStar ? paints.GetValueOrDefault(levelMap, Colour.White) : Colour.White;
            starsSprite[i].Object.Show(isUnlock);
        }
    }

    /// <summary>Marks the stage where the player is in the campaign.</summary>
    public void CheckShowPoint() => lbPoint.Object.Show((mapId, stageId) == (Maps.mapProcessing, Maps.stageProcessing));

    public void ClickStart()
    {
        // A locked stage ignores the click, except in test mode.
        if (!isUnlock && !Profile.GameManager.Instance.isTest) return;
        (Maps.mapIdSelected, Maps.stageIdSelected) = (mapId, stageId);
        // Selection and mode are set before the request goes out, so listeners already find them
        // in place.
        ModeManager.Instance.CurrentModePlay = TypeMode.PVEMode;
        RequestSelectMap(Maps.GetLevelMapMaxPass(mapId, stageId), mapId, stageId);
    }

    /// <summary>
    /// The difficulty's row multiplies the stage's base gold and experience; one beyond the table
    /// uses row 0, so the table must not be empty. Stages 0 to 5 share description group 0, later
    /// ones group 1.
    /// </summary>
    public void RequestSelectMap(TypeLevelMap typeMap, int level, int stageId)
    {
        var stage = Maps.GetDataStageRaw(level, stageId);
        var rows = Data.ObjectDataManager.Instance.listDataGameDifficult;
        int row = UtilityGame.GetTypeMapId(typeMap);
        var pay = rows[row < rows.Count ? row : 0];
        Requested?.Invoke(new(typeMap, level, stageId, Text("map_name_" + level), Text($"stage_description_map_{level}_group_{(stageId > 5 ? 1 : 0)}"),
            pay.bonusGold * stage.rwGold, pay.bonusExp * stage.rwExp, stage.stamina));
    }

    public static void ShowDialogComingSoon() => PopupManager.Instance.OpenNotification(Text("notification_sorry_boss_4"));

    /// <summary>The way on: dabs of paint, bright as soon as the stage is won.</summary>
    protected override void Paint(Painter painter, in Matrix3x2 place)
    {
        if (isLastMap || lineConnect == default) return;
        var dab = numberStar > 0 ? wet ??= Paper.Splash(Dab, Dab * 1.2f, 7, Pigment.Gold) : dry ??= Paper.Splash(Dab, Dab * 1.2f, 7, Pigment.Cloud);
        float length = lineConnect.Length();
        // Leaves a gap at both ends for the seals, reckoned from an ordinary one. With a length of
        // 200, dabs lie at 58.8, 78.8, 98.8, 118.8 and 138.8, as the limit is 146.1; below about
        // 113 none is drawn.
        for (float along = Ordinary * 0.6f; along < length - Ordinary * 0.55f; along += BetweenDabs)
            painter.Draw(dab, Matrix3x2.CreateTranslation(Area.Centre + lineConnect * (along / length) - new Vector2(Dab * 1.2f)) * place, Tint);
    }
}
