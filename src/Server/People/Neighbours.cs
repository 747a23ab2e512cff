namespace Krelo.Server;

/// <summary>One of the neighbours in this week's list.</summary>
public readonly record struct Standing(int Person, int Points, int Duels, int Won)
{
    public float WinRate => Duels < 1 ? 0.5f : (float)Won / Duels;
}

/// <summary>3,000 people, so that nobody is alone. Whoever is old enough duels among the others. They live in one seed: what they do
/// follows from who they are and what time it is.</summary>
sealed class Neighbours(SeededRandom seededRandom, Facts facts)
{
    public const int Count = 3000;
    const int First = Rating.Start, Best = 1100, DuelsOfTheBest = 160, MostLostAtFirst = 20;
    /// <summary>This share of them wins more than it loses; and from the middle on it is little.</summary>
    const double Lucky = 2 / 3.0, Middle = 0.4;
    /// <summary>Points of a lifetime: the half-way mark of those above the start, and the most that anybody is below it.</summary>
    const int LongLife = 900, WorstLife = 300;
    /// <summary>So much of the week's duels is fought as soon as it begins: a single win makes nobody the first.</summary>
    const double EarlyBirds = 0.02;
    static readonly TimeSpan CacheTime = TimeSpan.FromMinutes(1);

    static readonly (double Fast, double Slow)[] paces = [(0.72, 0.82), (0.85, 0.94), (0.97, 1.12)];

    readonly Lock turn = new();
    Standing[] list = [];
    (int Week, DateTime At) worked;
    readonly Dictionary<int, string> heroes = [];

    // ---- who they are

    public string Name(int person)
    {
        int first = person % facts.firstNames.Count;
        int last = seededRandom.Int(0, facts.lastNames.Count, person, 1);
        return $"{facts.firstNames[first]} {facts.lastNames[last]}";
    }

    /// <summary>Who is called so; -1 for nobody. Should two be, it is the first.</summary>
    public int Find(string name)
    {
        for (int person = 0; name != "" && person < Count; person++)
            if (Name(person) == name) return person;
        return -1;
    }

    public int HeroOf(int person) => seededRandom.Int(0, Server.Hero.Heroes, person, 4);
    public int Level(int person) => (int)(490 * Math.Pow(seededRandom.Fraction(person, 2), 2.2)) + 4;

    /// <summary>He gets better all year, and then somebody new moves in under his name.</summary>
    public Hero Hero(int person)
    {
        int level = Level(person);
        int Gear(int piece) => Math.Clamp((int)(0.3 * level) + seededRandom.Int(-5, 6, person, 3, piece), 0, Server.Hero.MaxGear);
        return new()
        {
            id = Id(person), h = HeroOf(person), l = level, w = Gear(0), a = Gear(1), r = Gear(2), v = Gear(3),
            sn = seededRandom.Int(-1, 8, person, 5), n = Name(person), po = facts.PowerAt(level),
        };
    }

    /// <summary>Somebody real as another one meets him: as he is where that is fair, and otherwise as strong as the other one.</summary>
    public Hero MakeFair(Hero hero, Hero other) => hero.IsFairRivalOf(other) ? hero : MatchStrength(hero, long.Parse(Players.AccountNumber(hero.id)), other);

    /// <summary>Somebody who has practised as much as somebody else: a rival with his own face, and with the other one's strength,
    /// give or take a little.</summary>
    /// <param name="who">Gives and takes the same each time.</param>
    public Hero MatchStrength(Hero hero, long who, Hero other)
    {
        int Near(int level, int most, int what) => Math.Clamp(level + seededRandom.Int(-2, 3, who, 8, what), 1, most);
        hero.l = Near(other.l, other.l < Server.Hero.HighLevel ? Server.Hero.HighLevel - 1 : Server.Hero.MaxLevel, 0);
        hero.e = 0;                                                    // with the EXP of another level he would rise as the duel begins
        int Gear(int level, int what) => Near(level, Server.Hero.MaxGear, what);
        (hero.w, hero.a, hero.r, hero.v) = (Gear(other.w, 1), Gear(other.a, 2), Gear(other.r, 3), Gear(other.v, 4));
        (hero.sl, hero.al) = ([.. other.sl], [.. other.al]);           // one level of a skill is worth twice the one before: nothing to give or take
        hero.po = Math.Max(other.po + facts.StrengthOf(hero) - facts.StrengthOf(other), 0);
        return hero;
    }

    public string PackedHero(int person)
    {
        lock (turn) return heroes.TryGetValue(person, out var known) ? known : heroes[person] = Packed.Pack(Hero(person).Write());
    }

