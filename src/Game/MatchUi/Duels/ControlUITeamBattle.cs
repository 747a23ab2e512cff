namespace Krelo.MatchUi;

/// <summary>The screen of a fight that both heroes fight by themselves.</summary>
public sealed class ControlUITeamBattle : ControlUIPVP;
