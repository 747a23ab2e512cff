using Krelo.Balance;
using Krelo.Engine;

namespace Krelo.Tests;

public class BalanceTests
{
    [Fact]
    public void Tables_are_what_the_curves_say()
    {
        Assert.All(Sheet.All, sheet =>
        {
            var table = File.ReadAllText(Path.Combine(Folders.Content, "tables", sheet.Name + ".csv"));
            Assert.True(sheet.Text(table) == table, sheet.Name + " differs from its curve: run ./balance");
        });
    }
}
