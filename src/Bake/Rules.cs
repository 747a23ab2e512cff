/*
 * Runs the structural checks on the loaded data and collects what it finds in the problem list
 * that the constructor receives. Check goes through the groups in a fixed order, and they report
 * through CheckCount and CheckEach or directly through Expect, which finds the file and line for a
 * message. The groups run even after earlier problems, but CheckSkillTree stops halfway if the
 * list isn't empty, and Sums is skipped altogether. An early problem can therefore hide later ones
 * until it is solved.
 */
namespace Krelo.Bake;

/// <summary>Checks what the game requires beyond single cells: numbers of rows, sums, and references between tables.</summary>
sealed partial class Rules(Tables tables, List<Problem> problems)
{
    /// <summary>
    /// CheckStages names its tables by dividing by 15, so 90 stages make six maps of 15.
    /// </summary>
    const int Stages = 90, ActiveSlots = 4;

    public void Check(ObjectDataManager data)
    {
        Heroes(data);
        Skills(data);
        Enemies(data);
        CheckStages(data);
        Charms(data);
        Shop(data);
        Gifts(data);
        Modes(data);
        Events(data);
        if (problems.Count == 0) Sums(data);               // rows may be missing otherwise
    }

    /// <summary>Adds a problem unless a condition holds. Rows count from 0.</summary>
    void Expect(bool holds, string table, string message, int row = -1)
    {
        // Callers build the message before this test, so an index used inside a message must be
        // valid even when the condition holds.
        if (holds) return;
        var at = tables.Find(table);
        // Without a row, or when the table isn't found, the line is 0 and the problem concerns the
        // table as a whole. An unknown table appears under its own name in place of a file.
        var problem = new Problem(at?.File ?? table, row < 0 || at == null ? 0 : at.Rows(header: true).ElementAtOrDefault(row).Line, message);
        // The same finding can arrive more than once, for example when Walk reaches a node by
        // several paths, so an equal problem isn't added again.
        if (!problems.Contains(problem)) problems.Add(problem);
    }

    void CheckCount(int count, int wanted, string table, string what) => Expect(count == wanted, table, $"{count} {what} in place of {wanted}");

    void CheckEach<T>(IReadOnlyList<T> rows, string table, Func<T, string?> problem)
    {
        // The function returns null for a good row and a message for a bad one. The index is
        // passed on as the row number, so the list must be in the order of the table for the
        // reported line to be right.
        for (int i = 0; i < rows.Count; i++)
            if (problem(rows[i]) is { } message) Expect(holds: false, table, message, i);
    }

