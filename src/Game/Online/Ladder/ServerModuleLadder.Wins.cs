using Krelo.Engine;

namespace Krelo.Online;

public sealed partial class ServerModuleLadder
{
    /// <summary>As many as there are others in a group.</summary>
    const int MostWinsOfSeason = 50;

    /// <summary>What the hero who plays now has won this season, as far as the far end has heard of it.</summary>
    public int Wins => ReadGroup(Settings.GetText(UtilityGame.KeyGroupLadder + Hub.selectedSlotId))?.pdt.wi ?? 0;

    /// <summary>Keeps a win of which the far end has heard: the rival is crossed out here too, and the season counts it. Answers the hero's wins.</summary>
    /// <param name="hero">His name at the far end, if he isn't the one who plays now.</param>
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
