/*
 * Checks two result windows built on fresh scene objects and stepped by hand with stage.Update.
 * One test compares the laid-out frames of a label and a coin picture in each language; the other
 * sends keys and clicks at chosen numbers of updates and counts how often the retry button fires.
 */
using Krelo.Core;
using Krelo.Engine;
using Krelo.MatchUi;

namespace Krelo.Tests.MatchUi;

public class DuelEndTests : OnePlayerTest
{
    [Theory, InlineData(true), InlineData(false)]
    public void Label_of_the_bet_does_not_overlap_the_coins(bool won)
    {
        foreach (var language in Enum.GetValues<LanguageType>())
        {
            Localize.SetCurrentLanguage(language);
            var end = new SceneObject("end").Add<DuelResultView>(v => v.Build());
            end.ShowBet(won, "48.3K", "3000", "20", "2");
            end.Window.Open();
            stage.Update();
            var row = end.Window.Object.GetAllInDescendants<Group>().First(group => group.Object.Name == "win_bet").Object;
            var words = row.GetInDescendants<Label>()!;
            var coin = row.GetAllInDescendants<Picture>().First(picture => picture.Name == "ui/coin_gold");
            // The right edge of the words is the smaller of text room and frame width, added to
            // the frame's X. It may touch the coin but not pass it.
            Assert.True(words.Frame.X + MathF.Min(words.TextRoom.X, words.Frame.Width) <= coin.Frame.X, $"{language}: {words.Text}");
            end.Object.Destroy();
        }
    }

    [Fact]
    public void Clicks_and_keys_of_the_fight_do_not_use_up_a_turn_on_the_Ladder()
    {
        var root = new SceneObject("end");
        root.Add<ScreenRoot>();
        var end = root.Add<LadderResultView>(v => v.Build());
        end.Show(won: false, new(), new(), gained: 0, wins: 0, turns: 3, "");
        int rematches = 0;
        end.Retry.Clicked += () => rematches++;
        void EnterAndClick(int updatesLater)
        {
            stage.Service<Input>().Tap(Key.Enter);
            for (int i = 0; i < updatesLater; i++) stage.Update();
            // The three updates after this click let it take effect before the count is read.
            stage.Service<Input>().ClickOn(end.Retry);
            for (int i = 0; i < 3; i++) stage.Update();
        }
        end.Open();
        while (!end.Window.IsOpen) stage.Update();
        EnterAndClick(0);
        EnterAndClick(20);
        Assert.Equal(0, rematches);
        // Sixty updates after the key, the click counts. The total of one shows that the Enter
        // before it did not count as well.
        EnterAndClick(60);
        Assert.Equal(1, rematches);
    }
}
