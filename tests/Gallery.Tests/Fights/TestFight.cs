using Krelo.Core;
using Krelo.Engine;

namespace Krelo.Gallery.Tests;

/// <summary>A short, deterministic fight whose result is summarized in "fought.txt".</summary>
/// <param name="Duration">Seconds until it is ended.</param>
/// <param name="Play">Called before each update with the elapsed seconds, to press the player's keys.</param>
sealed record TestFight(string Name, float Duration, Action<FightRecorder> Build, Action<float>? Play = null)
{
    /// <summary>A similar fight. Only the lines that differ from it are recorded.</summary>
    public string? ComparedWith { get; init; }

    /// <summary>Runs the fight on a stage of its own and returns the lines of its summary.</summary>
    public List<string> Fight()
    {
        try
        {
            using var stage = new Stage(new() { Seed = 5, Calendar = () => new(2026, 6, 1, 12, 0, 0) });
            stage.Service<Screen>().Resize(1280, 720);
            stage.Service<Art>().ShowsPreviews = false;
            Localize.CurrentLanguage = LanguageType.English;
            using var referee = new FightRecorder(stage);
            stage.Build(() => Build(referee));
            for (float time = 0; time < Duration && referee.OwnSummary == null; time += Clock.Tick)
            {
                Play?.Invoke(time);
                stage.Update();
                referee.Update();
            }
            return referee.Summarize();
        }
        catch (Exception error) { return [$"{error.GetType().Name}: {error.Message.ReplaceLineEndings(" ")}"]; }
    }
}
