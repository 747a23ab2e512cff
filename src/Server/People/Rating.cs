namespace Krelo.Server;

/// <summary>Converts between rating points and duels.</summary>
public static class Rating
{
    /// <summary>Rating of new players.</summary>
    public const int Start = 1000;

    /// <summary>The fewest duels, and how many of them were won, that lead to a rating.</summary>
    /// <param name="rating">A multiple of 5, as all ratings are.</param>
    /// <param name="least">Least number of duels.</param>
    public static (int Duels, int Won) FewestDuels(int rating, int least, int win = 20, int lose = 15)
    {
        for (int duels = Math.Max(least, 0); duels < least + 1000; duels++)
        {
            int gained = rating - Start + duels * lose;
            if (gained >= 0 && gained % (win + lose) == 0 && gained / (win + lose) <= duels)
                return (duels, gained / (win + lose));
        }
        return (least, least / 2);                         // impossible rating
    }
}
