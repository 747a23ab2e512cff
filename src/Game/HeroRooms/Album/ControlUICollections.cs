using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.HeroRooms;

/// <summary>The Album: the five heroes, everybody whom the player has met in each land, and the Blunders. Other subjects add pages of their own.</summary>
public sealed class ControlUICollections : AnimatorPanel, ILocalized, IHeroAlbum
{
    const int Heroes = 0, Slips = 1, Blunders = 2, Own = 3, InfoSpacing = 17;
    static readonly Colour[] colours = [Pigment.Malachite, Pigment.Ochre, Pigment.Indigo, Pigment.Vermilion, Pigment.Madder, Pigment.Murex];

    AlbumView view = null!;
    /// <summary>The hero or the land of each page.</summary>
    int hero, map;

    static ObjectDataManager Tables => ObjectDataManager.Instance;
    static List<int> sawEnemies => GameCounter.Instance.allTimeCounterData.sawEnemies;
    int Page => view.Window.Tabs!.Chosen;

    protected override void OnCreate()
    {
        view = Object.Add<AlbumView>(v => v.Build(Stage.Service<AlbumPages>().All));
        view.Window.BackButton.Clicked += Close;
        view.Window.Tabs!.Changed += _ => { if (IsOpened) Turn(); };
        view.Previous.Clicked += () => Step(-1);
        view.Next.Clicked += () => Step(1);
        view.Info.Clicked += ShowInfo;
        view.SlipPicked += ShowSlip;
        for (int i = 0; i < view.Skills.Count; i++)
        {
            int index = i;
            view.Skills[i].Clicked += () => ShowSkill(index, performs: true);
        }
    }

    public override void Open()
    {
        if (!IsOpened && !IsBack) view.Window.Tabs!.Chosen = Heroes;
        base.Open();
    }

    public override void OpenPanelOnly()
    {
        if (!IsBack) Turn();
        base.OpenPanelOnly();
    }

    void ILocalized.OnLocalize()
    {
        if (IsActing && IsOpened) Show();
    }

    // ---- turning pages

    /// <summary>Each page opens at its beginning.</summary>
    void Turn()
    {
        hero = map = 0;
        Show();
    }

    void Step(int by)
    {
        if (Page == Heroes) hero = Math.Clamp(hero + by, 0, UtilityGame.MAX_HERO_ID);
        else map = Math.Clamp(map + by, 0, Tables.listEnemyCollection.Count - 1);
        Show();
    }

    void Show()
    {
        switch (Page)
        {
            case Heroes: ShowHero(); break;
            case Slips: ShowLand(); break;
            case Blunders: ShowBlunder(); break;
            default: view.ShowGuest(Page - Own); break;
        }
    }

    // ---- heroes

    /// <summary>Whoever got a hero is led to his page.</summary>
    public void OnSelectHero(int heroId)
    {
        if (heroId <= 0) return;
        view.Window.Tabs!.Chosen = Heroes;
        hero = Math.Min(heroId, UtilityGame.MAX_HERO_ID);
        ShowHero();
    }

    void ShowHero()
    {
        view.ShowHero(hero, [.. HeroPieces.OwnSkills.Select(node => Tables.GetSkillData(hero, node).skillId)]);
        ShowSkill(0, performs: false);
    }

    void ShowSkill(int index, bool performs)
    {
        var skill = Tables.GetSkill<Skill>(hero, HeroPieces.OwnSkills[index])!;
        view.ShowSkill(index, skill.Name, HeroPieces.About(hero, skill), performs ? skill.TypeName.ToString() : null);
    }

    // ---- Slips and Blunders

    bool IsLast => map + 1 >= Tables.listEnemyCollection.Count;
    /// <summary>The land's Blunder comes last: the large sticker is his.</summary>
    List<int> Enemies => [.. Tables.listEnemyCollection[map].enemyIds.OrderBy(Tables.listBossCollection.Contains)];
    static bool IsMet(int enemy) => sawEnemies.Contains(enemy);

    static string FigureOf(int enemy) => Tables.listEnemiesName[enemy].ToLowerInvariant().Replace(' ', '-');

    void ShowLand()
    {
        view.ShowLand(Text("map_name_" + map), colours[map], [.. Enemies.Select(id => (FigureOf(id), Tables.GetEnemyNameById(id), IsMet(id)))], map > 0,
            !IsLast);
        ShowSlip(0);
    }

    void ShowSlip(int index) => ShowEnemy(index, Enemies[index]);

    /// <summary>He looks out of a photograph, and it says how much he adds to the score.</summary>
    void ShowEnemy(int index, int id)
    {
        string figure = FigureOf(id);
        if (Stage.Service<Figures>().Has(figure + "-horse")) figure += "-horse";
        view.ShowSlip(index, Tables.campaign.listAllMap[map].land, figure, Tables.GetEnemyNameById(id),
            IsMet(id) ? "+" + UtilityGame.FormatNumber(Tables.listEnemiesScore[id]) : Text("unseen_score"), IsMet(id));
    }

    void ShowBlunder()
    {
        int id = Tables.listBossCollection[map];
        view.ShowBlunder(Text("map_name_" + map), colours[map], FigureOf(id), IsMet(id), Text($"boss_{map + 1}_describe"), map > 0, !IsLast);
        ShowEnemy(-1, id);
    }

    static void ShowInfo()
    {
        PopupManager.Instance.UpdateInfo(Text("notification_how_to_leaderboard"), UtilityGame.NotificationLeaderboardInfo, InfoSpacing);
        PopupManager.Instance.OpenInfo();
    }
}
