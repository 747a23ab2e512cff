using Krelo.Engine;

namespace Krelo.Online;

public sealed partial class ServerModuleLadder
{
    /// <summary>Crosses somebody out in the group that is kept here. Answers the player's wins.</summary>
    public int CountWin(string beaten)
    {
        var key = UtilityGame.KeyGroupLadder + Hub.selectedSlotId;
        if (ReadGroup(Settings.GetText(key)) is not { } group) return 0;
        group.ldid.Add(beaten);
        group.pdt.wi++;
        Settings.SetText(key, StringCompressor.CompressString(Record.Write(group)));
        return group.pdt.wi;
    }
}
