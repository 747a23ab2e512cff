using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>What a hero wears: a costume, or the weapon and armour of his levels.</summary>
public sealed class SkinPlayer : Component
{
    /// <summary>The costume he wears; -1 is none.</summary>
    public int SkinId { get; private set; } = -1;

    public void UpdateInfoSkin(int levelWeapon, int levelArmor, bool isActiveSkin, int skinId)
    {
        if (Get<Figure>() is not { } figure) return;
        SkinId = isActiveSkin ? skinId : -1;
        figure.Attach("weapon", isActiveSkin ? null : Weapon(levelWeapon));
    }

    string? Weapon(int level)
    {
        var all = ObjectDataManager.Instance.equipmentCollection;
        if (all.ListEquipmentDataLevel is not { Count: > 0 } levels || all.GetWeapon(Get<PlayerController>()?.id ?? 0) is not { } weapons) return null;
        return weapons.GetLinkSpine(levels[Math.Clamp(level, 0, levels.Count - 1)].IconId);
    }
}
