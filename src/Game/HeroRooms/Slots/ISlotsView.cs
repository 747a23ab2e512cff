using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.HeroRooms;

/// <summary>View of the hero selection: a list in windows of usual size, cards in small ones.</summary>
public interface ISlotsView
{
    Button NewHero { get; }
    Button Play { get; }
    Button Delete { get; }
    Button Quit { get; }

    /// <summary>Raised with the index of the slot that the player has selected.</summary>
    event Action<int>? Picked;

    void ShowSlots(IReadOnlyList<HeroSlot> slots, int most);
    void ShowHero(int index, HeroSlot slot, HeroStrength strength, HeroSlot? before, HeroSlot? after);
    /// <summary>Shows the levels and looks of weapon, armour, ring and amulet, and the worn charms; null is an empty place.</summary>
    void ShowEquipment(IReadOnlyList<(string Picture, int Look, int Level)> equipment, IReadOnlyList<(string Picture, int Rarity, string Name)?> worn);
}
