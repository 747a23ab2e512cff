/*
 * Judges the text of one cell by the name of a kind and answers with a message, or with null if
 * the cell is fine. The constructor first gathers the ids that other tables define and then fills
 * a dictionary from the name of a kind to the function that checks it. Check takes the marks ? and
 * ~ off the kind, deals with empty cells and calls that function for the cell or for each of its
 * values. The ids are read once, so the tables must hold their rows before an instance is made.
 * Kinds that depend on earlier rows are handled in CellCheck.
 */
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Bake;

/// <summary>Checks single cells by the kind of their column. The messages are meant for the author of the table.</summary>
sealed class CellKinds
{
    /// <summary>
    /// Each of these becomes a kind under the name of its type. An enumeration used as a kind in
    /// Columns must be listed here, or looking it up throws.
    /// </summary>
    static readonly Type[] Enumerations =
    [
        typeof(StatType), typeof(ApplyType), typeof(TypeResources), typeof(TypeLevelMap), typeof(TypePremiumUser), typeof(QuestType), typeof(AchievementType),
        typeof(TypeItemSell), typeof(SkillTypeName), typeof(SkillType),
    ];

    static readonly string[] Currencies = [UtilityGame.Gold, UtilityGame.Soul, UtilityGame.Skip, UtilityGame.Stamina, UtilityGame.EventCoin];

    // Ids that exist in other tables, to find references to missing rows.
    readonly Dictionary<string, Func<string, string?>> kinds;
    /// <summary>
    /// Types without an entry aren't checked for missing rows; see ItemTextProblem, which also
    /// treats costumes apart.
    /// </summary>
    readonly Dictionary<TypeResources, HashSet<int>> itemIds = [];
    /// <summary>
    /// Costumes are known by hero and id together, so costume 2 of hero 0 says nothing about
    /// costume 2 of hero 1.
    /// </summary>
    readonly HashSet<(int Hero, int Skin)> skins = [];
    readonly HashSet<int> properties, enemies;
    readonly ContentNames contentNames;

    /// <summary>
    /// Maps is a count, so the ids of maps run from 0 to 5. FiveMinutes is the step for the kind
    /// seconds: 600 passes, 400 doesn't. WidestRange is a factor: for between, 400~1600 still
    /// passes, and 400~1700 is refused as probably a slip.
    /// </summary>
    const int Maps = 6, FiveMinutes = 300, WidestRange = 4;

