/*
 * Keeps the power-ups of each match mode and changes the amounts in the lists it was given.
 * AddValue and SubValue act on the current mode, AddAll on a named one, and all three go through
 * Change.
 */
namespace Krelo.Profile;

/// <summary>The power-ups: a list of four for each match mode.</summary>
public sealed class UserResourceCollectionValue : UserResource
{
    public Dictionary<TypeMode, List<DataPowerUp>> powerUpDict = [];

    /// <summary>The power-ups for the current match mode. Modes without their own use those of the campaign.</summary>
    public List<DataPowerUp> CollectionsValue
    {
        get
        {
            if (powerUpDict.TryGetValue(ProfileNeeds.Instance.CurrentModePlay, out var own))
                return own;
            // The new list is stored too, so later calls get the same one.
            if (!powerUpDict.TryGetValue(TypeMode.PVEMode, out var campaign)) powerUpDict[TypeMode.PVEMode] = campaign = [];
            return campaign;
        }
    }

    public override void SetValue(object valueSet)
    {
        powerUpDict = Cast<Dictionary<TypeMode, List<DataPowerUp>>>(valueSet);
        InitCollection();
    }

    /// <summary>
    /// The id is the position in the current mode's list; a position outside it throws.
    /// </summary>
    public override void AddValue(int idAdd, long valueAdd) => Change(CollectionsValue[idAdd], valueAdd);
    public override void SubValue(int idSub, long valueSub) => Change(CollectionsValue[idSub], -valueSub);

    /// <summary>
    /// Adds as long and limits before the cast: 3 minus 5 gives 0, and a huge sum stops at
    /// int.MaxValue.
    /// </summary>
    static void Change(DataPowerUp power, long by) => power.total = (int)Math.Clamp(power.total + by, 0, int.MaxValue);

    public void AddAll(TypeMode type, int valueAdd)
    {
        foreach (var power in powerUpDict[type])
        {
            Change(power, valueAdd);
            InvokeEventChange((int)type);
        }
    }

    public override long GetValue(int id) => throw new NotImplementedException("Power-ups are counted by mode.");

    public void InitCollection()
    {
        // Goes through a copy of the keys, because the loop assigns to the dictionary.
        foreach (var mode in powerUpDict.Keys.ToArray())
        {
            var list = powerUpDict[mode] ??= [];
            while (list.Count < UtilityGame.listNamePowerUp.Count) list.Add(new());
        }
    }
}
