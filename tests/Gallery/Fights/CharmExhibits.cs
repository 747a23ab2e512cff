using System.Reflection;
using Krelo.Combat;
using Krelo.Core;
using Krelo.Data;
using Krelo.Dojo;
using Krelo.Engine;
using Attribute = Krelo.Combat.Attribute;

namespace Krelo.Gallery;

/// <summary>Shows any charm on a hero: "worn/38". The hero attacks, is hit, dashes and falls to low health, so that the charm takes effect. The screen lists
/// which stats of the hero and of the target it has changed.</summary>
static class CharmExhibits
{
    public const int CharmCount = 84;
    /// <summary>Second at which the picture is taken if no effect of the charm was displayed until then.</summary>
    const float MaxWait = 5.9f;

    /// <summary>Charms that work for one hero only, with that hero.</summary>
    static readonly Dictionary<int, int> heroes = new() { [43] = 2, [44] = 3, [45] = 1, [46] = 4 };

    /// <summary>A hero for whom the charm works.</summary>
    public static int HeroFor(int charm) => heroes.GetValueOrDefault(charm);

    /// <summary>Charms whose effect comes late: a dropped potion, a summoned helper, a revival.</summary>
    const int Doorbell = 38, ThumbRing = 76, SecondDraft = 78;

    // The room built by this thread. Threads draw different exhibits at the same time.
    [ThreadStatic] static Label changesLabel = null!;
    [ThreadStatic] static Dictionary<string, float> statsWithoutCharm = null!, dummyStats = null!;
    [ThreadStatic] static float effectShownAt, now;
    [ThreadStatic] static int wornCharm;

    public static IEnumerable<Exhibit> All =>
        Enumerable.Range(0, CharmCount)
            .Select(id => new Exhibit($"worn/{id}", () => Build(id)) { PictureTime = 36, FrameInterval = 0.4f, Play = Play, Ready = HasShownEffect });

    static void Build(int id)
    {
        Land.Make("almost-village");
        var camera = new SceneObject("camera") { Position = new(0, 2.5f) }.Add<Camera>();
        int hero = HeroFor(id);
        int[] skills = [1, 15, 16, 18];
        var ground = TrainingGround.Build(hero, skills: skills, charms: id);
        ground.Add("straw-dummy", -0.6f, attack: 90);
        ground.Add("straw-dummy", 1.2f, health: 900).typeAttack = TypeAttack.Shoot;
        ground.SetPlayerTarget();
        camera.Jump();
        statsWithoutCharm = GetStatsWithoutCharm(hero, skills);
        dummyStats = [];
        effectShownAt = float.MaxValue;
        now = 0;
        wornCharm = id;
        var charm = AccessoriesHelper.GetAccessoryData(id);
        var screen = new SceneObject("screen");
        screen.Add<ScreenRoot>();
        screen.PutOnPage<Label>("name", new(140, 24, 1000, 44), l =>
        {
            l.Text = Localize.GetLocalizedString(charm.localizeName);
            l.Style = new(34, Face.Display, Pigment.White, Pigment.Ink, OutlineWidth: 4, Align.Centre);
        });
        screen.PutOnPage<Label>("what", new(140, 70, 1000, 90), l =>
        {
            l.Text = charm.GetStat(5);
            l.Style = new(22, Face.Body, Pigment.White, Pigment.Ink, OutlineWidth: 3, Align.Centre);
        });
        changesLabel = screen.PutOnPage<Label>("numbers", new(140, 160, 1000, 90),
            l => l.Style = new(20, Face.Body, Pigment.Gold.Lighten(), Pigment.Ink, OutlineWidth: 3, Align.Top));
    }

    /// <summary>Stats of the same hero without the charm.</summary>
    static Dictionary<string, float> GetStatsWithoutCharm(int hero, int[] skills)
    {
        var twin = Stage.Current.Templates.Make(HeroTemplates.Path(hero))!.Get<PlayerController>()!;
        twin.LoadDataHero(new() { h = hero, l = 20, n = "twin", sl = [.. skills.SelectMany(node => (int[])[node * 100, 1])], al = [] });
        twin.UpdateInfo();
        var all = GetStats(twin.stat);
        twin.Object.Destroy();
        return all;
    }

    /// <summary>Stats by name, such as "physical damage".</summary>
    static Dictionary<string, float> GetStats(StatController stat) => stat.GetType().GetFields(BindingFlags.Public | BindingFlags.Instance)
        .Where(field => field.GetValue(stat) is Attribute)
        .ToDictionary(field => string.Concat(field.Name.Select(c => char.IsUpper(c) ? " " + char.ToLowerInvariant(c) : c.ToString())),
            field => ((Attribute)field.GetValue(stat)!).FinalValue);

    static string DescribeChanges(string whose, Dictionary<string, float> before, StatController stat) => string.Concat(GetStats(stat)
        .Where(pair => before.TryGetValue(pair.Key, out float old) && MathF.Abs(pair.Value - old) > 0.0001f)
        .Select(pair => $"{whose}{pair.Key} {before[pair.Key]:0.###} → {pair.Value:0.###}\n"));

    /// <summary>Whether the charm has displayed its effect, or changed some stats.</summary>
    static bool HasShownEffect() => now > effectShownAt + 0.3f || now > MaxWait && changesLabel.Text != "" && wornCharm is not (Doorbell or ThumbRing or SecondDraft);

    static void Play(float time)
    {
        now = time;
        var hero = Battle.Instance.GetPlayer()!;
        var input = Stage.Current.Service<Input>();
        bool At(float moment) => MathF.Abs(time - moment) < Clock.Tick / 2;
        input.Press(Key.J, time > 1.6f);
        input.Press(Key.L, time is > 4.4f and < 4.5f or > 5 and < 5.1f);
        input.Press(Key.D1, At(3.2f));
        if (At(1.5f)) hero.stat.health.SetPercent(0.5f);
        if (effectShownAt == float.MaxValue && Stage.Current.FindAll<CharmSign>().Any(sign => sign.Object.IsShownInScene))
            effectShownAt = time;
        if (wornCharm is Doorbell or ThumbRing || time > 7.1f) return;
        if (At(6)) hero.stat.health.SetPercent(0.05f);
        if (At(7)) hero.stat.health.Minus(hero.stat.health.Hp);
        if (At(1)) dummyStats = GetStats(Foes[0].stat);
        changesLabel.Text = DescribeChanges("", statsWithoutCharm, hero.stat) + DescribeChanges("straw: ", dummyStats, Foes[0].stat) + DescribeHitEffects(hero.statPlayer);
    }

    static IReadOnlyList<TrainingDummy> Foes => ((TrainingGround)Battle.Instance).Foes;

    /// <summary>Effects that show only in a hit, such as more damage or healing.</summary>
    static string DescribeHitEffects(StatPlayerController stat)
    {
        string DescribeDamage(string blow, float now) => MathF.Abs(now - 100) > 0.01f ? $"{blow} of 100 → {now:0.#}\n" : "";
        string DescribeHealing(string what, Attribute? by) => by?.Enable == true ? $"{what} heals {by.FinalValue * 100:0.##} %\n" : "";
        return DescribeDamage("a blow", stat.comboHit.GetFinal(100))
            + DescribeDamage("an arrow", stat.physicalResistance.GetFinal(new DamageAttack { damage = 100, characterController = Foes[1] }))
            + DescribeHealing("a hit", stat.playerHealth.ValueWhenAttack) + DescribeHealing("a blow taken", stat.playerHealth.ValueWhenBeAttacked)
                + DescribeHealing("somebody finished", stat.playerHealth.ValueWhenKillEnemy);
    }
}