    public CellKinds(Tables tables, ContentNames contentNames)
    {
        this.contentNames = contentNames;
        // These types of item have a table of their own that lists the valid ids. The column is
        // named for each, because rarity_fragments keeps its ids in idRarity.
        foreach (var (type, table, column) in new[]
        {
            (TypeResources.Accessory, "accessories", "id"), (TypeResources.Materials, "materials", "id"), (TypeResources.Recipes, "recipes", "id"),
            (TypeResources.Cards, "cards", "id"), (TypeResources.Crystals, "crystals", "id"), (TypeResources.KeyItem, "keys", "id"),
            (TypeResources.FragmentAccessory, "fragments", "id"), (TypeResources.FragmentRarityAccessory, "rarity_fragments", "idRarity"),
            (TypeResources.ChestItem, "chest_items", "id"), (TypeResources.RarityItem, "rarity_items", "id"),
        })
            itemIds[type] = Numbers(tables, "accessories/" + table, column);
        // Negative values of the enumeration aren't valid as items, so a cell that uses one is
        // reported as missing.
        itemIds[TypeResources.Resources] = [.. Enum.GetValues<TypeResourcesValue>().Where(id => id >= 0).Select(id => (int)id)];
        // The second argument of Range is a count, so the ids end at MAX_HERO - 1. A hero of -1,
        // which the kind hero accepts, is therefore refused inside an item.
        itemIds[TypeResources.Hero] = [.. Enumerable.Range(0, UtilityGame.MAX_HERO)];
        itemIds[TypeResources.PowerUp] = [.. Enumerable.Range(0, UtilityGame.listNamePowerUp.Count)];
        properties = Numbers(tables, "accessories/properties", "id");
        // This table has no column for ids: an enemy's id is the place of its row below the
        // header, so 40 rows give 0 to 39. Inserting or removing a row in the middle renumbers the
        // enemies after it. If the table is missing, the set is empty and each reference to an
        // enemy is reported.
        enemies = [.. Enumerable.Range(0, tables.Find("enemies/names_and_scores")?.Rows(header: true).Count() ?? 0)];
        // Rows with unreadable numbers are left out here without a message; CellCheck reports
        // those cells when it checks the table of skins itself.
        foreach (var row in Rows(tables, "heroes/skins"))
            if (int.TryParse(row.GetValueOrDefault("playerId"), out int hero) && int.TryParse(row.GetValueOrDefault("id"), out int skin))
                skins.Add((hero, skin));

        // These functions never get an empty text, since Check handles that first. between and
        // videorange hold a ~ of their own, so they can't be used with the mark ~, which would
        // split them beforehand. For videorange, 1:2:400~10:800~20 splits into six parts: the
        // growths 10 and 20 must not fall, and 400~800 is then passed on to between. Parsing a
        // number isn't enough where a value must belong to an enumeration, so rarity and cup also
        // ask IsDefined.
        kinds = new()
        {
            ["any"] = _ => null,
            ["text"] = _ => null,
            ["word"] = cell => cell.Contains(' ') ? $"\"{cell}\" should be a single word" : null,
            ["whole"] = cell => int.TryParse(cell, out _) ? null : $"\"{cell}\" should be a whole number",
            ["count"] = cell => int.TryParse(cell, out int number) && number >= 0 ? null : $"\"{cell}\" should be a whole number, 0 or more",
            ["period"] = cell => int.TryParse(cell, out int number)
                && number >= 1 ? null : $"\"{cell}\" should be a whole number, 1 or more: an interval in seconds",
            ["seconds"] = cell => int.TryParse(cell, out int number) && number >= 0 && number % FiveMinutes == 0 ? null
                : $"\"{cell}\" should be a multiple of {FiveMinutes}: a time in seconds",
            ["between"] = cell => cell.Split('~') is [var least, var most] && float.TryParse(least, out float low) && float.TryParse(most, out float high)
                && high >= low && high <= WidestRange * low ? null
                : $"\"{cell}\" should be a lower and an upper limit, like 400~800, and the upper one at most {WidestRange} times the lower one",
            ["number"] = cell => float.TryParse(cell, out _) ? null : $"\"{cell}\" should be a number",
            ["share"] = cell => float.TryParse(cell, out float number) && number is >= 0 and <= 1 ? null : $"\"{cell}\" should be a share from 0 to 1",
            ["yesno"] = cell => bool.TryParse(cell, out _) ? null : $"\"{cell}\" should be True or False",
            ["time"] = cell => ParseProblem(() => new TimeOnDay(cell)),
            ["colour"] = cell => Colour.TryParse(cell, out _) ? null : $"\"{cell}\" should be a colour like E8B04A",
            ["difficulty"] = cell =>
                UtilityGame.GetTypeLevelMap(cell) != TypeLevelMap.None ? null : $"\"{cell}\" should be normal, hard, extreme, nightmare or hell",
            ["currency"] = cell => Currencies.Contains(cell) ? null : $"\"{cell}\" should be one of {string.Join(", ", Currencies)}",
            ["rarity"] = cell => int.TryParse(cell, out int number) && Enum.IsDefined((RarityType)number) ? null : $"\"{cell}\" should be a rarity from 0 to 5",
            ["key"] = TextKeyProblem,
            ["textkey"] = cell => TextKeyProblem(cell.ToLowerInvariant().Replace(' ', '_')),
            ["skinname"] = cell => TextKeyProblem("skin_name_" + cell.ToLowerInvariant().Replace(' ', '_')),
            ["picture"] = cell => contentNames.Pictures.Contains(cell) ? null : $"there is no drawing \"{cell}\" in content/art",
            ["cup"] = cell => Enum.TryParse(cell, out TypeBonusInMap kind) && Enum.IsDefined(kind)
                ? PotionProblem(PotionKind.Of(kind)) : $"there is no potion \"{cell}\"",
            ["music"] = cell => contentNames.Music.Count == 0 || contentNames.Music.Contains(cell) ? null : $"there is no music \"{cell}\"",
            ["land"] = cell =>
                contentNames.Pictures.Any(drawing => drawing.StartsWith($"lands/{cell}/")) ? null : $"there is no land \"{cell}\" in content/art/lands",
            ["hero"] = cell => RangeProblem(cell, -1, UtilityGame.MAX_HERO_ID, "hero"),
            ["map"] = cell => RangeProblem(cell, 0, Maps - 1, "map"),
            ["stage"] = cell => RangeProblem(cell, 0, UtilityGame.MAX_STAGE_ID, "stage"),
            ["enemy"] = cell => IdProblem(cell, enemies, "enemy"),
            ["property"] = cell => IdProblem(cell, properties, "property"),
            ["charm"] = cell => IdProblem(cell, itemIds[TypeResources.Accessory], "accessory"),
            ["material"] = cell => IdProblem(cell, itemIds[TypeResources.Materials], "material"),
            ["pair"] = cell => ParseProblem(() => new RateItem(cell)),
            ["charms"] = cell => ParseProblem(() => new RateItem(cell)) ?? IdProblem(cell.Split(':')[0], itemIds[TypeResources.Accessory], "accessory"),
            ["materials"] = cell => ParseProblem(() => new RateItem(cell)) ?? IdProblem(cell.Split(':')[0], itemIds[TypeResources.Materials], "material"),
            ["item"] = cell => ItemTextProblem(() => new Item(cell)),
            ["range"] = cell => ItemTextProblem(() => new ItemRange(cell)),
            ["growth"] = cell => ItemTextProblem(() => new ItemValueGrowup(cell)),
            ["videorange"] = cell => cell.Split(':', '~') is [_, _, var least, var growth, var most, var growthOfMost] && int.TryParse(growth, out int low)
                && int.TryParse(growthOfMost, out int high) && high >= low ? Check("between", $"{least}~{most}")
                : $"\"{cell}\" should be kind:id:least~growth:most~growth, and the second growth at least as large as the first",
        };
        // Case doesn't matter here. TryParse also accepts digits, so 999 would pass as a value if
        // IsDefined didn't refuse numbers that no member has. Each function keeps the type of its
        // own turn of the loop.
        foreach (var type in Enumerations)
            kinds[type.Name] = cell =>
                Enum.TryParse(type, cell, true, out var value) && Enum.IsDefined(type, value!)
                    ? null : $"\"{cell}\" isn't a value of {type.Name}{Near(cell, type)}";
    }

