/*
 * Holds modifiers and effect values read from tables: a DataGameDifficult per row, and single sets
 * for special enemies and two bosses. DataGameDifficult reads its row in the constructor. The
 * other classes are created first and filled by their load method, which uses the first row and
 * ignores the rest. Values are stored as they stand in the table, and a missing column or a cell
 * that isn't a number throws a CellException.
 */
namespace Krelo.Data;

/// <summary>Modifiers of a difficulty for enemies and rewards.</summary>
public class DataGameDifficult
{
    public string difficult = "";
    public float damage, def, hp;
    /// <summary>Added to the movement speed; all other modifiers are factors.</summary>
    public float moveSpeed;
    public float attackSpeed, critDamage, critRate;
    public float gold, exp, score;
    public float bonusGold, bonusExp;

    /// <summary>
    /// Leaves all numbers at 0. For the factors that is not neutral: multiplying by 0 wipes a value
    /// out, while 1 would keep it.
    /// </summary>
    public DataGameDifficult() { }

    public DataGameDifficult(CsvRow row)
    {
        difficult = row.String("difficult");
        damage = row.Float("damage");
        def = row.Float("def");
        hp = row.Float("hp");
        (moveSpeed, attackSpeed) = (row.Float("moveSpeed"), row.Float("attackSpeed"));
        (critDamage, critRate) = (row.Float("critDamage"), row.Float("critRate"));
        gold = row.Float("gold");
        exp = row.Float("exp");
        score = row.Float("score");
        (bonusGold, bonusExp) = (row.Float("bonusGold"), row.Float("bonusExp"));
    }
}

/// <summary>Modifiers of special enemies.</summary>
public class CSVDataSpecialEnemy
{
    public float specialAttack, specialDef, specialHp, specialCritRate, specialCritDamage, specialMoveSpeed, specialAttackSpeed,
        specialMagicResistance, specialExp, specialSize, specialGold, specialScore;

    public void LoadDataSpecialEnemy(TextAsset table)
    {
        // The pattern both tests for a row and binds the first one. A table with only a header
        // returns here and leaves the fields as they were.
        if (CSVReader.Read(table) is not [var row, ..]) return;
        specialAttack = row.Float("specialAttack");
        specialDef = row.Float("specialDef");
        specialHp = row.Float("specialHp");
        specialCritRate = row.Float("specialCritRate");
        specialCritDamage = row.Float("specialCritDamage");
        specialMoveSpeed = row.Float("specialMoveSpeed");
        specialAttackSpeed = row.Float("specialAttackSpeed");
        specialMagicResistance = row.Float("specialMagicResistance");
        specialExp = row.Float("specialExp");
        specialSize = row.Float("specialSize");
        specialGold = row.Float("specialGold");
        specialScore = row.Float("specialScore");
    }
}

/// <summary>Modifiers of boss 5 while it is invulnerable, and the duration of that phase.</summary>
public class ImmortalBoss5Config
{
    /// <summary>
    /// The first four come from columns whose names end in "Percent" and are not divided by 100
    /// here, so a cell of 50 is stored as 50.
    /// </summary>
    public float atk, def, atkSpeed, moveSpeed, time;

    public void LoadData(TextAsset dataCsv)
    {
        if (CSVReader.Read(dataCsv) is not [var row, ..]) return;
        atk = row.Float("atkPercent");
        def = row.Float("defPercent");
        atkSpeed = row.Float("atkspdPercent");
        moveSpeed = row.Float("movspdPercent");
        time = row.Float("time");
    }
}

/// <summary>Effects of the breath attack of boss 4.</summary>
public class Boss4SkillConfig
{
    public float fireDamage, poisonDamage, slow, durationFire, durationFrozen, durationPoison, durationSlow;

    public void LoadData(TextAsset dataCsv)
    {
        if (CSVReader.Read(dataCsv) is not [var row, ..]) return;
        // Fields are set one by one as cells are parsed, so a bad cell further on leaves the
        // earlier fields with new values and the later ones with old.
        fireDamage = row.Float("fireDamage");
        poisonDamage = row.Float("poisonDamage");
        slow = row.Float("slow");
        (durationFire, durationFrozen) = (row.Float("durationFire"), row.Float("durationFrozen"));
        (durationPoison, durationSlow) = (row.Float("durationPoison"), row.Float("durationSlow"));
    }
}

/// <summary>Bonuses that the heads of boss 4 drop.</summary>
public class Boss4DropConfig
{
    public float moveSpeed, atkSpeed, damage, multiRate;

    public void LoadData(TextAsset dataCsv)
    {
        // With no rows the bonuses keep their values, which are 0 in a new object.
        if (CSVReader.Read(dataCsv) is not [var row, ..]) return;
        moveSpeed = row.Float("moveSpeed");
        atkSpeed = row.Float("atkSpeed");
        damage = row.Float("damage");
        multiRate = row.Float("multiRate");
    }
}
