namespace Krelo.Menu;

/// <summary>How many pictures a second are drawn at most.</summary>
public enum QualityState { VeryLow = 20, Low = 30, Medium = 40, High = 50, Ultra = 60 }
