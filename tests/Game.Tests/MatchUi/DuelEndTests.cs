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
            Assert.True(words.Frame.X + MathF.Min(words.TextRoom.X, words.Frame.Width) <= coin.Frame.X, $"{language}: {words.Text}");
            end.Object.Destroy();
        }
    }
}