    void Heroes(ObjectDataManager data)
    {
        CheckCount(data.heroCollection.ListHero.Length, UtilityGame.MAX_HERO, "heroes/heroes", "heroes");
        for (int hero = 0; hero < data.heroCollection.ListHero.Length; hero++)
        {
            // Levels count from 0, so a hero has one more row than the highest level.
            var levels = data.GetHero(hero).ListDataLevel;
            var table = $"heroes/hero{hero}_levels";
            CheckCount(levels.Count, UtilityGame.MAX_HERO_LEVEL + 1, table, "levels");
            // Equal power on neighbouring levels is allowed; only a drop is reported.
            for (int i = 1; i < levels.Count; i++)
                if (levels[i].power < levels[i - 1].power) Expect(holds: false, table, $"level {i} is weaker than the one before");
            var skins = data.GetListSkinData(hero);
            Expect(Enumerable.Range(0, 8).All(id => skins.Exists(skin => skin.id == id)), "heroes/skins",
                $"hero {hero} lacks one of the costumes 0 to 7, which rivals wear");
            Expect(data.equipmentCollection.GetWeapon(hero)!.ListEquipmentLink.Count > 0
                && data.equipmentCollection.GetArmor(hero)!.ListEquipmentLink.Count > 0,
                "heroes/equipment_looks", $"hero {hero} has no look for a weapon or an armour");
        }
        var equipment = data.equipmentCollection.ListEquipmentDataLevel;
        CheckCount(equipment.Count, UtilityGame.MAX_EQUIPMENT_LEVEL + 1, "heroes/equipment_levels", "levels");
        // The looks of the ring set the limit for IconId: with 5 looks, 4 is the highest that
        // passes.
        int looks = data.equipmentCollection.Ring.ListEquipmentLink.Count;
        Expect(equipment.TrueForAll(row => row.IconId < looks), "heroes/equipment_levels",
            $"a level uses a look that isn't among the {looks} in equipment_looks");
        // The conditions are tried in order, so a row yields only its first problem. The count of
        // rows with the same heroId includes the row itself, hence more than 1. At a price of
        // 4.99, beforeSalePrice must be above 4.99 and at most 9.98.
        CheckEach(data.inAppPurchaseHero.purchaseHeroDatas, "heroes/buyable", hero =>
            hero.gem <= 0 && hero.dola <= 0 ? "the price is missing; a free hero needs no row"
            : data.inAppPurchaseHero.purchaseHeroDatas.Count(other => other.heroId == hero.heroId) > 1 ? $"hero {hero.heroId} has two rows"
            : hero.beforeSalePrice <= hero.dola || hero.beforeSalePrice > 2 * hero.dola
                ? $"beforeSalePrice is {hero.beforeSalePrice}; it should be above priceUsd, {hero.dola}, and at most twice as high"
            : hero.idMapUnlock >= data.campaign.listAllMap.Count || hero.idStageUnlock > UtilityGame.MAX_STAGE_ID ? "unlockStage is no stage of the campaign" : null);
    }

    void Skills(ObjectDataManager data)
    {
        var skills = data.skillCollection;
        // Enum.GetValues sorts by value, so Skip(1) leaves out the lowest member, which needs no
        // skill.
        foreach (var name in Enum.GetValues<SkillTypeName>().Skip(1))
            Expect(skills.ListSkill.Exists(skill => skill.TypeName == name), "skills/skills", $"{name} is missing");
        // The table name comes from the position in the list, counted from 1 with two digits, so
        // reordering ListSkill changes the names that are looked up.
        for (int i = 0; i < skills.ListSkill.Count; i++)
            CheckCount(skills.ListSkill[i].DataLevel.Count, UtilityGame.MAX_SKILL_LEVEL + 1, $"skills/{i + 1:00}_{skills.ListSkill[i].TypeName}", "levels");
        CheckCount(data.skillPrice.listSkillTiers.Length, UtilityGame.MAX_SKILL, "skills/tiers", "nodes");
        for (int tier = 0; tier < data.skillPrice.listTierLevels.Length; tier++)
            CheckCount(data.skillPrice.listTierLevels[tier].tiers.Length, UtilityGame.MAX_SKILL_LEVEL + 1, $"skills/tier{tier}_prices",
                "prices (the last one is for resetting a fully upgraded skill)");
        for (int hero = 0; hero < data.heroCollection.ListHero.Length; hero++) CheckSkillTree(data, hero);
    }

