using Krelo.Core;
using Krelo.Engine;

namespace Krelo.Gallery.Tests;

/// <summary>One short fight that is always the same.</summary>
/// <param name="Play">Called before each update: whoever has the keys.</param>
sealed record Bout(string Name, float Lasts, Action<Referee> Build, Action<float>? Play = null)
{
    /// <summary>Plays it in a stage of its own, and tells what has happened.</summary>
    public List<string> Fight()
    {
        try
        {
            using var stage = new Stage(new() { Seed = 5, Calendar = () => new(2026, 6, 1, 12, 0, 0) });
            stage.Service<Screen>().Resize(1280, 720);
            stage.Service<Art>().IsHasty = false;
            Localize.CurrentLanguage = LanguageType.English;
            using var referee = new Referee(stage);
            stage.Build(() => Build(referee));
            for (float time = 0; time < Lasts && referee.Sum == null; time += Clock.Tick)
            {
                Play?.Invoke(time);
                stage.Update();
                referee.Look();
            }
            return referee.Tell();
        }
        catch (Exception error) { return [$"{error.GetType().Name}: {error.Message.ReplaceLineEndings(" ")}"]; }
    }
}