    /// <summary>Those who were on a stage before anybody else, and what share of the usual time they took.</summary>
    public IEnumerable<(int Person, double Pace)> FirstOnStage(int stage)
    {
        int first = seededRandom.Int(0, Count, stage, 9);
        for (int i = 0; i < paces.Length; i++)
            yield return ((first + 977 * i) % Count, paces[i].Fast + (paces[i].Slow - paces[i].Fast) * seededRandom.Fraction(stage, 10, i));
    }

    /// <summary>No player's id looks like this.</summary>
    public static string Id(int person) => $"n{person}";
    public static int? PersonOf(string id) => id.StartsWith('n') && int.TryParse(id.AsSpan(1), out int person) ? person : null;

    // ---- how their week goes

    /// <summary>All who duel, the best first.</summary>
    public Standing[] Ranking(Week week, DateTime now)
    {
        lock (turn)
        {
            if (worked.Week == week.Number && (now - worked.At).Duration() < CacheTime) return list;
            (list, worked) = (RankingAt(week, now), (week.Number, now));
            return list;
        }
    }

    /// <summary>They at the end of a week.</summary>
    public Standing[] FinalRanking(Week week) => RankingAt(week, week.End);

    Standing[] RankingAt(Week week, DateTime now)
    {
        var all = new List<Standing>(Count);
        double share = EarlyBirds + (1 - EarlyBirds) * week.Progress(now);
        // for each win. They come between the wins: nobody falls back as the week goes on, or whoever stands still would climb past hundreds
        double losses = DuelsOfTheBest * 0.4 * facts.eloWin / (Best + DuelsOfTheBest * 0.4 * facts.eloLose);
        int shift = seededRandom.Int(0, Count, week.Number, 6);
        for (int place = 0; place < Count; place++)
        {
            int person = (int)((place * 1777L + shift) % Count);                  // other winners every week
            if (Level(person) + 1 < facts.duelsFrom) continue;
            double rank = place / (double)Count, temper = 0.6 + 1.6 * seededRandom.Fraction(person, 7);           // some begin on Monday, some on Sunday evening
            if (rank >= Lucky)
            {
                all.Add(LosingWeek(person, (rank - Lucky) / (1 - Lucky), Math.Pow(share, temper)));
                continue;
            }
            // down to those who have won nothing yet: there is somebody to overtake at every number of points
            double ambition = rank < Middle ? 1 - Math.Pow(rank, 0.3) : (1 - Math.Pow(Middle, 0.3)) * (Lucky - rank) / (Lucky - Middle);
            double gained = Best * ambition * Math.Pow(share, temper);
            int won = (int)(gained / (facts.eloWin - losses * facts.eloLose)), lost = (int)Math.Ceiling(won * losses);
            all.Add(AfterDuels(new(person, First, 0, 0), won + lost, won));
        }
        all.Sort((a, b) => a.Points != b.Points ? b.Points.CompareTo(a.Points) : a.Person.CompareTo(b.Person));
        return [.. all];
    }

    /// <summary>He loses at first, and then as often as he wins: that brings him half the way back to where he began.</summary>
    /// <param name="depth">From 0 to 1: the last ones lose most.</param>
    Standing LosingWeek(int person, double depth, double share)
    {
        int atFirst = 1 + (int)((MostLostAtFirst - 1) * depth * depth);
        int inTurns = (int)(atFirst * facts.eloLose / 2 / Math.Max(facts.eloWin - facts.eloLose, 1) * share);
        return AfterDuels(new(person, First, 0, 0), atFirst + 2 * inTurns, inTurns);
    }

    /// <summary>The same after some duels more.</summary>
    public Standing AfterDuels(Standing who, int duels, int won) =>
        new(who.Person, Math.Max(who.Points + won * facts.eloWin - (duels - won) * facts.eloLose, 0), who.Duels + duels, who.Won + won);

    /// <summary>What he has gathered in his life: that of earlier weeks, and what this one has brought. As with players, most have begun not long ago.</summary>
    public int LifetimeOf(Standing who)
    {
        double rank = seededRandom.Fraction(who.Person, 13);
        double before = rank < Lucky ? LongLife * -Math.Log(1 - rank / Lucky) : -WorstLife * Math.Pow((rank - Lucky) / (1 - Lucky), 2);
        return Math.Max(5 * (int)(before / 5) + who.Points, 0);
    }

    /// <summary>How many of a list have more points.</summary>
    public static int CountAbove(Standing[] list, int points)
    {
        int low = 0, high = list.Length;
        while (low < high)
        {
            int middle = (low + high) / 2;
            if (list[middle].Points > points) low = middle + 1;
            else high = middle;
        }
        return low;
    }
}
