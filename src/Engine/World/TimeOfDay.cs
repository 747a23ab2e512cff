namespace Krelo.Engine;

/// <summary>The time of day at which a land is shown. In the afternoon its sky and distance are those of the evening, and the rest that of the day.</summary>
public enum TimeOfDay { Day, Afternoon, Evening }
