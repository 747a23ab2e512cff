using Krelo.Engine;

namespace Krelo.Online;

public sealed partial class ServerModuleLadder
{
    /// <summary>As many as there are others in a group.</summary>
    const int MostWinsOfSeason = 50;

    /// <summary>Keeps a win of which the far end has heard: the rival is crossed out here too, and the season counts it. Answers the player's wins.</summary>
    public int CountWin(string beaten)
    {
        var seasons = Hub.dataAccount.dataEventLadder.winLadder;
        if (seasons.Count > 0) seasons[^1] = Math.Clamp(seasons[^1] + 1, 0, MostWinsOfSeason);
        Hub.SaveDataToLocal();
        var key = UtilityGame.KeyGroupLadder + Hub.selectedSlotId;
        if (ReadGroup(Settings.GetText(key)) is not { } group) return 0;
        group.ldid.Add(beaten);
        group.pdt.wi++;
        Settings.SetText(key, StringCompressor.CompressString(Record.Write(group)));
        return group.pdt.wi;
    }
}
