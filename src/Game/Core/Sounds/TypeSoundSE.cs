namespace Krelo.Core;

/// <summary>Sound effects of the user interface and of matches. Each member has the name of its sound.</summary>
public enum TypeSoundSE
{
    StartGame, ClickButton, ShowPopUp, HidePopUp, Unlock, DeleteChar, UpdateGold, UpdateSoul, BuyPackage, Victory, Defeat, Deined, SkipBattle,
    TakeScreenshot, TutorialComplete, TutorialClickOutSide, PVPReady, PVPFight, PVPOpenGate, PVPCloseGate, PVPKiemDat, OpenChest,
}
