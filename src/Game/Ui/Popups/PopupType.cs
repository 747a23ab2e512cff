namespace Krelo.Ui;

/// <summary>The popups that all scenes share.</summary>
public enum PopupType { None, Notification, Info, BigInfo, BuyItem, Language, ScreenShot, BuyTurn, PowerUpVideo, BonusLevelUp }
