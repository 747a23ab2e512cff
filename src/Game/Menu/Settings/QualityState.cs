namespace Krelo.Menu;

/// <summary>The quality settings. Each value is the highest frame rate, in frames per second.</summary>
public enum QualityState { VeryLow = 20, Low = 30, Medium = 40, High = 50, Ultra = 60 }
