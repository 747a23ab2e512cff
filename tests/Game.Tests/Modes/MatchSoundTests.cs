/*
 * Checks that sounds and music named in the game's data can be found, and that winning and losing
 * play the right ones. The first test requests every name it collects and then searches the log
 * for complaints; the others play a match through Begin and read NowPlaying and RequestedSounds at
 * each step.
 */
using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Tests.Modes;

/// <summary>Sounds and music of a match.</summary>
public class MatchSoundTests : MatchTestBase
{
    Sound Sound => stage.Service<Sound>();

    void Begin(int number)
    {
        Enter(number, level: 3);
        // The hero cannot be controlled right after loading, so the tests start once he can.
        Until(() => Hero.isControl, 5);
    }

    [Fact]
    public void Sounds_named_in_tables_and_animations_exist()
    {
        // Opened before the first request, since missing sounds are noticed only through the log.
        using var log = new LogLines();
        var data = ObjectDataManager.Instance;
        foreach (var skill in data.skillCollection.ListSkill.OfType<SkillActive>().Where(s => s.Audio != ""))
            Sound.Play(skill.Audio);
        foreach (var stage in data.campaign.listAllMap.SelectMany(map => map.listMapState))
            Sound.Music(stage.bgAudio);
        for (int hero = 0; hero < HeroTemplates.Count; hero++)
        {
            var figure = stage.Service<Figures>().Find("hero" + hero)!;
            // Clip events whose names yield no sound for the prefix are passed over.
            foreach (var moment in figure.Clips.SelectMany(clip => figure.Find(clip)!.Events))
                if (new ClipEventNames("hear_").Of(moment.Name) is { } sound) Sound.Play(sound);
        }
        // Guards against empty tables, with which the log check below would pass without testing
        // anything.
        Assert.True(Sound.RequestedSounds.Count > 100);
        Assert.DoesNotContain(log, line => line.Contains("There is no"));
    }

    [Theory]
    [InlineData(1, "almost-village")]
    [InlineData(15, "almost-village-blunder")]
    public void Win_plays_its_sounds_and_music(int number, string land)
    {
        Begin(number);
        Assert.Equal(land, Sound.NowPlaying);
        while (Match.TotalEnemyRemaining > 0) Match.CheckTotalEnemy();
        // The enemy count was brought to zero without a fight; the ending itself still needs game
        // time.
        Until(() => Match.canBackToMenu, 10);
        Assert.Equal("victory", Sound.NowPlaying);
        Wait(1);
        Assert.Contains("Victory", Sound.RequestedSounds);
        Assert.Contains("star_land", Sound.RequestedSounds);
    }

    [Fact]
    public void Defeat_music_plays_when_the_revival_is_declined()
    {
        Begin(1);
        // Twice the full health makes a single blow deadly.
        Hero.ReduceHealth(Hero.stat.health.GetFinal() * 2, isCrit: false);
        Until(() => Match.canBackToMenu, 10);
        Assert.Contains("Defeat", Sound.RequestedSounds);
        // While the revival is still on offer, the music of the land goes on.
        Assert.Equal("almost-village", Sound.NowPlaying);
        Match.NoRevive();
        Assert.Equal("defeat", Sound.NowPlaying);
    }
}