    void CheckSkillTree(ObjectDataManager data, int hero)
    {
        var nodes = data.GetSkillsConnection(hero).listSkills;
        var table = $"skills/tree_hero{hero}";
        CheckCount(nodes.Count, UtilityGame.MAX_SKILL, table, "nodes");
        // The order of the tests matters: neighbours beyond the list must be ruled out before
        // nodes[next] is read. The default of -1 means that nothing was found, since 0 is a real
        // node. Links must agree in both directions: if node 2 leads to 5, then 5 must name 2 in
        // preConnectSkillIndex.
        CheckEach(nodes, table, node =>
            node.connectSkillIndex.Concat(node.preConnectSkillIndex).FirstOrDefault(other => other >= nodes.Count,
                -1) is var lost and >= 0 ? $"there is no node {lost}"
            : node.connectSkillIndex.FirstOrDefault(next => !nodes[next].preConnectSkillIndex.Contains(node.skillIndex),
                -1) is var next and >= 0 ? $"node {next} doesn't name {node.skillIndex} as the one before it"
            : data.skillCollection.GetSkill(node.typeName).Id != node.skillId
                ? $"{node.typeName} has the id {data.skillCollection.GetSkill(node.typeName).Id}, not {node.skillId}"
            : null);
        // The lookups and the walk below rely on complete skills and matching links. The list is
        // shared by all checks, so a problem from Heroes or from the tree of another hero also
        // ends the method here.
        if (problems.Count > 0) return;
        // Types from BasicAttackNV1 upwards are exempt. The others are compared with the node of
        // hero 0 at the same skillIndex.
        CheckEach(nodes, table, node => node.typeName >= SkillTypeName.BasicAttackNV1 || data.GetSkillData(0, node.skillIndex).typeName == node.typeName ? null
            : $"{node.typeName} is shared by all heroes, so it must have the same node as in the tree of hero 0");
        Expect(data.GetSkill<Skill>(hero, 0)!.Type == SkillType.Passive, "skills/skills",
            $"{nodes[0].typeName} must be Passive: as an active skill a basic attack would take a slot");
        Walk(0, 0);

        // Follows every path from the first node, depth first. The count of active skills is
        // passed by value, so each branch continues with its own. The links must not lead back to
        // an earlier node, or the recursion wouldn't end.
        void Walk(int node, int active)
        {
            if (data.GetSkill<Skill>(hero, node)!.Type == SkillType.Active) active++;
            foreach (int next in nodes[node].connectSkillIndex) Walk(next, active);
            // Only a node without successors ends a path, so the two checks below apply to
            // complete paths and not to nodes on the way.
            if (nodes[node].connectSkillIndex.Length > 0) return;
            Expect(node == nodes.Count - 1, table, $"node {node} leads nowhere; every path must end at the last node", node);
            Expect(active == ActiveSlots, table,
                $"a path to the last node has {active} active skills in place of {ActiveSlots}; the last node must be the fourth");
        }
    }

    void Enemies(ObjectDataManager data)
    {
        // The list of names sets the number of enemies that the other tables are measured against.
        int enemies = data.listEnemiesName.Count;
        // More levels than needed are accepted. The id of the row serves as the row number in the
        // table of names.
        foreach (var row in data.dataEnemyPVE)
            foreach (var phase in row.dataLevel.dataState)
                Expect(phase.dataLevel.Count > UtilityGame.MAX_ENEMY_LEVEL, "enemies/names_and_scores",
                    $"{row.dataLevel.name} has {phase.dataLevel.Count} levels in place of {UtilityGame.MAX_ENEMY_LEVEL + 1}", row.id);
        // Distinct counts an id once even if several maps list it, so this compares the number of
        // different residents with the number of names.
        Expect(data.listEnemyCollection.SelectMany(map => map.enemyIds).Distinct().Count() == enemies, "enemies/per_map", "every enemy must live in one map");
        CheckCount(data.accessoriesData._monsterDropData.Count, enemies, "accessories/monster_drops", "rows");
        CheckCount(data.listBossCollection.Count, data.campaign.listAllMap.Count, "enemies/bosses", "bosses");
        // The boss at position n belongs to map n. Zip stops at the shorter list, so a wrong
        // number of bosses, reported above, causes no failure here.
        foreach (var (map, (boss, residents)) in data.listBossCollection.Zip(data.listEnemyCollection).Index())
            Expect(residents.enemyIds.Contains(boss), "enemies/bosses", $"enemy {boss} doesn't live in map {map}", map);
        CheckCount(data.listDataGameDifficult.Count, UtilityGame.listTypeMap.Count + 1, "enemies/difficulties", "rows");
        CheckEach(data.listDataGameDifficult, "enemies/difficulties", row => row.gold == row.bonusGold && row.exp == row.bonusExp ? null
            : "gold and bonusGold must be equal, and so must exp and bonusExp: the result shows one and pays the other");
    }

