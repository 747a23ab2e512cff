/*
 * Puts the HUD of a fight together in code and keeps its widgets in fields that the rest of the
 * class uses. Build has to run before those fields are read: it adds the screen root, binds the
 * input, creates the pieces group and fills it area by area, then calls BuildMode for what a
 * subclass adds. Put places widgets in pieces, while the stick and the action buttons lie in
 * lockMoveTouch. Many icons start hidden and wait for the match state to show them.
 */
using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.MatchUi;

/// <summary>Creates and places the widgets of the HUD.</summary>
public abstract partial class ControlUIModeBase
{
    static readonly Colour clockColour = "#3b2c46", charmColour = "#ffe9a0";
    /// <summary>
    /// The index is the skill slot: entry i belongs to btnSkills[i], so both arrays need the same
    /// length and order.
    /// </summary>
    static readonly string[] skillActions = [InputHandler.SkillFirst, InputHandler.SkillSecond, InputHandler.SkillThird, InputHandler.SkillFourth];

    /// <summary>Parent of all widgets around the fight. Windows lie above it.</summary>
    Group pieces = null!;

    public HurtEdge bloodHurt = null!;
    /// <summary>The touch controls. They are locked while IsOn is false.</summary>
    public TouchControls lockMoveTouch = null!;

    public Portrait IconFaceChar = null!;
    public Bar SliderHpPlayer = null!, SliderEXPPlayer = null!;
    public Label txtHealth = null!, txtExp = null!, txtLevel = null!, txtTime = null!, timeAutoRemaining = null!;

    public Grid grid = null!, cups = null!;
    public BoostIcon[] iconAccessories = null!;
    public BoostIcon iconXP = null!, iconGold = null!, iconPowerAtk = null!, iconPowerDef = null!, iconPowerHp = null!, iconPowerAtkSpeed = null!;
    /// <summary>
    /// Filled by PutPotionIcons with one icon for each lasting potion. The two properties below
    /// throw if they are read before Build has run.
    /// </summary>
    readonly Dictionary<TypeBonusInMap, PotionIcon> potionIcons = [];
    [PublicApi] public PotionIcon iconDef => potionIcons[TypeBonusInMap.Def];
    [PublicApi] public PotionIcon iconAtk => potionIcons[TypeBonusInMap.Atk];

    public CurrencyCounter lbGold = null!, lbSoul = null!;
    public EventCoinUIController eventCoinUI = null!;
    public Button btnPause = null!;
    public ComboBox comboHit = null!;
    public ControlUIAuto autoIcons = null!;
    public OnwardArrow goNext = null!;
    public WindSign imgWind = null!;
    public ArrivalWarning warningSpecial = null!;

    public ActionButton btnIconAttack = null!, btnIconJump = null!;
    public ButtonCoolDown btnIconDash = null!;
    /// <summary>
    /// The length decides how many skill buttons BuildActionButtons creates.
    /// </summary>
    public readonly ButtonCoolDown[] btnSkills = new ButtonCoolDown[4];

    PaperGround? fade;
    string? lastEnemy;
    bool hasBeatenBoss;

    /// <summary>Creates everything that is visible from the start.</summary>
    public void Build()
    {
        Object.Add<ScreenRoot>();
        Controls.Bind(Stage.Service<Input>());
        // The frames in this class are given for a page of the minimum size. The anchors then tell
        // which edges a widget follows on a larger screen.
        var page = new Box(0, 0, Screen.MinWidth, Screen.MinHeight);
        pieces = Object.Put<Group>("pieces", page, g => g.Anchors = Edges.All);
        bloodHurt = pieces.Put<HurtEdge>("hurt", page, h => h.Anchors = Edges.All);
        lockMoveTouch = pieces.Put<TouchControls>("controls", page, t => t.Anchors = Edges.All);
        BuildActionButtons();
        BuildHero();
        BuildBoostIcons();
        BuildPurse();
        // Runs after the shared widgets exist, so an override can use their fields. The special
        // warning is not among them yet.
        BuildMode();
        warningSpecial = PutWarning(0.8f);
    }

