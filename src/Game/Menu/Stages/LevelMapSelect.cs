/*
 * Shows a stage on the campaign map and turns a click on it into a request for the window before
 * the match. The owner calls UpdateInfo to fill the widget and sets isLastMap and lineConnect,
 * from which Paint draws the dots to the next stage. ClickStart records the selection, lets
 * NextFight choose a difficulty and raises Requested with a StageRequest. That record gathers the
 * texts, the bonus rewards and the stamina price from the stage and difficulty tables.
 */
using System.Numerics;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>What the window before a stage shows.</summary>
public sealed record StageRequest(TypeLevelMap Difficulty, int MapId, int StageId, string Title, string Description, float Gold, float Exp, int Stamina)
{
    public static StageRequest Of(TypeLevelMap typeMap, int map, int stageId)
    {
        var stage = MapLevelManager.Instance.GetDataStageRaw(map, stageId);
        var rows = Data.ObjectDataManager.Instance.listDataGameDifficult;
        int row = UtilityGame.GetTypeMapId(typeMap);
        // A difficulty without a row of its own falls back to the first row: with 3 rows, index 4
        // uses row 0.
        var pay = rows[row < rows.Count ? row : 0];
        // The title is the name of the map, not of the stage. The rewards are the bonus factors
        // times the base amounts and keep their fractions, so 1.5 * 25 stays 37.5.
        return new(typeMap, map, stageId, Localize.GetLocalizedString("map_name_" + map), DescriptionOf(map, stageId),
            pay.bonusGold * stage.rwGold, pay.bonusExp * stage.rwExp, stage.stamina);
    }

    /// <summary>Returns the description of a stage: its own, or that of its half of the map.</summary>
    public static string DescriptionOf(int map, int stage) => Localize.GetLocalizedString($"stage_text_{map}_{stage}") is { Length: > 0 } own ? own
        : Localize.GetLocalizedString($"stage_description_map_{map}_group_{(stage > 5 ? 1 : 0)}");
}

/// <summary>A stage on the campaign map: a button with its number, its stars, and the path to the next stage.</summary>
public sealed class LevelMapSelect : Widget
{
    const float NormalSize = 62, SpecialSize = 66, BossSize = 72, StarSize = 22, Mark = 26, DotSize = 5, DotSpacing = 17, Side = 246;
    const int Stars = 3;

    /// <summary>Colours of the stars on higher difficulties.</summary>
    static readonly Dictionary<TypeLevelMap, Colour> starColours = new()
    {
        [TypeLevelMap.Hard] = "#5fb2f2", [TypeLevelMap.Extreme] = "#5fd08a", [TypeLevelMap.Nightmare] = "#ff7a55", [TypeLevelMap.Hell] = "#c08cff",
    };

    /// <summary>Returns the drawing of a star that was won, or of a missing one.</summary>
    public static Sprite StarOf(TypeLevelMap level, float size, bool won) =>
        won && starColours.TryGetValue(level, out var ink) ? Paper.StarOf(size, ink) : Paper.Star(size, won);

    readonly List<Picture> starsSprite = [];
    Button stageButton = null!;
    Label txtNameState = null!, txtName = null!;
    Picture lbSpecial = null!, blot = null!;
    /// <summary>
    /// Paint creates each dot on first use and keeps it, so that it isn't made anew for every
    /// frame.
    /// </summary>
    Sprite? unpaintedDot, paintedDot;
    /// <summary>
    /// Remembers the last state, so that the breathing starts only when the highlight is switched
    /// on, not on every refresh.
    /// </summary>
    bool isHighlighted;

    public int mapId { get; private set; }
    public int stageId { get; private set; }
    public TypeLevelMap typeMap { get; private set; }
    public bool isUnlock { get; private set; }
    public int numberStar { get; private set; }
    /// <summary>Whether it is the last stage, which has no path.</summary>
    public bool isLastMap { get; set; }
    /// <summary>Position of the next stage, relative to this one.</summary>
    public Vector2 lineConnect { get; set; }

