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

    public DataGameDifficult() { }

    public DataGameDifficult(CsvRow row)
    {
        difficult = row.Cell("difficult");
        (damage, def, hp) = (row.Number("damage"), row.Number("def"), row.Number("hp"));
        (moveSpeed, attackSpeed) = (row.Number("moveSpeed"), row.Number("attackSpeed"));
        (critDamage, critRate) = (row.Number("critDamage"), row.Number("critRate"));
        (gold, exp, score) = (row.Number("gold"), row.Number("exp"), row.Number("score"));
        (bonusGold, bonusExp) = (row.Number("bonusGold"), row.Number("bonusExp"));
    }
}

/// <summary>Modifiers of special enemies.</summary>
public class CSVDataSpecialEnemy
{
    public float specialAttack, specialDef, specialHp, specialCritRate, specialCritDamage, specialMoveSpeed, specialAttackSpeed,
        specialMagicResistance, specialExp, specialSize, specialGold, specialScore;

    public void LoadDataSpecialEnemy(TextAsset table)
    {
        if (CSVReader.Read(table) is not [var row, ..]) return;
        specialAttack = row.Number("specialAttack");
        specialDef = row.Number("specialDef");
        specialHp = row.Number("specialHp");
        specialCritRate = row.Number("specialCritRate");
        specialCritDamage = row.Number("specialCritDamage");
        specialMoveSpeed = row.Number("specialMoveSpeed");
        specialAttackSpeed = row.Number("specialAttackSpeed");
        specialMagicResistance = row.Number("specialMagicResistance");
        specialExp = row.Number("specialExp");
        specialSize = row.Number("specialSize");
        specialGold = row.Number("specialGold");
        specialScore = row.Number("specialScore");
    }
}

/// <summary>Modifiers of boss 5 while it is invulnerable, and the duration of that phase.</summary>
public class ImmortalBoss5Config
{
    public float atk, def, atkSpeed, moveSpeed, time;

    public void LoadData(TextAsset dataCsv)
    {
        if (CSVReader.Read(dataCsv) is not [var row, ..]) return;
        (atk, def) = (row.Number("atkPercent"), row.Number("defPercent"));
        (atkSpeed, moveSpeed, time) = (row.Number("atkspdPercent"), row.Number("movspdPercent"), row.Number("time"));
    }
}

/// <summary>Effects of the breath attack of boss 4.</summary>
public class Boss4SkillConfig
{
    public float fireDamage, poisonDamage, slow, durationFire, durationFrozen, durationPoison, durationSlow;

    public void LoadData(TextAsset dataCsv)
    {
        if (CSVReader.Read(dataCsv) is not [var row, ..]) return;
        (fireDamage, poisonDamage, slow) = (row.Number("fireDamage"), row.Number("poisonDamage"), row.Number("slow"));
        (durationFire, durationFrozen) = (row.Number("durationFire"), row.Number("durationFrozen"));
        (durationPoison, durationSlow) = (row.Number("durationPoison"), row.Number("durationSlow"));
    }
}

/// <summary>Bonuses that the heads of boss 4 drop.</summary>
public class Boss4DropConfig
{
    public float moveSpeed, atkSpeed, damage, multiRate;

    public void LoadData(TextAsset dataCsv)
    {
        if (CSVReader.Read(dataCsv) is not [var row, ..]) return;
        (moveSpeed, atkSpeed, damage, multiRate) = (row.Number("moveSpeed"), row.Number("atkSpeed"), row.Number("damage"), row.Number("multiRate"));
    }
}