    /// <summary>Creates the widgets that only one mode has.</summary>
    protected virtual void BuildMode() { }

    /// <summary>
    /// The anchors are set before setUp runs, so a caller can still replace them in its callback.
    /// </summary>
    protected T Put<T>(string name, Box frame, Edges edges, Action<T>? setUp = null) where T : Widget, new() => pieces.PutOnPage<T>(name, frame, w =>
    {
        w.Anchors = edges;
        setUp?.Invoke(w);
    });

    protected T PutTop<T>(string name, Box frame, Action<T>? setUp = null) where T : Widget, new() => Put(name, frame, Edges.Top, setUp);

    void BuildActionButtons()
    {
        // it ends above the buttons, so that a click that misses one does nothing
        lockMoveTouch.PutOnPage<FieldClickArea>("field", new(0, 0, Screen.MinWidth, ActionButtonLayout.Place(0).Y), a => a.Anchors = Edges.All);
        lockMoveTouch.PutOnPage<Picture>("ledge", ActionButtonLayout.Ledge, p =>
        {
            p.Sprite = HudArt.Ledge(ActionButtonLayout.Ledge.Width);
            p.Fit = PictureFit.Native;
            p.Anchors = Edges.Bottom;
        });
        lockMoveTouch.PutOnPage<TouchStick>("stick", ActionButtonLayout.Stick, s => s.Anchors = Edges.Bottom);
        // Counts the buttons placed so far, and so decides where the next one goes: attack gets
        // place 0, jump 1, dash 2 and the skills 3 to 6. Changing the order of the calls below
        // moves the buttons on the screen.
        int placed = 0;
        T PutActionButton<T>(string name, Action<T> setUp) where T : Widget, new() => lockMoveTouch.PutOnPage<T>(name, ActionButtonLayout.Place(placed++), w =>
        {
            w.Anchors = Edges.Bottom;
            setUp(w);
        });
        // The inner assignment also yields the action name, so the button and its key chip can't
        // get different ones.
        btnIconAttack = PutActionButton<ActionButton>("attack", b => KeyChip.PutOn(b, b.Action = InputHandler.AttackActionName));
        btnIconJump = PutActionButton<ActionButton>("jump", b =>
        {
            b.Colour = Pigment.Malachite;
            KeyChip.PutOn(b, b.Action = InputHandler.JumpActionName);
        });
        btnIconDash = PutActionButton<ButtonCoolDown>("dash", b => b.Build(InputHandler.DashActionName, Pigment.Ochre));
        for (int i = 0; i < btnSkills.Length; i++)
            btnSkills[i] = PutActionButton<ButtonCoolDown>("skill", b =>
            {
                // The callback captures the loop variable itself, so it has to run before i moves
                // on. Run after the loop, it would read index 4 of a four-entry array.
                b.Build(skillActions[i], Pigment.Slate);
                b.btnSkill.FillsButton = true;
                b.ReadySound = "skill_ready";
                // Skill buttons start locked and have no picture until a skill is assigned to
                // them.
                b.InitButton(isLock: true, imgBtn: null);
            });
    }

