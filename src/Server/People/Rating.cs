namespace Krelo.Server;

/// <summary>What the points of a duellist tell of his duels.</summary>
public static class Rating
{
    /// <summary>With so many everybody begins.</summary>
    public const int Start = 1000;

    /// <summary>How many duels lead to a rating, and how many of them were won: as few as possible, but so many at least. It must be a whole number of fives,
    /// as all are that wins and defeats can make.</summary>
    public static (int Duels, int Won) Past(int rating, int least, int win = 20, int lose = 15)
    {
        for (int duels = Math.Max(least, 0); duels < least + 1000; duels++)
        {
            int gained = rating - Start + duels * lose;
            if (gained >= 0 && gained % (win + lose) == 0 && gained / (win + lose) <= duels) return (duels, gained / (win + lose));
        }
        return (least, least / 2);                         // nobody gets there by duels alone
    }
}
