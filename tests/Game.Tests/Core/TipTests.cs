/*
 * Clicks through the tips of the loading view and checks that the tip about resetting skills is
 * shown to a player of level 4 but not to one of level 0.
 */
using Krelo.Core;
using Krelo.Engine;

namespace Krelo.Tests.Core;

public class TipTests : OnePlayerTest
{
    [Theory]
    [InlineData(0, false)]
    [InlineData(4, true)]
    public void Tip_about_resetting_skills_is_hidden_from_beginners(int level, bool isTold)
    {
        Hub.currentDataPlayer!.Level = level;
        var loading = new SceneObject("loading");
        loading.Add<LoadingView>(view => view.Destination = new("almost-village", "Almost Village"));
        stage.Update();
        var tip = loading.Find("tip")!;
        var said = new HashSet<string>();
        // Many more clicks than there are different texts; the set keeps each text once.
        for (int i = 0; i < 300; i++)
        {
            said.Add(tip.Find("text")!.Get<Label>()!.Text);
            tip.Find("next")!.Get<Button>()!.Click();
        }
        Assert.Equal(isTold, said.Contains(Localize.GetLocalizedString("tip_17")));
        // Without this check the case of the beginner would also pass if no tips were shown at
        // all.
        Assert.True(said.Count > 8, $"only {said.Count} tips");
    }
}