    /// <summary>The button of the stage.</summary>
    public Button StageButton => stageButton;

    /// <summary>Raised when the stage is clicked, with the highest difficulty that was won there and isn't too hard for the hero.</summary>
    public event Action<StageRequest>? Requested;

    static MapLevelManager Maps => MapLevelManager.Instance;

    protected override void OnCreate() => Build();

    void Build()
    {
        // Both OnCreate and UpdateInfo call this, in either order. Without the check a second call
        // would add all children again and attach the click handler twice.
        if (stageButton != null) return;
        (Width, Height) = (Side, BossSize);
        // Frames stay at their default here, because they depend on the size of the button, which
        // UpdateInfo knows.
        for (int i = 0; i < Stars; i++) starsSprite.Add(this.Put<Picture>("star", default));
        blot = this.Put<Picture>("blot", default, p => p.Fit = PictureFit.Native);
        stageButton = this.Put<Button>("seal", default, b => b.Shape = ButtonShape.Round);
        stageButton.Clicked += ClickStart;
        txtNameState = stageButton.Put<Label>("number", default, l =>
            l.Style = new(20, Face.Display, Pigment.White, Pigment.Ink, OutlineWidth: 3.2f, Align.Centre));
        txtName = this.Put<Label>("name", default, l => l.Style = new(16, Colour: Pigment.White, Outline: Pigment.Ink, OutlineWidth: 2.6f, ShrinkToFit: true));
        lbSpecial = stageButton.Put<Picture>("special", default, p => p.Sprite = Paper.Round(Mark, Pigment.Gold));
        lbSpecial.Put<Picture>("helm", new(4, 4, Mark - 8, Mark - 8), p => p.Sprite = Paper.Icon("visored-helm", Mark - 8));
    }

    /// <summary>
    /// Can be called again for the same widget, since it sets every frame, text and colour that
    /// depends on the stage.
    /// </summary>
    public void UpdateInfo(TypeLevelMap typeMap, int mapId, int stageId, int numberStar, bool isUnlock, bool isBoss, bool isSpecial)
    {
        Build();
        this.typeMap = typeMap;
        this.mapId = mapId;
        this.stageId = stageId;
        this.isUnlock = isUnlock;
        // A stage that is both boss and special counts as a boss, here as well as in the colour
        // and the special mark below.
        float size = isBoss ? BossSize : isSpecial ? SpecialSize : NormalSize;
        stageButton.Frame = new(0, (Height - size) / 2, size, size);
        // The blot shares its centre with the button and reaches beyond it: for a normal stage 62
        // * 0.82 is about 51 from the centre, against a button radius of 31.
        float reach = size * 0.82f;
        blot.Frame = new(size / 2 - reach, Height / 2 - reach, 2 * reach, 2 * reach);
        blot.Sprite = Paper.Splash(size * 0.62f, reach, fingers: 17, Pigment.Gold, seed: 9);
        // A stage without stars is vermilion whatever its kind. The kind shows in the colour only
        // after a win.
        stageButton.Colour = numberStar == 0 ? Pigment.Vermilion : isBoss ? Pigment.Madder : isSpecial ? Pigment.Plum : Pigment.Indigo;
        stageButton.IsDisabled = !isUnlock;
        stageButton.DisabledReason = isUnlock ? null : UtilityGame.UnlockCondition(mapId, stageId);
        txtNameState.Frame = new(0, 0, size, size);
        // Ids count from 0 but are shown from 1, so map 0, stage 4 reads 1-5.
        txtNameState.Text = $"{mapId + 1}-{stageId + 1}";
        txtNameState.Style = txtNameState.Style with { Size = isBoss ? 24 : 20, Colour = isUnlock ? Pigment.White : Pigment.OffText,
            OutlineWidth = isUnlock ? 3.2f : 0 };
        // Name and stars start 6 to the right of the button. For a normal stage that is 68, which
        // leaves 246 - 68 - 22 = 156 for the name and puts the stars at 68, 91 and 114.
        float beside = size + 6;
        txtName.Frame = new(beside, Height / 2 - 25, Side - beside - 22, 22);             // leaves room for the highlight of the next stage
        txtName.Text = Text($"stage_name_{mapId}_{stageId}");
        txtName.Object.Show(isUnlock);
        for (int i = 0; i < Stars; i++) starsSprite[i].Frame = new(beside + i * (StarSize + 1), Height / 2, StarSize, StarSize);
        lbSpecial.Frame = new(size - Mark * 0.8f, -Mark * 0.2f, Mark, Mark);
        lbSpecial.Object.Show(isSpecial && !isBoss && isUnlock);
        // Has to follow the assignment of isUnlock above, because it hides the stars of a locked
        // stage.
        SetNumStar(numberStar, typeMap);
        CheckShowPoint();
    }