    void CheckStages(ObjectDataManager data)
    {
        CheckCount(data.accessoriesData.allMapDropData.Count, Stages, "stages/maps", "tables of drops");
        CheckCount(data.listDataPowerUp.Count, Stages, "stages/power_ups", "rows");
        CheckCount(data.listDataRevivePrice.Count, Stages, "stages/revive_prices", "rows");
        CheckCount(data.listDataVideoRewardInGame.Count, Stages, "stages/video_gifts", "rows");
        // Only stages with a time limit above 0 count towards the 90.
        CheckCount(data.campaign.listAllMap.Sum(map => map.listMapState.Count(stage => stage.timeInMap > 0)), Stages, "stages/bonus", "stages with a time");
        CheckCount(data.campaign.listRaidMap.Count, 3, "raids/maps", "raids");
        var stages = data.campaign.listAllMap.SelectMany(map => map.listMapState).ToList();
        // The star times are seconds left and not seconds used: with a limit of 180, 90 for three
        // stars and 45 for two would pass.
        CheckEach(stages, "stages/bonus", stage =>
            stage.timeInMap > stage.time3Star
                && stage.time3Star > stage.time2Star ? null : "three stars must require more time left than two, and less than the time limit");
        // The flat index is split into map and stage, both counted from 1: index 17 is map 2,
        // stage 03. This fits only while each map has 15 stages in the list.
        for (int i = 0; i < stages.Count; i++) CheckSpawns(data, stages[i], $"stages/spawn_map{i / 15 + 1}_stage{i % 15 + 1:00}");
        // Raids are numbered from 0 in the table names, but their stages from 1.
        for (int raid = 0; raid < data.campaign.listRaidMap.Count; raid++)
            for (int i = 0; i < data.campaign.listRaidMap[raid].listMapState.Count; i++)
                CheckSpawns(data, data.campaign.listRaidMap[raid].listMapState[i], $"raids/spawn_{raid}_{i + 1:00}");
        for (int i = 0; i < data.accessoriesData.allMapDropData.Count; i++)
            foreach (var difficulty in UtilityGame.listTypeMap)
                Expect(data.accessoriesData.allMapDropData[i].GetDataDropByTypeMap(difficulty) != null, $"stages/drops_map{i / 15 + 1}_stage{i % 15 + 1:00}",
                    $"{difficulty} is missing");
        foreach (var feature in Enum.GetValues<Feature>())
            Expect(data.generalGameData.FindUnlock(feature) != null, "quests/unlocks", $"the row with id {(int)feature} is missing");
    }

    void CheckSpawns(ObjectDataManager data, SpawnPoint stage, string table)
    {
        // Flattens sections and their turns into one list of groups, as the checks below don't
        // depend on when a group appears.
        var enemies = stage.listDataSpawnEnemy.SelectMany(section => section.dataSpawnPoint).SelectMany(turn => turn.dataEnemyOfTurn).ToList();
        // A group counts if its upper number is at least 1 and it isn't a boss marked as special.
        // A boss without that mark counts like any other enemy. A stage with no groups at all
        // fails the check too.
        bool IsFought(DataEnemySpawn group) => group.randNumEnemy.Y >= 1 && !(group.isSpecial && data.listBossCollection.Contains(group.idE));
        Expect(enemies.Exists(IsFought), table, "there is no enemy to fight: a special boss only passes by");
        foreach (var group in enemies)
            Expect(group.randomLevel.Y <= UtilityGame.MAX_ENEMY_LEVEL, table,
                $"enemies have levels up to {UtilityGame.MAX_ENEMY_LEVEL}, not {group.randomLevel.Y}");
        // Scores in the other part of the class leaves out enemies without a score, so a zero is
        // noticed only here, and only for enemies placed in a stage.
        foreach (var group in enemies)
            Expect(data.listEnemiesScore[group.idE] > 0, table,
                $"{data.listEnemiesName[group.idE]} can't be placed in a stage: it has no score, because only another enemy spawns it");
    }
}