    /// <summary>What is wrong with a cell, or null.</summary>
    public string? Check(string kind, string cell)
    {
        // The ? has to come off before the test for ~ below: item~? is first made optional and
        // then read as a list of items.
        bool optional = kind.EndsWith('?');
        kind = kind.TrimEnd('?');
        // any accepts an empty cell even without a ?, whereas text does not. Returning here also
        // keeps the empty cell away from the functions in kinds.
        if (cell == "") return optional || kind == "any" ? null : "the cell is empty";
        // A kind that isn't in the dictionary throws a KeyNotFoundException. As empty cells have
        // returned by now, a misspelt kind in Columns shows up at the first filled cell of its
        // column.
        if (!kind.EndsWith('~')) return kinds[kind](cell);
        var values = cell.Split('~');
        // The first bad value decides the message, and those after it aren't checked. For count~,
        // 3~5 passes, 3~x~y reports x, and 3~~5 is refused because its middle value is empty.
        return values.Contains("") ? $"a value is missing in \"{cell}\"" : values.Select(kinds[kind.TrimEnd('~')]).FirstOrDefault(problem => problem != null);
    }

    /// <summary>
    /// The drawing is checked before the text, so a potion that lacks both shows the second problem
    /// once the first is solved.
    /// </summary>
    string? PotionProblem(PotionKind potion) =>
        !contentNames.Pictures.Contains(potion.Drawing) ? $"there is no drawing \"{potion.Drawing}\" in content/art" : potion.MessageKey == "" ? null : TextKeyProblem(potion.MessageKey);