    void BuildHero()
    {
        SliderHpPlayer = Put<Bar>("health", new(104, 30, 264, 26), Edges.UpperLeft);
        txtHealth = Put<Label>("health left", new(110, 30, 264, 26), Edges.UpperLeft, l => l.Style = MenuText.Tag(17));
        SliderHpPlayer.Object.Add<EffectHealthBar>(e =>
        {
            e.health = SliderHpPlayer;
            // Shakes the bar by 2 units sideways for 0.12 seconds. The tween is created anew at
            // each call of anima.
            e.anima = () => Tween.Shake(SliderHpPlayer.Object, new(2, 0), 0.12f);
        });
        SliderEXPPlayer = Put<Bar>("experience", new(104, 61, 216, 14), Edges.UpperLeft, b => b.Colour = Pigment.Sky);
        txtExp = Put<Label>("percent", new(326, 59, 90, 20), Edges.UpperLeft, l => l.Style = MenuText.Tag(14, Align.Left));
        IconFaceChar = Put<Portrait>("face", new(24, 20, 92, 92), Edges.UpperLeft);
        // The plate is drawn at 38 by 28, the size of its frame, so change both together.
        var plate = Put<Picture>("level", new(51, 98, 38, 28), Edges.UpperLeft, p => p.Sprite = Paper.Plate(38, 28, Pigment.Indigo, radius: 12));
        // Put on the plate, so the frame counts from the plate's corner and not from the page's.
        txtLevel = plate.Put<Label>("number", new(2, 0, 34, 28), l => l.Style = HudText.OutlinedStyle(18, outlineWidth: 0));
    }

    void BuildBoostIcons()
    {
        // The width fits eight icons exactly: 8 * 32 + 7 * 6 = 298. That is the number created
        // below, two charms and six boosts, so another icon needs a wider grid or smaller cells.
        grid = Put<Grid>("help", new(104, 88, 298, 32), Edges.UpperLeft, g =>
        {
            g.Pivot = default;
            g.CellSize = new(32);
            g.Gap = new(6);
            g.Columns = 0;
        });
        // The icons enter the grid in the order of these calls. The charms have no picture yet,
        // since InitIconsAccessory sets it from the hero's data.
        iconAccessories = [PutBoostIcon("charm", "", charmColour), PutBoostIcon("charm", "", charmColour)];
        // Gold and experience get no hint here because theirs contains the ratio, which ShowRatio
        // fills in.
        iconGold = PutBoostIcon("gold", "items/currency/gold_small");
        iconXP = PutBoostIcon("experience", "items/currency/exp_small");
        iconPowerAtk = PutBoostIcon("attack", "items/dumplings/hot-dumpling", hint: "hot_dumpling_hint");
        iconPowerHp = PutBoostIcon("health", "items/dumplings/big-dumpling", hint: "big_dumpling_hint");
        iconPowerAtkSpeed = PutBoostIcon("speed", "items/dumplings/quick-dumpling", hint: "quick_dumpling_hint");
        iconPowerDef = PutBoostIcon("defence", "items/dumplings/old-dumpling", hint: "old_dumpling_hint");

        // Three cells fill the width: 3 * 36 + 2 * 8 = 124.
        cups = Put<Grid>("cups", new(102, 128, 124, 36), Edges.UpperLeft, g =>
        {
            g.Pivot = default;
            g.CellSize = new(36);
            g.Gap = new(8);
            g.Columns = 0;
        });
        PutPotionIcons(cups, potionIcons, isOwn: true);
        // The status effects use the same row as the potions, so both kinds of icon share its
        // space.
        cups.Object.Add<StatusEffectIcons>(s => s.Build(cups));
    }

    /// <summary>
    /// Creates a hidden icon in the grid. Without a ground it gets the paper colour, and without a
    /// hint it has none.
    /// </summary>
    BoostIcon PutBoostIcon(string name, string picture, Colour? ground = null, string? hint = null) => grid.Put<BoostIcon>(name, new(0, 0, 32, 32), s =>
    {
        s.Picture = picture;
        s.Ground = ground ?? Pigment.Paper;
        s.Hint = hint == null ? null : HudText.Of(hint);
        s.Object.Hide();
    });

    /// <param name="isOwn">True for the player's potions, which explain their effect in a hint.</param>
    protected static void PutPotionIcons(Grid row, Dictionary<TypeBonusInMap, PotionIcon> signs, bool isOwn)
    {
        // Enters each icon in signs under its potion kind, which is how ShowPotionIcon finds it
        // later. The caller supplies row and dictionary, so another row can be filled in the same
        // way.
        foreach (var kind in PotionKind.Lasting)
            signs[kind] = row.Put<PotionIcon>("cup", new(0, 0, 36, 36), s =>
            {
                s.Picture = PotionKind.Of(kind).Drawing;
                if (isOwn) s.Hint = HudText.Of(PotionKind.Of(kind).MessageKey);
                s.Object.Hide();
            });
    }

