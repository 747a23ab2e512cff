using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>Applies the look of a hero: a costume, or the weapon and armour of the equipment's levels.</summary>
public sealed class SkinPlayer : Component
{
    /// <summary>Id of the costume; -1 for none.</summary>
    public int SkinId { get; private set; } = -1;

    public void UpdateInfoSkin(int levelWeapon, int levelArmor, bool isActiveSkin, int skinId)
    {
        if (Get<Figure>() is not { } figure) return;
        SkinId = isActiveSkin ? skinId : -1;
        figure.Dress(Get<PlayerController>()?.id ?? 0, SkinId, LookOf(levelWeapon), LookOf(levelArmor));
    }

    /// <summary>Look of a piece of equipment at a level, 0 to 4.</summary>
    public static int LookOf(int level) =>
        ObjectDataManager.Instance.equipmentCollection.ListEquipmentDataLevel is { Count: > 0 } levels
            ? levels[Math.Clamp(level, 0, levels.Count - 1)].IconId
            : 0;
}
