using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.HeroRooms;

/// <summary>The player's heroes, one of them chosen: a list in a usual window, cards in a small one.</summary>
public interface ISlotsView
{
    Button NewHero { get; }
    Button Play { get; }
    Button Delete { get; }
    Button Quit { get; }

    /// <summary>Another hero was chosen, by his place.</summary>
    event Action<int>? Picked;

    void ShowSlots(IReadOnlyList<HeroSlot> slots, int most);
    void ShowHero(int index, HeroSlot slot, HeroStrength strength, HeroSlot? before, HeroSlot? after);
    /// <summary>Weapon, armour, ring and amulet, then his charms; null is an empty place.</summary>
    void ShowThings(IReadOnlyList<(string Picture, int Look, int Level)> equipment, IReadOnlyList<(string Picture, int Rarity, string Name)?> worn);
}
