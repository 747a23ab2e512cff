namespace Krelo.Server;

/// <summary>Weekly result of a simulated player.</summary>
public readonly record struct Standing(int Person, int Points, int Duels, int Won)
{
    public float WinRate => Duels < 1 ? 0.5f : (float)Won / Duels;
}

/// <summary>3,000 simulated players. Their names, levels and results are computed from one seed and the time, so nothing is stored.</summary>
sealed class SimulatedPlayers(SeededRandom seededRandom, GameData gameData)
{
    public const int Count = 3000;
    const int StartPoints = Rating.Start, MaxGain = 1100, DuelsOfTheBest = 160, MaxFirstDefeats = 20;
    /// <summary>Share of players who gain points, and the rank from which on they gain only few.</summary>
    const double WinnerShare = 2 / 3.0, LowGainRank = 0.4;
    /// <summary>Lifetime rating: median gain of those above the start, and greatest loss of those below.</summary>
    const int MedianLifetimeGain = 900, MaxLifetimeLoss = 300;
    /// <summary>Share of the week's duels that are over when it begins, so that a single win doesn't lead the ranking.</summary>
    const double ShareAtStart = 0.02;
    static readonly TimeSpan CacheTime = TimeSpan.FromMinutes(1);

    static readonly (double Fast, double Slow)[] paces = [(0.72, 0.82), (0.85, 0.94), (0.97, 1.12)];

    readonly Lock syncLock = new();
    Standing[] list = [];
    (int Week, DateTime At) cached;
    readonly Dictionary<int, string> heroes = [];

    // ---- players

    public string Name(int person)
    {
        int first = person % gameData.firstNames.Count;
        int last = seededRandom.Int(0, gameData.lastNames.Count, person, 1);
        return $"{gameData.firstNames[first]} {gameData.lastNames[last]}";
    }

    /// <summary>Index of the first player with this name; -1 if there is none.</summary>
    public int Find(string name)
    {
        for (int person = 0; name != "" && person < Count; person++)
            if (Name(person) == name) return person;
        return -1;
    }

    public int HeroOf(int person) => seededRandom.Int(0, Server.Hero.Heroes, person, 4);
    public int Level(int person) => (int)(490 * Math.Pow(seededRandom.Fraction(person, 2), 2.2)) + 4;

    public Hero Hero(int person)
    {
        int level = Level(person);
        int Gear(int piece) => Math.Clamp((int)(0.3 * level) + seededRandom.Int(-5, 6, person, 3, piece), 0, Server.Hero.MaxGear);
        return new()
        {
            id = Id(person), h = HeroOf(person), l = level, w = Gear(0), a = Gear(1), r = Gear(2), v = Gear(3),
            sn = seededRandom.Int(-1, 8, person, 5), n = Name(person), po = gameData.PowerAt(level),
        };
    }

    /// <summary>A real hero as an opponent: unchanged if the duel is fair, otherwise with the strength of the other one.</summary>
    public Hero MakeFair(Hero hero, Hero other) => hero.IsFairRivalOf(other) ? hero : MatchStrength(hero, long.Parse(Players.AccountNumber(hero.id)), other);

    /// <summary>Gives a hero about the same strength as another one.</summary>
    /// <param name="who">Seed of the small differences.</param>
    public Hero MatchStrength(Hero hero, long who, Hero other)
    {
        int Near(int level, int most, int what) => Math.Clamp(level + seededRandom.Int(-2, 3, who, 8, what), 1, most);
        hero.l = Near(other.l, other.l < Server.Hero.HighLevel ? Server.Hero.HighLevel - 1 : Server.Hero.MaxLevel, 0);
        hero.e = 0;                                        // experience of another level would raise the level as soon as the duel begins
        int Gear(int level, int what) => Near(level, Server.Hero.MaxGear, what);
        hero.w = Gear(other.w, 1);
        hero.a = Gear(other.a, 2);
        hero.r = Gear(other.r, 3);
        hero.v = Gear(other.v, 4);
        // unchanged, as each level of a skill doubles the damage
        hero.sl = [.. other.sl];
        hero.al = [.. other.al];
        hero.po = Math.Max(other.po + gameData.StrengthOf(hero) - gameData.StrengthOf(other), 0);
        return hero;
    }

    public string PackedHero(int person)
    {
        lock (syncLock) return heroes.TryGetValue(person, out var known) ? known : heroes[person] = CompressedText.Pack(Hero(person).Write());
    }

