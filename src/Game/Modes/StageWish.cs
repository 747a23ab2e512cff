using Krelo.Core;

namespace Krelo.Modes;

/// <summary>What the player wants to play, and as whom.</summary>
public sealed record StageWish(int HeroId, TypeLevelMap Difficulty, int MapId, int StageId);

/// <summary>Where wishes for a stage go: <c>stage.Service&lt;StageDoor&gt;().Enter</c>. Whoever runs matches fills it; until then it is locked.</summary>
public sealed class StageDoor
{
    public Action<StageWish>? Enter { get; set; }
}
