/*
 * Tries out the inventory with random changes and prints what it holds before or after them. Bind
 * connects the buttons of the page and has to run first, since Print also writes to that page's
 * log. The changes go through ResourcesUtil and are saved, so they affect the real profile.
 */
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.DevTools;

/// <summary>Adds and removes random items, and lists what the player owns.</summary>
public sealed class TestResourceAccessories : Component
{
    DevLog log = null!;

    static ResourcesUtil Wallet => ResourcesUtil.Instance;

    internal void Bind(DevTestersPage page)
    {
        log = page.Log;
        page.Give.Clicked += AddTest;
        page.Take.Clicked += SubTest;
        page.Describe.Clicked += GetTest;
        page.Materials.Clicked += GetAccessoriesPlayer;
        page.Backup.Do.Clicked += () => OtherPlayerGame.Fetch(page.Backup.Field.Text);
    }

    void Print(string text)
    {
        Log.Info(text);
        log.AddMessage(text);
    }

    /// <summary>
    /// Reads the inventory anew at each call, so a list printed after a change includes that
    /// change.
    /// </summary>
    static string Owned(TypeResources type) => Record.Write(Wallet.GetItems(type).ToArray());

    public void AddTest()
    {
        // The upper bound has to be exclusive, as the indexing in SubTest requires: the ids are 0
        // to 2 and the amounts 1 to 4.
        var id = RandNumber.Random(0, 3);
        var number = RandNumber.Random(1, 5);
        Print($"{TypeResources.Accessory}  {id}  {number}");
        Wallet.AddResource(TypeResources.Accessory, id, number, save: true);
        Print(Owned(TypeResources.Accessory));
    }

    public void SubTest()
    {
        var type = new[] { TypeResources.Materials, TypeResources.Accessory, TypeResources.Cards, TypeResources.Crystals,
            TypeResources.Recipes }[RandNumber.Random(0, 5)];
        var mine = Wallet.GetItems(type).ToArray();
        // With nothing owned of this type there is no valid index to draw, so the click ends
        // without output.
        if (mine.Length == 0) return;
        var entry = mine[RandNumber.Random(0, mine.Length)];
        Print($"Sub :{type}  {entry.idOnInventory}");
        Wallet.SubResource(type, entry.idOnInventory, RandNumber.Random(1, 3), save: true);
        Print(Owned(type));
    }

    public void GetTest()
    {
        GetAccessoriesPlayer();
        int id = RandNumber.Random(0, 3);
        Print($"{id}");
        // Looks up the same id in five tables, to compare what each has under it.
        object[] found = [AccessoriesHelper.GetAccessoryData(id), AccessoriesHelper.GetCardData(id), AccessoriesHelper.GetCrystalData(id),
            AccessoriesHelper.GetMaterialsData(id), AccessoriesHelper.GetRecipesData(id)];
        foreach (var thing in found) Print(Record.Write(thing));
    }

    public void GetAccessoriesPlayer() => Print(Owned(TypeResources.Materials));
}
