using Krelo.Boot;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Tests;

/// <summary>The window is closed in the middle of a match.</summary>
public sealed class QuitTests : MatchRoom
{
    readonly string folder;

    public QuitTests() : this(Directory.CreateTempSubdirectory("quit").FullName) { }
    QuitTests(string folder) : base(1, folder) => this.folder = folder;

    public override void Dispose()
    {
        base.Dispose();
        Directory.Delete(folder, true);
    }

    [Fact]
    public void Whoever_quits_in_place_of_an_answer_has_lost()
    {
        const int stageNumber = 7;
        Enter(stageNumber, 20);
        Match.GameOver(false);
        Until(() => Match.canBackToMenu, 10);
        stage.Dispose();

        using var next = new Stage(new() { Data = folder });
        GameParts.Register(next);
        GameManager.Instance.LoadPlayerCreated();
        GameManager.Instance.SelectPlayerStartGame(0);
        Assert.Equal((int)TypeLevelMap.Normal * 1_000_000 + stageNumber - 1, GameManager.Instance.currentDataPlayer!.stageIdLose);
    }

    [Theory, InlineData(0), InlineData(60)]
    public void What_was_found_is_kept(int frames)
    {
        long gold = ResourcesUtil.Instance.GetResourceGold();
        Enter(1, 1);
        for (int i = 0; i < frames; i++) stage.Update();
        Match.AddValueResourcesCommon(TypeResourcesValue.Gold, 7);
        stage.Dispose();

        using var next = new Stage(new() { Data = folder });
        GameParts.Register(next);
        GameManager.Instance.LoadPlayerCreated();
        GameManager.Instance.SelectPlayerStartGame(0);
        Assert.Equal(gold + 7, ResourcesUtil.Instance.GetResourceGold());
    }
}
