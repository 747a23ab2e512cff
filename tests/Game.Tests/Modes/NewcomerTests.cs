/*
 * Plays the game from its start with a simulated newcomer and records the places he passes
 * through. Each turn of the loop lets him act, updates the stage and notes the current scene, or
 * the stage number during a campaign match. The recorded route must match exactly, and the log
 * must not mention missing sounds or music.
 */
using Krelo.Boot;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Gallery;
using Krelo.Modes;

namespace Krelo.Tests.Modes;

/// <summary>The first session of a new player, from the title screen on.</summary>
[Trait("Takes", "long")]
public sealed class NewcomerTests : IDisposable
{
    readonly Stage stage = new(new() { Seed = 1 });

    public void Dispose() => stage.Dispose();

    [Fact]
    public void First_session_leads_from_the_tutorial_to_the_third_stage()
    {
        using var log = new LogLines();
        GameParts.Begin(stage);
        var newcomer = new Newcomer(stage);
        var seen = new List<string>();
        // Ends at the third stage, or after 400 s of game time if he gets stuck.
        for (float t = 0; t < 400 && seen.LastOrDefault() != "stage 3"; t += Clock.Tick)
        {
            newcomer.Play();
            stage.Update();
            var place = ManagerModeBase.Instance is ManagerPVEMode match ? "stage " + (match.stageId + 1) : stage.Scenes.Current;
            // Loading screens are left out and a place is added only when it changes, so staying
            // there for many ticks gives one entry.
            if (place != nameof(NameScene.loadingScene) && seen.LastOrDefault() != place) seen.Add(place);
        }
        Assert.Equal(["loadingMenu", "gameplayHeroTryingMode", "SelectCharacter", "mainMenu", "stage 1", "mainMenu", "stage 2", "mainMenu", "stage 3"], seen);
        Assert.DoesNotContain(log, line => line.Contains("There is no sound") || line.Contains("There is no music"));
    }
}
