/*
 * Supplies the gallery with pictures of the match HUD and of the windows that open over it. Show
 * makes a bare ControlUIPVE over a still landscape through Hud, then hands it to a method such as
 * Calm or Boss, which sets signs, bars and texts by hand. After starts a campaign match and leaves
 * its action in the AfterWait service, from which the Then component takes it a second later;
 * Trial goes the same way with another mode. On both paths the action runs later than the build,
 * when the HUD or the manager it needs is there.
 */
using Krelo.Boot;
using Krelo.Core;
using Krelo.Engine;
using Krelo.MatchUi;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Gallery;

/// <summary>The HUD of a match and its windows, without a fight.</summary>
static class MatchScreens
{
    /// <summary>
    /// Each read makes a new set of exhibits, and nothing is built until the action of an exhibit
    /// runs. A `with` after Show replaces only what it names: hud/boss takes its picture at 1
    /// instead of 1.6 but keeps the frame interval of 0.06.
    /// </summary>
    public static IEnumerable<Exhibit> All =>
    [
        .. InAspectRatios("hud/calm", () => Hud(Calm)),
        Show("hud/boss", Boss) with { PictureTime = 1 },
        Show("hud/pause", hud => { Boss(hud); hud.OpenSetting(); }) with { FrameInterval = 0.05f },
        .. InAspectRatios("hud/victory", () => After(Victory), 5),
        After("hud/victory-poor", match => { match.bonusEXP = match.bonusGold = 0; End(match, won: true, 1, 218, 98); }),
        After("hud/victory-story", match => { (match.mapId, match.stageId) = (5, 14); Victory(match); }),
        .. InAspectRatios("hud/defeat", () => After(Defeat), 5),
        After("hud/defeat-poor", match => { match.bonusEXP = match.bonusGold = 0; End(match, won: false, 0, 55, 0); }),
        After("hud/defeat-things", match => { AddDrops(match); Defeat(match); }),
        After("hud/revive", match => match.controlUI.OpenContinue(HudWords("revive_game_over"), byGem: true, byVideo: false, gem: 20)),
        After("hud/revive-auto", match =>
        {
            // Set before OpenContinue, so that the window opens with auto attack already on. The
            // call itself is the same as in hud/revive.
            GameManager.Instance.isActivedAutoAttack = true;
            match.controlUI.OpenContinue(HudWords("revive_game_over"), byGem: true, byVideo: false, gem: 20);
        }),
        After("hud/revive-time", match => match.controlUI.OpenContinue(HudWords("revive_time_over"), byGem: true, byVideo: false, gem: 20)),
        After("hud/gift", match => match.controlUI.OpenBonus(Gifts)),
        After("hud/hero-met", match => match.controlUI.OpenUnlockHero(1)),
        Show("hud/lesson", hud => hud.OpenFinishTutorialTryHero()),
        new("hud/trial", Trial) { PictureTime = 5 },
        After("hud/gift-taken", match =>
        {
            // The gift window has to be open before the click, which goes to its controlUIBonus,
            // and isTest has to be set before the click that asks for the advert.
            match.controlUI.OpenBonus(Gifts);
            GameManager.Instance.isTest = true;            // adverts end at once
            ((ControlUIPVE)match.controlUI).controlUIBonus.OnClickWatchVideo();
        }),
        Show("hud/calm-long", WithLongTexts<ControlUIPVE>(Calm)),
        Show("hud/boss-long", WithLongTexts<ControlUIPVE>(Boss)) with { PictureTime = 1 },
        Show("hud/pause-long", WithLongTexts<ControlUIPVE>(hud => { Boss(hud); hud.OpenSetting(); })),
        After("hud/victory-long", WithLongTexts<ManagerPVEMode>(Victory)),
        After("hud/defeat-long", WithLongTexts<ManagerPVEMode>(Defeat)),
        After("hud/revive-long", WithLongTexts<ManagerPVEMode>(match => match.controlUI.OpenContinue(HudWords("revive_time_over"), byGem: true, byVideo: false,
            gem: 20))),
        After("hud/gift-long", WithLongTexts<ManagerPVEMode>(match => match.controlUI.OpenBonus(Gifts))),
        new("hud/faces", Portraits),
    ];

