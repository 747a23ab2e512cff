namespace Krelo.MatchUi;

/// <summary>The HUD of a duel in which the AI controls both heroes.</summary>
public sealed class ControlUITeamBattle : ControlUIPVP;