    protected static void ShowPotionIcon(Grid row, Dictionary<TypeBonusInMap, PotionIcon> signs, TypeBonusInMap kind, bool isActive)
    {
        // A bonus without an icon in this row is ignored, and the row stays as it is.
        if (!signs.TryGetValue(kind, out var sign)) return;
        // Begin gets the full duration from the potion's data, whatever time was left on the icon
        // before.
        if (isActive) sign.Begin(ObjectDataManager.Instance.GetDataPotion(kind).duration);
        else sign.Object.Hide();
        // Showing or hiding an icon changes which cells are taken, so the row is laid out again.
        row.Arrange();
    }

    void BuildPurse()
    {
        eventCoinUI = Put<EventCoinUIController>("pumpkins", new(872, 28, 84, 28), Edges.UpperRight, p => p.Build("items/currency/pumpkin_small", 36));
        // The event coins stay hidden until other code shows them, unlike gold and cinnabar, which
        // are visible at once.
        eventCoinUI.Object.Hide();
        lbGold = Put<CurrencyCounter>("gold", new(976, 28, 112, 28), Edges.UpperRight, p => p.Build("ui/coin_gold"));
        lbSoul = Put<CurrencyCounter>("cinnabar", new(1108, 28, 84, 28), Edges.UpperRight, p => p.Build("ui/coin_soul"));
        btnPause = Put<Button>("pause", new(1204, 16, 52, 52), Edges.UpperRight, b =>
        {
            b.Shape = ButtonShape.Round;
            b.Colour = Pigment.Slate;
            b.Icon = "pause-button";
            b.TakesFocus = false;
        });
        // Match is read at the click and not now, so the HUD can be built before there is a match.
        // Without one the click does nothing.
        btnPause.Clicked += () => Match?.PauseGame();
        comboHit = Put<ComboBox>("combo", new(1080, 92, 164, 110), Edges.UpperRight, c => c.Build());

        var clock = PutTop<Picture>("clock", new(556, 16, 168, 42), p =>
        {
            p.Sprite = Paper.Swash(168, 42, clockColour, seed: 3);
            p.Fit = PictureFit.Native;
        });
        txtTime = clock.Put<Label>("time", new(12, 1, 140, 42), l => l.Style = HudText.OutlinedStyle(28, outlineWidth: 0));

        // The handlers are assigned before Build, and the switches start as inactive. CheckAuto
        // brings them up to date later.
        autoIcons = Put<ControlUIAuto>("auto", new(28, 196, 56, 142), Edges.Left, a =>
        {
            (a.ClickAutoAttack, a.ClickAutoSkill) = (ClickAutoAttack, ClickAutoSkill);
            a.Build();
            a.DeActiveAuto();
        });
        timeAutoRemaining = Put<Label>("auto time", new(24, 344, 64, 20), Edges.Left, l => l.Style = MenuText.Tag(15));
        // ShowBoughtTime decides when this label appears.
        timeAutoRemaining.Object.Hide();
        // beside the buttons, because at the top it would cover falling potions
        imgWind = Put<WindSign>("wind", new(970, 660, 240, 34), Edges.Bottom, w => w.Object.Hide());
        goNext = Put<OnwardArrow>("onward", new(856, 280, 148, 100), Edges.Right, o => o.Build());
    }

    /// <summary>
    /// The size scales the whole banner: 0.8 shows the 640 wide frame 512 wide, and boss modes pass
    /// 1 for their own warning.
    /// </summary>
    protected ArrivalWarning PutWarning(float size) => PutTop<ArrivalWarning>("warning", new(318, 138, 640, 112), w =>
    {
        w.Build();
        w.Object.Scale = new(size);
    });
}
