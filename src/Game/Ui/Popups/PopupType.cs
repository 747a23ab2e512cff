namespace Krelo.Ui;

/// <summary>The popups that every scene shares.</summary>
public enum PopupType { None, Notification, Info, BigInfo, BuyItem, Language, ScreenShot, BuyTurn, PowerUpVideo, BonusLevelUp }
