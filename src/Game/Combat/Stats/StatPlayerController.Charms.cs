/*
 * Turns the charms that a hero wears into changes of the effect objects held by this class.
 * LoadAccessory walks the list, attaches the visible object of a charm, and gives each of its
 * properties to Load, which filters it by mode and hero before CharmEffects.Apply receives it. The
 * effect fields are null until LoadBaseStats has run, so that call has to come first.
 */
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>Loads the charms of a hero.</summary>
public sealed partial class StatPlayerController
{
    /// <param name="listAccessories">Pairs of numbers: a charm's id, and its level.</param>
    public void LoadAccessory(List<int> listAccessories)
    {
        // An unpaired last number is ignored: 5 numbers give 2 charms.
        for (int i = 0; i < listAccessories.Count / 2; i++)
        {
            int id = listAccessories[2 * i], level = listAccessories[2 * i + 1];
            if (!ObjectDataManager.Instance.accessoriesData.AccessoriesDataDict.TryGetValue(id, out var charm))
            {
                Log.Error($"There is no charm {id}");      // heroes of other players come from the server
                continue;
            }
            CreateAccessory(charm.Name);
            var indicator = new CharmIndicator(_pController, charm.spriteName);
            foreach (int property in charm.listIdsPropertype) Load(AccessoriesHelper.GetPropertyData(property), level, indicator);
        }
    }

    void Load(PropertyData property, int level, CharmIndicator indicator)
    {
        // One charm can mix properties for several modes and heroes, so a mismatch drops this
        // property only.
        if (!IsApplyToUnit(property.applyToUnit) || !IsApplyToHero(property.applyToHero)) return;
        // The level is an index from 0, clamped to the list: with 3 entries, level 7 reads index 2
        // and level -1 index 0. A null or empty list falls back to the fixed value.
        float value = property.valuePerLevel is { Count: > 0 } levels ? levels[Math.Clamp(level, 0, levels.Count - 1)] : property.value;
        // The value fills one part and leaves the other 0: 5 becomes (5, 0) if normal, otherwise
        // (0, 5).
        var (flat, share) = property.isNormal ? (value, 0f) : (0f, value);
        CharmEffects.Apply(property.statType, new(this, _pController, indicator, level, flat, share, property.valueCustom));
    }

    /// <summary>Attaches the visible object of a charm to the hero, if it has one.</summary>
    public void CreateAccessory(string name)
    {
        if (ObjectDataManager.Instance.GetAccessory(name) is { } thing) SetDefaultAccessory(thing);
    }

    public void SetDefaultAccessory(SceneObject thing)
    {
        thing.Parent = _pController.heart;
        thing.Position = default;
        thing.Angle = 0;
        thing.Scale = System.Numerics.Vector2.One;
    }

    public static bool IsApplyToUnit(ApplyType applyType) => applyType switch
    {
        ApplyType.ALL => true, ApplyType.ENEMIES => !Battle.Instance.IsFightingMode, ApplyType.PLAYER => Battle.Instance.IsFightingMode, _ => false,
    };

    /// <summary>
    /// An id of -1 stands for any hero.
    /// </summary>
    public bool IsApplyToHero(int heroId) => heroId == -1 || heroId == _pController.id;
}
