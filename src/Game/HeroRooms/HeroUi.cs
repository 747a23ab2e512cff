using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.HeroRooms;

/// <summary>Helpers shared by the hero windows: equipment and costumes of a hero slot, icons, names, and layout.</summary>
static class HeroUi
{
    /// <summary>Skill id of each hero's basic attack. Its icon stands for the attack stat.</summary>
    static readonly int[] attacks = [0, 20, 27, 34, 41];
    public const string Defence = "skills/skill_8", Health = "skills/skill_9", AttackSpeed = "skills/skill_14", MoveSpeed = "skills/skill_13",
        Critical = "skills/skill_15";

    /// <summary>Text colour of stat gains.</summary>
    public static readonly Colour GainColour = Pigment.Malachite.Shade();
    /// <summary><see cref="GainColour"/> as a colour tag for use inside a text.</summary>
    public static readonly string GainTag = $"{GainColour.R:X2}{GainColour.G:X2}{GainColour.B:X2}FF";

    /// <summary>Skill tree nodes whose skills are unique to the hero.</summary>
    public static readonly int[] OwnSkills = [0, 1, 4, 5, 13, 14, 19];

    // ---- equipment of a hero slot

    /// <summary>Id of the worn costume; -1 if none.</summary>
    public static int CostumeOf(DataCreatePlayerInfo slot) => slot.dataPlayer?.activeSkinId ?? -1;

    /// <summary>Levels of weapon, armour, ring and amulet, counted from 0.</summary>
    public static int[] GearOf(DataCreatePlayerInfo slot) => slot.dataPlayer is { } record
        ? [record.itemWeapon.level, record.itemArmor.level, record.itemRing.level, record.itemVong.level]
        : [slot.LvWeapon, slot.LvArmor, slot.LvRing, slot.LvVong];

    public static int LookOf(int level) => SkinPlayer.LookOf(level);

    /// <summary>Art that must be loaded before the hero is shown.</summary>
    public static string[] DrawingsOf(DataCreatePlayerInfo slot) => Clothes.DrawingsOf(slot.idPlayer, CostumeOf(slot));

    // ---- icons and texts

    public static string Attack(int hero) => "skills/skill_" + attacks[hero];
    public static string NameOf(int hero) => Localize.GetLocalizedString("hero_name_" + ((string[])["madder", "gamboge", "patina", "woad", "murex"])[hero]);
    /// <summary>Description of a skill. The five basic attacks share a name, but each hero has a description of its own.</summary>
    public static string DescriptionOf(int hero, Skill skill) =>
        attacks.Contains(skill.Id) && Localize.GetLocalizedString("basic_attack_" + hero) is { Length: > 0 } own ? own : skill.Description;

    public static string Level(int level) => UtilityGame.Format(Localize.GetLocalizedString("level_number"), level);

    /// <summary>Minimum width of a window's sheet.</summary>
    public const float SheetWidth = 1232;

    /// <summary>Adds a content group of fixed size, centred on the sheet.</summary>
    public static Group PutCentred(Panel sheet, float height = 608) =>
        sheet.Put<Group>("content", new(0, 0, SheetWidth, height), g => { g.Pivot = default; g.Anchors = Edges.Middle; });

    /// <summary>Adds a content group that is stretched to the width of the sheet.</summary>
    public static Group PutStretched(Panel sheet, float height = 608) =>
        sheet.Put<Group>("content", new(0, 0, SheetWidth, height), g => { g.Pivot = default; g.Anchors = Edges.Sides; });

    public static Label PutText(Widget on, Box frame, TextStyle style, Edges edges = Edges.None) =>
        on.Put<Label>("text", frame, l => { l.Style = style; l.Anchors = edges; });
    public static Picture PutIcon(Widget on, Box frame, string drawing) => on.Put<Picture>("sign", frame, p => p.Name = drawing);

    /// <summary>Adds a plain background patch that groups related widgets.</summary>
    public static Picture PutPatch(Widget on, Box frame, Edges edges = Edges.None) =>
        on.Put<Picture>("patch", frame, p =>
        {
            p.Sprite = Paper.Patch(frame.Width, frame.Height, "#ecd9b2", radius: 12);
            p.Fit = PictureFit.Stretch;
            p.Anchors = edges;
        });
}