    /// <summary>All portraits that can appear beside a health bar.</summary>
    static void Portraits()
    {
        // Each entry serves twice, as the name of the scene object and as the face that Show looks
        // up.
        string[] who = ["half-farmer", "five-leg-goat", "bowless-archer", "high-hen", "spare-guard", "touchy-scarecrow", "half-a-mayor", "general-backwards",
            "general-backwards-horse",
            "hero0", "hero1", "hero2", "hero3", "hero4"];
        var page = new SceneObject("page");
        page.Add<ScreenRoot>();
        // Seven faces to a row: i % 7 picks the column and i / 7 the row. Entry 8 stands at x = 40
        // + 1 * 170 = 210 and y = 60 + 1 * 200 = 260. The 14 names fill two rows.
        for (int i = 0; i < who.Length; i++)
            page.PutOnPage<FaceSign>(who[i], new(40 + i % 7 * 170, 60 + i / 7 * 200, 140, 140), f => f.Build()).Show(who[i]);
    }

    /// <summary>
    /// For states that need only the HUD. The moment gets no running match, so it must set
    /// everything it wants to be seen.
    /// </summary>
    static Exhibit Show(string name, Action<ControlUIPVE> moment) => new(name, () => Hud(moment)) { PictureTime = 1.6f, FrameInterval = 0.06f };

    /// <summary>The same exhibit with the usual, the widest and the highest aspect ratio.</summary>
    static IEnumerable<Exhibit> InAspectRatios(string name, Action build, float at = 1.6f) =>
        [new(name, build) { PictureTime = at }, new(name + "-21x9", build) { PictureTime = at, Size = (1680, 720) },
            new(name + "-4x3", build) { PictureTime = at, Size = (1280, 960) }];

    /// <summary>Displays the HUD in some state over a still land.</summary>
    static void Hud(Action<ControlUIPVE> moment)
    {
        var stage = Stage.Current;
        GameParts.Register(stage);
        var page = new SceneObject("page");
        // The order of -1 belongs to the root of the land, over which the HUD is displayed.
        page.Add<ScreenRoot>(r => r.Order = -1);
        var land = page.Put<Scenery>("land", new(0, 0, Screen.MinWidth, Screen.MinHeight), s =>
        {
            s.Land = "almost-village";
            s.ScrollPosition = 150;
            s.Anchors = Edges.All;
        });
        // Two turns of Post: the HUD is made in the first and the moment runs in the second.
        // Calling the moment straight after Make would reach the HUD before anything that Make
        // itself had left for later.
        stage.Post(() =>
        {
            // The path of the template ends in the scene name. The component is asked for by its
            // base type, so the cast throws if the template of this mode carries another kind of
            // HUD.
            var hud = (ControlUIPVE)stage.Templates.Make(MatchScene.HudPath + NameScene.gameplayPVEMode)!.Get<ControlUIModeBase>()!;
            stage.Post(() => moment(hud));
        });
    }

    static void Calm(ControlUIPVE hud)
    {
        // Health of 2840 out of 3050 fills the bar to about 0.93.
        Hero(hud, id: 3, level: 31, health: 2840, maxHealth: 3050, experience: 0.62f);
        ShowCharms(hud, "items/charms/goose-quill", "items/charms/clothes-peg");
        hud.iconGold.Mark = "x2";
        hud.iconGold.Appear();
        hud.iconPowerAtkSpeed.Appear();
        // Comes after the Appear calls, so that the grid arranges the signs that are now shown.
        hud.grid.Arrange();
        hud.SetTimeOverState(3, 12);
        hud.controlCheckPoint.Init(3);
        hud.controlCheckPoint.SetPoint(1);
        hud.txtStage.Text = "Cliffs 4-13, Downwind Stairs";
        hud.ChangeWind(isLeft: false);
        SetBalances(hud, 1250, 38);
        hud.eventCoinUI.Object.Show();
        hud.eventCoinUI.Count(14);
        Auto(hud, attack: false, skills: false, "80:00");
        hud.SetGoNext(true);
        // The skills are loaded before any cooldown is set, because SetCoolDownSkill takes a
        // position in this list. With three skills the positions are 0 to 2.
        hud.LoadSkills([.. new[] { 34, 35, 36 }.Select(Skill)]);
        hud.SetCoolDownSkill(2, 6);
        // Puts the third skill in the middle of its cooldown. Counted from 6, taking off 2.3
        // leaves 3.7, about 0.62 of the whole, and the fill set by hand on the next line roughly
        // agrees. Change the three numbers together.
        hud.btnSkills[2].timeCoolDown -= 2.3f;
        hud.btnSkills[2].imgCoolDown.fillAmount = 0.6f;
    }

    /// <summary>
    /// Needs a current stage, whose Art service holds the sprites; Skill(34) asks for
    /// skills/skill_34.
    /// </summary>
    static Sprite Skill(int id) => Stage.Current.Service<Art>().Get("skills/skill_" + id);

