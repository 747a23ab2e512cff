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
        figure.Dress(Get<PlayerController>()?.id ?? 0, SkinId, LookOf(levelWeapon), LookOf(levelArmor));
    }

    /// <summary>How a piece of some level looks: 0 to 4.</summary>
    public static int LookOf(int level) =>
        ObjectDataManager.Instance.equipmentCollection.ListEquipmentDataLevel is { Count: > 0 } levels
            ? levels[Math.Clamp(level, 0, levels.Count - 1)].IconId
            : 0;
}