    /// <summary>
    /// Expects the finished key. The kinds textkey and skinname build it from a name first: Big
    /// Pack becomes big_pack for the one and skin_name_big_pack for the other.
    /// </summary>
    string? TextKeyProblem(string key) => contentNames.Texts.Contains(key) ? null : $"there is no text \"{key}\" in content/languages/English.txt";

    /// <summary>
    /// Runs a constructor just to see whether it accepts the text; the object is thrown away. The
    /// message of a FormatException is shown to the author of the table as it stands, while other
    /// exceptions go on to the caller and end the check.
    /// </summary>
    static string? ParseProblem(Action read)
    {
        try { read(); return null; }
        catch (FormatException error) { return error.Message; }
    }

    /// <summary>
    /// Checks in two steps: the text must be readable as an item, and then the id in it must exist.
    /// The second step needs the object, which is why ParseProblem isn't enough here.
    /// </summary>
    string? ItemTextProblem(Func<ItemBase> read)
    {
        try
        {
            var item = read();
            // For a costume, id is the hero and value is the costume. A negative id stands for all
            // heroes, so the costume must exist for each from 0 to MAX_HERO - 1, and the first
            // hero without it is reported.
            if (item is Item { type: TypeResources.Skin } skin)
                return skin.id >= 0
                    ? Costume(skin.id, skin.value)
                    : Enumerable.Range(0, UtilityGame.MAX_HERO).Select(hero => Costume(hero, skin.value)).FirstOrDefault(p => p != null);
            // A type that has no set of known ids passes, whatever its id.
            return !itemIds.TryGetValue(item.type, out var known) || known.Contains(item.id) ? null : $"there is no {item.type} {item.id}";
        }
        catch (FormatException error) { return error.Message; }
    }

    string? Costume(int hero, int skin) => skins.Contains((hero, skin)) ? null : $"hero {hero} has no costume {skin}";

    /// <summary>
    /// Both ends belong to the range, so callers pass the highest valid id and not a count, as map
    /// does with Maps - 1.
    /// </summary>
    static string? RangeProblem(string cell, int low, int high, string what) =>
        int.TryParse(cell, out int number) && number >= low && number <= high ? null : $"\"{cell}\" should be a {what} from {low} to {high}";

    /// <summary>
    /// Text that isn't a number gets the same message as an unknown id. For charms and materials
    /// the caller passes just the part before the colon, after the whole cell has been parsed.
    /// </summary>
    static string? IdProblem(string cell, HashSet<int> known, string what) =>
        int.TryParse(cell, out int number) && known.Contains(number) ? null : $"there is no {what} {cell}";

    /// <summary>Suggests the name that was probably meant, or lists some valid ones.</summary>
    static string Near(string cell, Type type)
    {
        // Called for a cell that has already failed, so the comparison with each name costs
        // nothing for valid cells. Of several names equally close, the first one is taken. The
        // enumeration must have at least one member, or there would be no best name.
        var best = Enum.GetNames(type).MinBy(name => EditDistance.Of(cell, name))!;
        // Beyond a distance of 3 a suggestion would be more guess than help, so up to ten names
        // are listed instead.
        return EditDistance.Of(cell, best) <= 3
            ? $"; did you mean {best}?"
            : $"; it should be one of {string.Join(", ", Enum.GetNames(type).Take(10))}";
    }

    /// <summary>
    /// A missing table counts as one without rows. The constructor then still succeeds, and the
    /// cells that refer to that table are reported.
    /// </summary>
    static List<CsvRow> Rows(Tables tables, string name) => tables.Find(name) is { } table ? CSVReader.Read(table.Asset) : [];

    /// <summary>
    /// Unreadable ids become -1 and are dropped along with the negative ones: 0, x, -2 and 5 give
    /// the set 0 and 5. An id used twice is merged here; it is the kind new in CellCheck that
    /// reports it.
    /// </summary>
    static HashSet<int> Numbers(Tables tables, string name, string column) =>
        [.. Rows(tables, name).Select(row => int.TryParse(row.GetValueOrDefault(column), out int id) ? id : -1).Where(id => id >= 0)];
}
