namespace Krelo.Core;

/// <summary>The sounds of windows and of the game itself; each is named like its file.</summary>
public enum TypeSoundSE
{
    StartGame, ClickButton, ShowPopUp, HidePopUp, Unlock, DeleteChar, UpdateGold, UpdateSoul, BuyPackage, Victory, Defeat, Deined, SkipBattle,
    TakeScreenshot, TutorialComplete, TutorialClickOutSide, PVPReady, PVPFight, PVPOpenGate, PVPCloseGate, PVPKiemDat, OpenChest,
}
