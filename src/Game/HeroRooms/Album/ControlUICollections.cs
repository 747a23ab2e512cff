using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.HeroRooms;

/// <summary>The Album: the five heroes, the enemies of each land, and the bosses. Other subjects add pages of their own through <see
/// cref="AlbumPages"/>.</summary>
public sealed class ControlUICollections : AnimatorPanel, ILocalized, IHeroAlbum
{
    const int Heroes = 0, Slips = 1, Blunders = 2, FirstAddedPage = 3, InfoSpacing = 17;
    static readonly Colour[] colours = [Pigment.Malachite, Pigment.Ochre, Pigment.Indigo, Pigment.Vermilion, Pigment.Madder, Pigment.Murex];

    AlbumView view = null!;
    /// <summary>Selected hero on the heroes' page; selected land on the other two.</summary>
    int hero, map;

    static ObjectDataManager Tables => ObjectDataManager.Instance;
    static List<int> sawEnemies => GameCounter.Instance.allTimeCounterData.sawEnemies;
    int Page => view.Window.Tabs!.Chosen;

    protected override void OnCreate()
    {
        view = Object.Add<AlbumView>(v => v.Build(Stage.Service<AlbumPages>().All));
        view.Window.BackButton.Clicked += Close;
        view.Window.Tabs!.Changed += _ => { if (IsOpened) ShowFirst(); };
        view.Previous.Clicked += () => ShowNeighbour(-1);
        view.Next.Clicked += () => ShowNeighbour(1);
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
        if (!IsOpened && !IsReopening) view.Window.Tabs!.Chosen = Heroes;
        base.Open();
    }

    public override void OpenPanelOnly()
    {
        if (!IsReopening) ShowFirst();
        base.OpenPanelOnly();
    }

    void ILocalized.OnLocalize()
    {
        if (IsActive && IsOpened) Show();
    }

    // ---- paging

    /// <summary>Shows the first hero or land of the selected tab.</summary>
    void ShowFirst()
    {
        hero = map = 0;
        Show();
    }

    void ShowNeighbour(int by)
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
            default: view.ShowAddedPage(Page - FirstAddedPage); break;
        }
    }

    // ---- heroes

    /// <summary>Opens the page of a hero that the player has just received. Hero 0 is ignored, since every player starts with it.</summary>
    public void OnSelectHero(int heroId)
    {
        if (heroId <= 0) return;
        view.Window.Tabs!.Chosen = Heroes;
        hero = Math.Min(heroId, UtilityGame.MAX_HERO_ID);
        ShowHero();
    }

    void ShowHero()
    {
        view.ShowHero(hero, [.. HeroUi.OwnSkills.Select(node => Tables.GetSkillData(hero, node).skillId)]);
        ShowSkill(0, performs: false);
    }

    void ShowSkill(int index, bool performs)
    {
        var skill = Tables.GetSkill<Skill>(hero, HeroUi.OwnSkills[index])!;
        view.ShowSkill(index, skill.Name, HeroUi.DescriptionOf(hero, skill), performs ? skill.TypeName.ToString() : null);
    }

    // ---- enemies and bosses

    bool IsLast => map + 1 >= Tables.listEnemyCollection.Count;
    /// <summary>Enemies of the selected land. The boss comes last because the last sticker is the largest.</summary>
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

    /// <summary>Shows the enemy's photograph and the score that it adds.</summary>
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