    /// <summary>Initial results on a stage: player and share of the usual time.</summary>
    public IEnumerable<(int Person, double Pace)> FirstOnStage(int stage)
    {
        int first = seededRandom.Int(0, Count, stage, 9);
        for (int i = 0; i < paces.Length; i++)
            yield return ((first + 977 * i) % Count, paces[i].Fast + (paces[i].Slow - paces[i].Fast) * seededRandom.Fraction(stage, 10, i));
    }

    /// <summary>Can't be confused with the id of a real player.</summary>
    public static string Id(int person) => $"n{person}";
    public static int? PersonOf(string id) => id.StartsWith('n') && int.TryParse(id.AsSpan(1), out int person) ? person : null;

    // ---- weekly ranking

    /// <summary>Players of the weekly ranking, best first. Cached for a minute.</summary>
    public Standing[] Ranking(Week week, DateTime now)
    {
        lock (syncLock)
        {
            if (cached.Week == week.Number && (now - cached.At).Duration() < CacheTime) return list;
            list = RankingAt(week, now);
            cached = (week.Number, now);
            return list;
        }
    }

    /// <summary>Ranking at the end of a week.</summary>
    public Standing[] FinalRanking(Week week) => RankingAt(week, week.End);

    Standing[] RankingAt(Week week, DateTime now)
    {
        var all = new List<Standing>(Count);
        double share = ShareAtStart + (1 - ShareAtStart) * week.Progress(now);
        // Defeats per win. They are spread among the wins, so that nobody loses points while the week goes on.
        double losses = DuelsOfTheBest * 0.4 * gameData.eloWin / (MaxGain + DuelsOfTheBest * 0.4 * gameData.eloLose);
        int shift = seededRandom.Int(0, Count, week.Number, 6);
        for (int place = 0; place < Count; place++)
        {
            int person = (int)((place * 1777L + shift) % Count);  // other winners every week
            if (Level(person) + 1 < gameData.duelsFrom) continue;
            double rank = place / (double)Count, temper = 0.6 + 1.6 * seededRandom.Fraction(person, 7);  // some play early in the week, some late
            if (rank >= WinnerShare)
            {
                all.Add(LosingWeek(person, (rank - WinnerShare) / (1 - WinnerShare), Math.Pow(share, temper)));
                continue;
            }
            // Falls to 0, so that players are found at every number of points.
            double ambition = rank < LowGainRank ? 1 - Math.Pow(rank, 0.3) : (1 - Math.Pow(LowGainRank, 0.3)) * (WinnerShare - rank) / (WinnerShare - LowGainRank);
            double gained = MaxGain * ambition * Math.Pow(share, temper);
            int won = (int)(gained / (gameData.eloWin - losses * gameData.eloLose)), lost = (int)Math.Ceiling(won * losses);
            all.Add(AfterDuels(new(person, StartPoints, 0, 0), won + lost, won));
        }
        all.Sort((a, b) => a.Points != b.Points ? b.Points.CompareTo(a.Points) : a.Person.CompareTo(b.Person));
        return [.. all];
    }

    /// <summary>Result of a player who loses first and then wins every other duel, which brings back half of the loss.</summary>
    /// <param name="depth">0 to 1: higher values lose more.</param>
    Standing LosingWeek(int person, double depth, double share)
    {
        int atFirst = 1 + (int)((MaxFirstDefeats - 1) * depth * depth);
        int inTurns = (int)(atFirst * gameData.eloLose / 2 / Math.Max(gameData.eloWin - gameData.eloLose, 1) * share);
        return AfterDuels(new(person, StartPoints, 0, 0), atFirst + 2 * inTurns, inTurns);
    }

    /// <summary>The standing after further duels.</summary>
    public Standing AfterDuels(Standing who, int duels, int won) =>
        new(who.Person, Math.Max(who.Points + won * gameData.eloWin - (duels - won) * gameData.eloLose, 0), who.Duels + duels, who.Won + won);

    /// <summary>Lifetime rating: points of earlier weeks plus those of the current one.</summary>
    public int LifetimeOf(Standing who)
    {
        double rank = seededRandom.Fraction(who.Person, 13);
        double before = rank < WinnerShare ? MedianLifetimeGain * -Math.Log(1 - rank / WinnerShare) : -MaxLifetimeLoss * Math.Pow((rank - WinnerShare) / (1 - WinnerShare), 2);
        return Math.Max(5 * (int)(before / 5) + who.Points, 0);
    }

    /// <summary>Number of players with more points. The list must be sorted.</summary>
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
