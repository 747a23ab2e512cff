namespace Krelo.Balance;

static partial class CharmPlan
{
    // Columns: id, name, grade, land, effects. A number in parentheses after an effect's value is its chance, duration or count.
    // The unit x is one hit of a hero at the stage where the charm can first drop.
    // A Plain charm adds about 4 % strength, a Signed one 20 %; ten upgrades double that.
    const string list = """
        0   Bent Pin             Plain   Village     PhysicalDamage 4%
        1   Left Sandal          Plain   Village     MoveSpeed 4%
        2   Stale Rice Cake      Plain   Village     Health 5%
        3   Thick Button         Plain   Village     PhysicalDefense 5%
        4   Chewed Brush         Plain   Village     AttackSpeed 3%
        5   Lucky Turnip         Plain   Village     AddGoldDrop 6%
        6   Goat Bell            Plain   Village     Health 3%, MoveSpeed 2%
        7   Blank Notebook       Plain   Village     AddExpReceive 6%
        8   Acorn Cap            Plain   Woods       PhysicalDefense 3%, Health 3%
        9   Mothball             Plain   Woods       PhysicalResistance 2%
        10  Pressed Daisy        Plain   Woods       AddHealthKilledEnemy 0.8%
        11  Beetle Polish        Plain   Woods       CritResistance 20%
        12  Sticky Thumb         Plain   Woods       AddHealthGold 100%
        13  Blunt Pencil         Plain   Paperwhite  CritRate 2%
        14  Fish Hook            Plain   Paperwhite  OneTimeReduceDefensePlayerEnemy 20%
        15  Woollen Ear          Plain   Paperwhite  MagicResistance 6%
        16  Snapped Ruler        Tinted  Village     RangerResistance 8%
        17  Pocket Abacus        Tinted  Village     AddGoldDrop 10%, AddExpReceive 3%
        18  Scarecrow Hat        Tinted  Village     ReduceAttackEnemyInit 3%
        19  Tea Cosy             Tinted  Woods       AddHealthLoopTime 0.6% (6)
        20  Wasp Sting           Tinted  Woods       SpikeArmor 60% (20%)
        21  Gold-Tipped Brush    Gilded  Village     PhysicalDamage 10%, AddHealthAttack 0.1%, CritRate 3%
        22  Snail Shell          Tinted  Woods       PhysicalDefense 9%
        23  Frozen Mackerel      Tinted  Paperwhite  PhysicalDamage 5%, OneTimeReduceAttackPlayerEnemy 3%
        24  Skate Strap          Tinted  Paperwhite  AttackSpeed 4%, MoveSpeed 4%
        25  Hot Water Bottle     Tinted  Paperwhite  Health 6%, AddHealthBeAttacked 0.2%
        26  Desk Splinter        Tinted  Paperwhite  PhysicalDamage 5%, CritRate 1%
        27  Umbrella Spoke       Tinted  Cliffs      SpikeArmor 80% (15%)
        28  Paper Boat           Tinted  Cliffs      NotInfluentedWeather 1, Health 5%
        29  Clothes Peg          Tinted  Cliffs      ReduceAttackSpeedEnemyTime 10% (2)
        30  Wind Chime           Tinted  Cliffs      DodgeAttack 40% (15%)
        31  Wax Stub             Tinted  Court       MagicResistance 9%
        32  Queue Ticket         Tinted  Court       AddExpReceive 10%
        33  Drip Tray            Tinted  Spill       AddHealthBeAttacked 0.4%
        34  Carbon Paper         Fine    Court       ComboHit 0.4%
        35  Paper Knife          Fine    Court       Katana 0.1x (3)
        36  Ink Sponge           Fine    Spill       AddHealthAttack 0.1%, Health 7%
        37  Roll of Red Tape     Fine    Court       ReduceMoveSpeedEnemyTime 25% (2), PhysicalDefense 6%
        38  Stolen Doorbell      Fine    Village     DropBonusItem 25
        39  Coin Magnet          Fine    Woods       AddGoldDrop 16%, AddHealthGold 200%
        40  Toad Bow Tie         Fine    Spill       PhysicalDamageStackPlayerEnemy 0.6% (20)
        41  Onion Coat           Fine    Woods       PhysicalDefenseStackPlayerEnemy 0.7% (20)
        42  Bottomless Bowl      Fine    Paperwhite  HealthStackPlayerEnemy 0.6% (20)
        43  Short Fuse           Fine    Village     TheLastBullet 1.6 (6)
        44  Goose Quill          Fine    Cliffs      GriffinFeather 25% (20%)
        45  Split Drum Skin      Fine    Woods       HealthInvincialTime 3, AddDamageInvincialTime 20% (5)
        46  Lucky Tea Leaf       Fine    Court       RateMultiMagicDamage 10%, MultiMagicDamage 2
        47  Latch Cord           Fine    Village     PhysicalDefense 8%, SpikeArmor 80% (20%)
        48  Rubber Heel          Fine    Cliffs      DoubleDash 0.8, MoveSpeed 5%
        49  Blotting Pad         Fine    Spill       LifeSteal 6%, Health 6%
        50  Wet Signature        Fine    Spill       Desolator 8%, PhysicalDamage 7%
        51  Draught Excluder     Fine    Cliffs      PhysicalResistance 4%, RangerResistance 8%
        52  Snow Globe           Gilded  Paperwhite  DropRateNoel 500%, Health 8%
        53  Left Hook            Gilded  Village     OneTimeReduceDefensePlayerEnemy 30%, PhysicalDamage 10%
        54  Rude Mirror          Gilded  Woods       EnvyTimeReduceAttackEnemy 5% (4), EnvyTimeAddAttackPlayer 8% (4)
        55  Borrowed Coat        Gilded  Paperwhite  EnvyTimeReduceDefenseEnemy 20% (4), EnvyTimeAddDefensePlayer 14% (4)
        56  Neighbours Supper    Gilded  Village     EnvyTimeReduceHealthEnemy 4% (4), EnvyTimeAddHealthPlayer 9% (4)
        57  Kettle Lid           Gilded  Paperwhite  BlockDamage 60% (20%), PhysicalDefense 8%
        58  Spilled Lacquer      Gilded  Spill       BlackAcid 0.15x (3)
        59  Unfinished Doll      Gilded  Spill       CursedDoll 2% (2)
        60  Perfume Sample       Gilded  Court       LustTimeReduceDefenseEnemy -20% (3), LustTimeAddAttackPlayer 10% (3)
        61  Sleeping Cat         Gilded  Woods       AddHealthLoopTime 1% (5), PhysicalDefense 8%
        62  Festival Drum        Gilded  Village     DongSonDrum 50% (5)
        63  Runners Laces        Gilded  Cliffs      DoubleDash 1.2, MoveSpeed 9%
        64  Second Opinion       Gilded  Cliffs      CriticalRateStackCount 1%, CritDamage 10%
        65  Paper Fortune        Gilded  Court       AddExpReceive 18%, AddGoldDrop 18%
        66  Loose Pocket         Sealed  Woods       DropGold 3 (2), AddGoldDrop 25%
        67  Greedy Inkwell       Sealed  Spill       MaskOfGreed 0.25% (60)
        68  Paper Crown          Sealed  Court       AncientCrown 2% (5)
        69  Paper Guillotine     Sealed  Court       ExcaliburRate 6%, ExcaliburHealthToDamage 6%, PhysicalDamage 12%
        70  Marble Elbow         Sealed  Village     PhysicalResistance 7%, CritResistance 30%
        71  Homesick Spear       Sealed  Cliffs      Gungnir 0.01x, PhysicalDamage 10%
        72  Seven Bad Habits     Sealed  Spill       MaskOfSevenSins 3% (3), PlayerReduceTimeHealthLoop 0.4% (3)
        73  Polite Cough         Sealed  Paperwhite  DodgeAttackLoopTime 9, DodgeAttack 50% (12%)
        74  Tall Tale            Sealed  Woods       HolyGrail 1.5% (8)
        75  Box of Maybes        Sealed  Court       PandoraBox 0.2% (80), AddHealthKilledEnemy 1%
        76  Inky Thumb Ring      Sealed  Spill       Summoner 12 (30)
        77  Frozen Doormat       Sealed  Paperwhite  ReduceMoveSpeedEnemyTime 35% (3), Health 14%
        78  Second Draft         Signed  Spill       PhilosopherStone 4% (10%), RebornPhilosopherStone 30%
        79  Final Seal           Signed  Court       ReduceAttackEnemyInit 8%, ReduceHealthEnemyInit 9%, Health 8%
        80  The Good Scissors    Signed  Cliffs      PhysicalDamage 22%, ExcaliburRate 8%, ExcaliburHealthToDamage 8%
        81  Painters Glasses     Signed  Woods       CritRate 5%, CritDamage 15%, AddDamageMagic 20%
        82  Still-Warm Tea       Signed  Village     HolyGrail 2% (8), AddHealthLoopTime 1% (5)
        83  Spare Minute         Signed  Paperwhite  AttackSpeed 14%, MoveSpeed 12%, DoubleDash 1.5
        """;
}
