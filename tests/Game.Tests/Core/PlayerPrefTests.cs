/*
 * Stores two settings, offers four keys to the preference list and checks which of them it takes
 * up.
 */
using Krelo.Core;
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Tests.Core;

public class PlayerPrefTests
{
    [Fact]
    public void Settings_that_exist_are_listed_once()
    {
        using var stage = new Stage();
        CoreParts.Register(stage);
        UiParts.Register(stage);
        stage.Service<Settings>().SetText("TimeToFreeChest_3", "soon");
        stage.Service<Settings>().SetFloat("level", 0.4f);
        var list = PlayerPrefManager.Instance;
        // The name and the number form the key "TimeToFreeChest_3". The repeated 3 is dropped, 4
        // has no stored setting, and "level" therefore gets index 1.
        list.AddKey(TypeValue.String, isSave: true, UtilityGame.KeyTimeToChestFree, 3);
        list.AddKey(TypeValue.String, isSave: true, UtilityGame.KeyTimeToChestFree, 3);
        list.AddKey(TypeValue.String, isSave: true, UtilityGame.KeyTimeToChestFree, 4);
        list.AddKey(TypeValue.Float, isSave: false, "level");
        Assert.Equal([new("TimeToFreeChest_3", 0, isSave: true, TypeValue.String, "soon"), new("level", 1, isSave: false, TypeValue.Float, "0.4")],
            list.listKeys);
    }
}