    /// <summary>
    /// Also decides how Paint draws the path, which is bright from the first star on. With 2 stars
    /// the first two pictures are won and the third is a faded, missing one.
    /// </summary>
    public void SetNumStar(int numStar, TypeLevelMap levelMap)
    {
        numberStar = numStar;
        for (int i = 0; i < Stars; i++)
        {
            starsSprite[i].Sprite = StarOf(levelMap, StarSize, i < numStar);
            starsSprite[i].Tint = Colour.White.Fade(i < numStar ? 1 : 0.8f);
            starsSprite[i].Object.Show(isUnlock);
        }
    }

    /// <summary>Highlights the stage if it is the one that the player has reached.</summary>
    public void CheckShowPoint() => Highlight((mapId, stageId) == (Maps.mapProcessing, Maps.stageProcessing));

    public void Highlight(bool now)
    {
        if (now && !isHighlighted) stageButton.Breathe(0.07f);
        blot.Object.Show(now);
        isHighlighted = now;
    }

    public void ClickStart()
    {
        // A locked stage reacts only in test mode.
        if (!isUnlock && !Profile.GameManager.Instance.isTest) return;
        (Maps.mapIdSelected, Maps.stageIdSelected) = (mapId, stageId);
        ModeManager.Instance.CurrentModePlay = TypeMode.PVEMode;
        // Starts from the highest difficulty won and steps down while the hero's power isn't
        // enough for it, but not below Normal.
        RequestSelectMap(NextFight.SuitableDifficulty(Maps.GetLevelMapMaxPass(mapId, stageId), mapId, stageId), mapId, stageId);
    }

    public void RequestSelectMap(TypeLevelMap typeMap, int level, int stageId) => Requested?.Invoke(StageRequest.Of(typeMap, level, stageId));

    [PublicApi] public static void ShowDialogComingSoon() => PopupManager.Instance.OpenNotification(Text("notification_sorry_boss_4"));

    /// <summary>Paints the path: dots that are bright when the stage is won.</summary>
    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        // A lineConnect that was left at zero means that no next stage is known, so nothing is
        // drawn.
        if (isLastMap || lineConnect == default) return;
        var dab = numberStar > 0
            ? paintedDot ??= Paper.Splash(DotSize, DotSize * 1.2f, fingers: 7, Pigment.Gold)
            : unpaintedDot ??= Paper.Splash(DotSize, DotSize * 1.2f, fingers: 7, Pigment.Cloud);
        // beside the stars, below the name
        float from = NormalSize + (isUnlock ? Stars * (StarSize + 1) + 20 : 18), to = lineConnect.X - 10, y = isUnlock ? 11 : 0;
        // Only the X of lineConnect counts, so the path is level. An unlocked stage starts it at
        // 62 + 3 * 23 + 20 = 151. With the next stage at 246 it ends before 236, which gives dots
        // at 151, 168, 185, 202 and 219. If the next stage is too near, there are none.
        for (float x = from; x < to; x += DotSpacing)
            painter.Draw(dab, Matrix3x2.CreateTranslation(Area.X + x - DotSize, Area.Centre.Y + y - DotSize * 1.2f) * transform,
                Tint.Fade(numberStar > 0 ? 1 : 0.5f));
    }
}