    static void Hero(ControlUIPVE hud, int id, int level, int health, int maxHealth, float experience)
    {
        hud.IconFaceChar.Hero = hud.iconSpawnPointChar.Hero = id;
        // The cast keeps the fraction. As integers 486 / 3000 would give 0, but here it gives
        // 0.162. The maximum must not be 0.
        hud.SliderHpPlayer.Value = health / (float)maxHealth;
        hud.txtHealth.Text = $"{UtilityGame.FormatNumber(health)} / {UtilityGame.FormatNumber(maxHealth)}";
        hud.SetValueEXPProcess(experience, isEnemy: false);
        hud.SetTextLevel(level, isEnemy: false);
        hud.LoadIconPlayerInGame();
        // Assigned a second time because LoadIconPlayerInGame has run in between; whatever hero
        // that call chose, the one asked for here has the last word.
        hud.IconFaceChar.Hero = hud.iconSpawnPointChar.Hero = id;
    }

    static void ShowCharms(ControlUIPVE hud, params string[] charms)
    {
        // Fills the places from the first one on and leaves the rest as they were. There must be
        // no more charms than iconAccessories has places.
        for (int i = 0; i < charms.Length; i++)
        {
            hud.iconAccessories[i].Picture = charms[i];
            hud.iconAccessories[i].Appear();
        }
    }

    static void SetBalances(ControlUIPVE hud, int gold, int soul)
    {
        hud.lbGold.Count(gold);
        hud.lbSoul.Count(soul);
    }

    static void Auto(ControlUIPVE hud, bool attack, bool skills, string left)
    {
        hud.SetAutoAttack(attack);
        hud.SetAutoSkill(skills);
        // Follows both setters, so that the icons are activated with the new states. The remaining
        // time below is plain text, shown as it was passed in.
        hud.autoIcons.ActiveAuto();
        hud.timeAutoRemaining.Object.Show();
        hud.timeAutoRemaining.Text = left;
    }

    static void Boss(ControlUIPVE hud)
    {
        // A fight going badly: 486 of 3000 leaves the bar at 0.162, in keeping with the weak state
        // of bloodHurt further down.
        Hero(hud, id: 0, level: 24, health: 486, maxHealth: 3000, experience: 0.45f);
        ShowCharms(hud, "items/charms/latch-cord", "items/charms/bent-pin");
        hud.iconXP.Mark = "x3";
        foreach (var sign in new[] { hud.iconXP, hud.iconPowerAtk, hud.iconPowerHp, hud.iconPowerDef })
            sign.Appear();
        hud.grid.Arrange();
        hud.iconAtk.Begin(10);
        hud.iconDef.Begin(4);
        hud.cups.Arrange();
        hud.SetTimeOverState(1, 8);
        SetBalances(hud, 3905, 41);
        Auto(hud, attack: true, skills: false, "12:40");
        // Posted, so it runs after the rest of this method. The count is opened 27 times, from 1
        // to 27, and ends on 27 after passing through each step.
        Stage.Current.Post(() => { for (int i = 0; i < 27; i++) hud.comboHit.Open(i + 1); });
        hud.LoadSkills([.. new[] { 1, 4, 5, 19 }.Select(Skill)]);
        // The first argument is a position in the list loaded above and not a skill id: 0 is skill
        // 1, and 2 is skill 5.
        hud.SetCoolDownSkill(0, 8);
        hud.SetCoolDownSkill(2, 7);
        hud.bloodHurt.IsWeak = true;
        // The checkpoints and the stage name are hidden while the boss bar is shown.
        hud.controlCheckPoint.Object.Hide();
        hud.txtStage.Object.Hide();
        hud.processBossHp.Object.Show();
        // The bar has an icon for an enemy and one for a boss; only the second is to be seen here.
        hud.processBossHp.iconEnemy.Object.Hide();
        hud.processBossHp.iconBoss.Show("general-backwards");
        hud.processBossHp.txtBosName.Text = "General Backwards";
        hud.processBossHp.sldBossHp.Value = 0.58f;
        hud.warningBoss.Show(HudWords("warning_boss"), HudWords("boss_1_warning"), "boss_appear");
    }

    static string HudWords(string key) => Localize.GetLocalizedString(key);

    /// <summary>Shows a moment with texts 40 % longer.</summary>
    static Action<T> WithLongTexts<T>(Action<T> moment) => what =>
    {
        // The moment goes first, because only texts that are already set can be lengthened. The
        // lengthening is posted and so also follows the rest of the code that called this.
        moment(what);
        Stage.Current.Post(StartExhibits.LengthenTexts);
    };

