using Krelo.Engine;

namespace Krelo.Online;

public sealed partial class ServerModuleLadder
{
    /// <summary>Number of other members in a group.</summary>
    const int MostWinsOfSeason = 50;

    /// <summary>Wins of the current hero in this season, as last confirmed by the server.</summary>
    public int Wins => ReadGroup(Settings.GetText(UtilityGame.KeyGroupLadder + Hub.selectedSlotId))?.pdt.wi ?? 0;

    /// <summary>Counts a win that the server has confirmed, and returns the hero's wins.</summary>
    /// <param name="hero">The hero's id if he isn't the current one.</param>
    public int CountWin(string beaten, string? hero = null)
    {
        var seasons = Hub.dataAccount.dataEventLadder.winLadder;
        if (seasons.Count > 0) seasons[^1] = Math.Clamp(seasons[^1] + 1, 0, MostWinsOfSeason);
        Hub.SaveDataToLocal();
        var player = Hub.dataPlayerCreated.GetSocialId();
        var key = UtilityGame.KeyGroupLadder + (hero?.StartsWith(player) == true ? hero[player.Length..] : Hub.selectedSlotId.ToString());
        if (ReadGroup(Settings.GetText(key)) is not { } group) return 0;
        group.ldid.Add(beaten);
        group.pdt.wi++;
        Settings.SetText(key, StringCompressor.CompressString(Record.Write(group)));
        return group.pdt.wi;
    }
}