    // ---- after a fight

    static Exhibit After(string name, Action<ManagerPVEMode> moment) => new(name, () => After(moment)) { PictureTime = 5, FrameInterval = 0.1f };

    static void After(Action<ManagerPVEMode> moment)
    {
        // The match is started first and Then is added last, once the action is in place. The
        // manager is looked up inside the action, when it runs, and not while the exhibit is being
        // built.
        Matches.Campaign(1);
        TextIcons.Register(Stage.Current);
        Stage.Current.Service<AfterWait>().Do = () => moment((ManagerPVEMode)ManagerModeBase.Instance!);
        new SceneObject("then").Add<Then>();
    }

    /// <summary>
    /// Carries the action from the exhibit to Then through the services of the stage. It starts out
    /// empty, so Then can call it without a null check.
    /// </summary>
    sealed class AfterWait { public Action Do = () => { }; }

    /// <summary>Calls an action one second after the match has begun.</summary>
    sealed class Then : Component
    {
        /// <summary>
        /// This After is inherited from Component. The methods of that name in the outer class take
        /// a name or an action first, not a number.
        /// </summary>
        protected override void OnStart() => After(1, () =>
        {
            // Paused before the action runs, so that the match doesn't go on behind the window.
            UtilityGame.PauseGame();
            Stage.Service<AfterWait>().Do();
        });
    }

    /// <summary>The end of a trial match with a hero whom the player doesn't own.</summary>
    static void Trial()
    {
        GameParts.Register(Stage.Current);
        // The hero is chosen before the match is built, so that the choice is there when the mode
        // starts.
        DataSceneManager.Instance.SaveDataHeroTrying(1);
        MatchScene.Build<ManagerHeroTryingMode>(NameScene.gameplayHeroTryingMode);
        // Opens the dialog without passing a result first, unlike End.
        Stage.Current.Service<AfterWait>().Do = () => ManagerModeBase.Instance!.controlUI.OpenWinLoseDialog();
        new SceneObject("then").Add<Then>();
    }

    static void AddDrops(ManagerPVEMode match)
    {
        foreach (int id in new[] { 0, 12 }) match.AddAccessory(TypeResources.Recipes, id, 1);
        // Pairs of material id and count: (2, 14) adds 14 of material 2. With the two recipes
        // above that makes eight kinds of drops.
        foreach (var (id, count) in new[] { (2, 14), (0, 9), (1, 6), (3, 2), (4, 1), (5, 3) })
            match.AddAccessory(TypeResources.Materials, id, count);
    }

    static void Victory(ManagerPVEMode match)
    {
        // All gains are added before End, since End opens the dialog that closes the match. The
        // bonuses keep the values the match gave them, while Defeat sets them to zero.
        AddDrops(match);
        match.AddValueResourcesCommon(TypeResourcesValue.Gold, 850);
        match.AddValueResourcesCommon(TypeResourcesValue.Soul, 5);
        match.GrowEXPGet(420);
        GameManager.Instance.isTest = true;
        End(match, won: true, 3, 98, 98);
    }

    static void Defeat(ManagerPVEMode match)
    {
        (match.bonusEXP, match.bonusGold) = (0, 0);
        match.dataHero.l = 30;
        match.AddValueResourcesCommon(TypeResourcesValue.Gold, 310);
        match.GrowEXPGet(95);
        GameManager.Instance.isTest = true;
        // The time of 125 differs from the best of 98, so no new best is announced. Drops are left
        // out; hud/defeat-things adds them before it calls this.
        End(match, won: false, 0, 125, 98);
    }

    static void End(ManagerPVEMode match, bool won, int stars, int time, int best)
    {
        // The result has to be set before the dialog opens. A new best is told by equality, so
        // pass the same number twice to get one: 98 and 98 in Victory, but not 218 and 98.
        match.controlUI.SetValueWinLose(new DataWinLosePVE(won, stars, time, best) { IsNewBest = time == best });
        match.controlUI.OpenWinLoseDialog();
    }

    /// <summary>
    /// Both ends of each range are equal, so the amounts are always 860, 12 and 20 and the pictures
    /// can be compared. The same list object goes to each exhibit that opens the gifts.
    /// </summary>
    static readonly List<Data.ItemRangeAndRate> Gifts =
    [
        new(new() { id = 0, valueRange = new(860, 860) }, 0.1f), new(new() { id = 1, valueRange = new(12, 12) }, 1),
        new(new() { id = 3, valueRange = new(20, 20) }, 1),
    ];
}
