/*
 * Tells which columns each content table has and what kind of value belongs in them. The
 * declarations are text, one table to a line, parsed into Known before the first lookup: a pattern
 * for the name, whether there is a header, and pairs of column and kind. Of searches Known for the
 * name of a table, and CellCheck uses the answer to check header and cells. Kinds are merely
 * carried along here as text; CellCheck and CellKinds give them their meaning. So a new table
 * needs a line here, and a new kind needs a check there.
 */
using System.Text.RegularExpressions;

namespace Krelo.Bake;

/// <summary>The columns of all tables, and the kind of each. In names of tables, # is a number and @ a word; a column that ends with _* is repeated, counted
/// from 0.</summary>
static class Columns
{
    // Kinds of cells are defined in CellKinds.cs. A ? behind one allows an empty cell, a ~ allows several values joined by ~. A + means that numbers, or amounts
    // of items, never fall from one row to the next: most slips of the pen, such as a missing zero, break that.
    // Tables with a = have no header.
    const string All = """
        pictures                          name:text drawing:picture
        accessories/accessories           id:new name:text localizeName:key localize:key spriteName:picture rarity:rarity listIdsProperty:property~ heroIdRequired:hero~ levelRequired:count price:item battlePoint:count battlePointInc:count fragmentRate:count
        accessories/properties            id:new isNormal:yesno customIsNormal:yesno localize:key valueBasic:number valueCustom:number valueIncreaseDetail:pair~ statType:StatType applyToUnit:ApplyType applyToHero:hero
        accessories/recipes               id:new idAccessory:charm sprite_name:picture name:text localize:key craftPriceGold:count craftPriceSoul:count materialsRequired:materials~ sellGold:count
        accessories/materials             id:new name:text localizeName:key localize:key sprite_name:picture sellGold:count
        accessories/cards                 id:new name:text sprite_name:picture localizeName:key localize:key
        accessories/crystals              id:new name:text sprite_name:picture localizeName:key localize:key value:share+
        accessories/keys                  id:new spriteName:picture name:text localizeName:key localize:key
        accessories/chest_items           id:new name:key sprite_name:picture localize:key
        accessories/chest_item#_rates     reward:range rate:count
        accessories/crates                id:place name:key localize:key freeTime:seconds freePerDay:whole priceSingle:item? priceMulti:item? moneyPrice:number requiredMember:count idStoreAndroid:any idStoreIOS:any
        accessories/crate#_rates          type:word id:count singleRate:count multiRate:count minNumberMaterial:count maxNumberMaterial:count
        accessories/fragments             id:new name:text idAccessory:charm fragmentNeed:count sprite_name:picture fragmentSellPrice:count
        accessories/rarity_fragments      idRarity:place fragmentName:text fragmentNeed:count spriteName:picture fragmentSellPrice:count
        accessories/rarity_items          typeItem:TypeResources rarity:rarity id:new name:text sprite_name:picture localizeName:key localize:key
        accessories/upgrades              idRarity:rarity price_1:item price_2:item combineRate:share
        accessories/monster_drops         monsterId:place materialDrop:number recipeDrop:number none:number
        accessories/drops_materials_@     monsterID:new dropRate:materials~ count_min:materials~? count_max:materials~?
        accessories/drops_recipes_@       monsterID:new dropRate:charms~ count_min:charms~? count_max:charms~?
        accessories/black_market          id:new reward:item price:item? money_price:number rate:any idStoreAndroid:any idStoreIOS:any
        accessories/black_market_resets   levelMember:place resetPrices:item~
        accessories/slots_by_level        level:rising slot:rising
        accessories/slot_prices           numberSlot:count priceSlot:item
        enemies/names_and_scores          monster_name:text score:count
        enemies/##_levels                 NextExp:number HpMax:number Attack:number Def:number Speed:number SpeedAttack:number Crit:number CritRate:share coinMin:number coinMax:number reduceMagic:share
        enemies/##_levels_phase#          NextExp:number HpMax:number Attack:number Def:number Speed:number SpeedAttack:number Crit:number CritRate:share coinMin:number coinMax:number reduceMagic:share
        enemies/tutorial_boss_levels      NextExp:number HpMax:number Attack:number Def:number Speed:number SpeedAttack:number Crit:number CritRate:share coinMin:number coinMax:number reduceMagic:share
        enemies/per_map                   mapId:place enemyIds:enemy~
        enemies/bosses                    id:enemy
        enemies/special                   specialAttack:number specialDef:number specialHp:number specialCritRate:number specialCritDamage:number specialMoveSpeed:number specialAttackSpeed:number specialMagicResistance:number specialExp:number specialSize:number specialGold:number specialScore:number
        enemies/difficulties              difficult:word damage:number def:number hp:number moveSpeed:number attackSpeed:number critDamage:number critRate:number gold:number exp:number score:number bonusExp:number bonusGold:number
        enemies/boss5_immortal            atkPercent:number defPercent:number atkspdPercent:number movspdPercent:number time:number
        enemies/dragon_breath             fireDamage:number poisonDamage:number slow:share durationFire:number durationFrozen:number durationPoison:number durationSlow:number
        enemies/dragon_pickups            moveSpeed:share atkSpeed:share damage:share multiRate:number
        events/sale_#                     reward_*:item~? priorityType:TypeResources overideSkin:item?
        events/ladder                     id:new winRequired:rising reward_*:item~?
        events/viral                      idDay:count idOnDay:count timeStart:time timeEnd:time reward_*:item~?
        events/stages                     id:new typeMap:TypeLevelMap map:map stage:stage reward_*:item~?
        events/login                      id:place reward_*:item~?
        events/exchange_#                 id:new maxClaim:count reward_*:item~? price_*:item~?
        events/level_challenge_#          id:new levelRequired:rising reward_*:item~? overideSkin:item?
        events/lucky_wheel                id:whole rate:count lucky:count isSpecial:yesno group_*:growth
        events/lucky_wheel_settings       refreshPrice:count normalCoinPrice:count freeRefreshMax:count coinMultiCost:count timeRefreshFree:seconds
        events/wheel_free_turns           id:place type:TypePremiumUser freeTurn:count+
        events/wheel_roll_prizes          roll:rising prize:item~
        events/pumpkin_shop               Id:place MaxBuyTimes:count reward:item price:item PumkinPrice:count
        events/halloween_wheel            rate:count type:word value:any increaseValue:count?
        events/christmas_bank             id:place from:number to:number exchangeRate:count profitPerExchangeRate:count
        events/christmas_shop             id:place reward:item price:item maxBuyTimes:count
        events/christmas_spending         slot:rising pu:count+ idStoreAndroid:any idStoreIos:any keyRewarded:new reward_*:item~?
        events/christmas_wheel            rate:count reward:item increaseValue:count?
        events/christmas_quests           id:place type:QuestType required:count rewardRange_*:range~?
        gifts/start                       gold:count soul:count skip:count stamina:count betUnlockLevel:count rateDropSoulSurvival:share
        gifts/daily                       day:rising isSpecial:yesno item:item
        gifts/online                      id:place timeRequired:seconds+ reward_0:item
        gifts/new_player                  idAccess:charm spriteName:picture reward_*:item~? timeRequired:seconds+
        gifts/retention                   id:place conditions:any reward_*:item~?
        gifts/social                      like_reward:item? invite_reward:item? join_group_reward:item? share_reward:item? share_max_turn_per_day:count? invite_max_resource:count? invite_max_turn_per_day:count?
        gifts/social_groups               countryCode:text fbGroupId:text fbGroupLink:text
        heroes/heroes                     id:place name:text description:key spriteName:picture attackIcon:picture jumpIcon:picture dashIcon:picture
        heroes/hero#_levels               = NextExp:number Attack:number Def:number HpMax:number Crit:number CritRate:share SpeedAttack:number Speed:number reduceMagic:share
        heroes/equipment_levels           = iconId:count attack:number defend:number hp:number critical:number priceGold:count priceSoul:count
        heroes/equipment_looks            hero:hero piece:word look:count icon:picture attachment:any
        heroes/companion#_levels          NextExp:number HpMax:number Attack:number Def:number Speed:number SpeedAttack:number Crit:number CritRate:share coinMin:number coinMax:number reduceMagic:share
        heroes/summoner_levels            NextExp:number HpMax:number Attack:number Def:number Speed:number SpeedAttack:number Crit:number CritRate:share coinMin:number coinMax:number reduceMagic:share
        heroes/level_up_bonus             soul:count stamina:count
        heroes/buyable                    id:hero priceUsd:number+ priceTry:count priceSoul:count+ androidIdStore:any iosIdStore:any beforeSalePrice:number+ androidIDStoreforbsp:any iosIDStoreforbsp:any unlockStage:whole~
        heroes/skins                      playerId:hero name:skinname id:count price:number soul:count priority:count isEvent:yesno isFreeInPaidVersion:yesno androidIdStore:any iosIdStore:any animationSkinName:text
        modes/survival_enemies            id:enemy firstSpawn:count spawnFrequency:period numberMonster:count timeIncreaseLevel:period levelIncrease:count timeIncreaseAtk:period atkIncrease:count timeIncreaseDef:period defIncrease:count timeIncreaseHp:period hpIncrease:count timeIncreaseGold:period goldIncrease:count timeIncreaseExp:period expIncrease:count power:period
        modes/survival_growth             id:place time:rising multiStats:number multiPrize:number
        modes/survival_rules              rateDropSoul:share enemyOverNumber:count rateSpecialMonster:share timeChangeDifficult:count
        modes/survival_entry              staminaCost:count freeTicket:count soulRatioTicket:count
        modes/survival_prize              minTime:count stepTime:count maxTime:count minPrize:number~ stepPrize:number~ maxPrize:number~
        modes/survival_difficulties       difficult:TypeLevelMap timeChange:rising
        modes/survival_video              prize:any value:between valueIncrease:between timeIncrease:count rate:share
        modes/trick_entry                 stamina:count freeTurn:count priceSoulPerRound:count reQuireLevel:count rateDropSoul:share
        modes/trick_growth                id:enemy atk:count def:count hp:count
        modes/trick_maps                  round:place rate:count~
        modes/trick_potions               rateDropPotion:share rateAttack:share rateArmor:share rateHP:share rateSpeed:share ratePoison:share
        modes/trick_difficulty_wheel      difficult:difficulty colorDifficult:colour bonus:difficulty colorBonus:colour
        modes/trick_lucky_wheel           rate:count type:word value:text
        modes/trick_video                 prize:any value:between valueIncrease:between rate:share
        pvp/rules                         valueLostHpFirst:share timeStepLostHp:count valueLostHpStep:share
        pvp/elo                           eloWin:count eloLose:count eloQuit:count eloFindNext:count findNext3rd:count stepFindNext:count winStreakSecondPrize:count
        pvp/bets                          goldMax:count soulMax:count goldDefault:count soulDefault:count stepGold:count stepSoul:count stepElo:count
        pvp/weekly_prizes                 rank:count~ reward_*:item~?
        pvp/hero#_accessories             level:count~ idAccessories:charms~ tierSlot1:pair~ tierSlot2:pair~
        pvp/ladder_ranks                  id:place rankName:key rankReward:count+
        pvp/ladder_shop                   id:place reward:item price:item quantity:count rankRequired:count+
        quests/daily                      id:place type:QuestType required:count rewardRange_*:range~?
        quests/names                      firstName:text lastName:text
        quests/unlocks                    id:new levelRequired:count mapID:map stageRequired:stage localName:key spriteName:picture spriteSizeWidth:count spriteSizeHeight:count localID:key
        quests/achievements               id:place idString:key type:AchievementType name:text localize:key is_incremental:yesno total_steps:count reward_value:count reward:item is_compare_greater:yesno android_server_key:any ios_server_key:any
        raids/maps                        nameMap:key
        raids/stages                      id:count timeOfLevel:count time3Stars:count time2Stars:count typeMap:TypeLevelMap idMap:map idStage:count sound:music levelRequier:count battlePoint:count reward:item~
        raids/spawn_#_#                   = section:count turn:count enemy:enemy special:yesno level:count~ count:count~ next:count
        shop/currencies                   typeResource:TypeItemSell name:text id:count originalValue:count bonusValue:count percentBonus:count price:number isSoul:yesno androidIdStore:any iosIdStore:any
        shop/accessories                  id:new idItem:count count:count type:TypeResources price:item? moneyPrice:number idStoreAndroid:any idStoreIOS:any
        shop/exchange_rates               countryCode:text country:text currency:text exchangeRate:number
        shop/investments                  id:place name:textkey price:number+ total_day_p1:count first_day_value_p1:count+ next_day_value_p1:count+ total_day_p2:count first_day_value_p2:count+ next_day_value_p2:count+ androidIdStore_p1:text iosIdStore_p1:text androidIdStore_p2:text iosIdStore_p2:text
        shop/starter_pack                 reward_*:item~? origin_price:number price:number save_percent:count androidIdStore:text iosIdStore:text stageShow:count lifeHours:count
        shop/first_purchase               stage_show:count price:number androidID:text iosID:text reward_*:item~?
        shop/advance_packs                id:place reward_*:item~? origin_price:number+ price:number+ save_percent:count androidIdStore:text iosIdStore:text lifeHours:count stageShow:count~
        shop/grow_up                      id:new level:rising item:item+ price:number? android_id:any ios_id:any
        shop/grow_up_skip                 id:new level:rising item:item+ price:number? android_id:any ios_id:any
        shop/packages                     id:place name:textkey isSoul:yesno price:number idStoreAndroid:text idStoreIos:text reward_*:item~?
        shop/limited_offers               id:new idPack:count item:item originalPrice:number price:number duration:seconds idStoreAndroid:text idStoreIos:text timeNextBuy:seconds timeNextNotBuy:seconds idPackNextNotBuy:whole idPackNextBuy:whole earlier:item~?
        shop/accumulated_spending         slot:rising pu:count+ idStoreAndroid:text idStoreIos:text keyRewarded:new reward_*:item~?
        shop/premium_tiers                id:place slotInventory:count+ extraRestock:count+ freeRestock:count+ dailyItem:item~? multiplierLootMaterials:count multiplierEXP:count multiplierGold:count multiplierDailyReward:count losePvpBetReduce:share+ autoMode:yesno claimGiftWithoutVideo:yesno moneyRequired:number+ multiplierBetValue:count+ turnRaidBuy:count+ turnPrice:count turnSurvivalBuy:count+ turnSurvivalPrice:count multiRewardVideo:count dailyPackage:item~? dailyPackagePrice:item
        shop/premium_texts                id:place localize:key normal:yesno gold:yesno platinum:yesno diamond:yesno luxury:yesno supreme:yesno bigBoss:yesno
        shop/main_videos                  autoTime:seconds? isSpecial:yesno? rewardRange_*:videorange? reward_*:item~?
        skills/##_@                       levelUpgrade:count dame:number damePercent:number def:number defPercent:number hp:number hpPercent:number attackSpeed:number cooldown:number enum:number enumPercent:number activeRate:number duration:count ratioDivisionDamage:number targetAttack:count
        skills/skills                     id:new typeName:SkillTypeName type:SkillType spriteName:picture description:key? audio:any isFallAll:yesno isAnimChar:yesno isUseSpeed:yesno isUseGhost:yesno isAttackInAir:yesno ghostColor:colour? isUseObj:yesno objectId:count nameAnimChar:any nameAnimCharStart:any nameAnimCharLoop:any nameAnimCharEnd:any time:number speed:number
        skills/tree_hero#                 skillIndex:place typeName:SkillTypeName skillId:count name:text connectSkillIndex:count~? preConnectSkillIndex:count~?
        skills/tiers                      idSkill:place tier:count
        skills/tier#_prices               goldUpgrade:count soulUpgrade:count resetPrice:count
        skills/tuning_ArrowRain           numberBullet:count skillArea:count posBulletRain:number distanceHero:number stepDistance:number timeFirstShoot:number timeStepShoot:number
        skills/tuning_GodOfWind           numberBullet:count skillArea:count posBulletRain:number distanceHero:number stepDistance:number timeFirstShoot:number timeStepShoot:number
        skills/tuning_TyphoonBlow         numberBullet:count skillArea:count posBulletRain:number distanceHero:number stepDistance:number timeFirstShoot:number timeStepShoot:number
        skills/tuning_BigBang             numberBullet:count skillArea:count posBulletRain:number distanceHero:number stepDistance:number timeFirstShoot:number timeStepShoot:number slow:share slowDuration:number
        skills/tuning_BlackHole           speedPull:number duration:number timeStep:number reduceDamage:share
        skills/tuning_EarthSpirit         timeStun:number
        skills/tuning_FireSpirit          duration:number distance:number timeStep:number reduceDamage:share
        skills/tuning_WindSpirit          duration:number bonusSpeed:number timeBonus:number slow:share timeStep:number reduceDamage:share
        skills/tuning_ComboShoot          time:number speed:number numberBullet:count
        skills/tuning_FlameThrower        time:number speed:number
        skills/tuning_MegaBomb            timeDelayToFindEnemy:number timeDelayToExplode:number timeMoveToCircle:number timeMoveToTarget:number circleSpeed:number
        stages/maps                       name:text nameMap:key land:land music:music blunderMusic:music
        stages/bonus                      timeOfLevel:count time3Stars:count time2Stars:count goldBonus:count expBonus:count screenCapturePrize:item staminaCost:count battlePoint:count
        stages/drops_map#_stage#          typeMap:TypeLevelMap group:count reward_range:item rate:number
        stages/spawn_map#_stage#          = section:count turn:count enemy:enemy special:yesno level:count~ count:count~ next:count
        stages/spawn_tutorial             = section:count turn:count enemy:enemy special:yesno level:count~ count:count~ next:count
        stages/reward_unlock              map:map stage:stage idDrop:material
        stages/revive_prices              level:place gameOverRevive:count valueGameOver:currency timeOverRevive:count valueTimeOver:currency
        stages/revive_values              gameOverPercentHpRevive:share gameOverTimeRevive:count timeOverPercentHpRevive:share timeOverTimeRevive:count
        stages/power_ups                  levelMap:place percentHP:share priceHP:count percentDamage:share priceDamage:count percentDef:share priceDef:count percentSpeed:share priceSpeed:count
        stages/video_gifts                level:place goldRewardMin:count goldRewardMax:count goldRewardRate:count soulRewardMin:count soulRewardMax:count soulRewardRate:count staminaRewardMin:count staminaRewardMax:count staminaRewardRate:count
        stages/potions                    type:cup id:place duration:count percent:share rateDrop:share
        stages/event_coins                normalRate:share survivalRate:share specialRate:share specialStages:any
        """;

    /// <summary>The columns of a table by name and kind, and whether it has a header; null if the table is unknown.</summary>
    public static (bool Header, (string Name, string Kind)[] Columns)? Of(string table)
    {
        // The first pattern that matches decides, so a broad pattern must stand below a narrower
        // one that it covers. Matching respects case and takes in the folder: events/sale_3 finds
        // the line events/sale_#, while sale_3 and events/Sale_3 find nothing. The columns handed
        // out are the very array kept in Known, so callers may read it but must not write to it: a
        // changed kind would also hold for the next table that matches the same line.
        foreach (var (names, header, columns) in Known)
            if (names.IsMatch(table)) return (header, columns);
        // Null is an ordinary answer, which CellCheck turns into a problem for the whole table. A
        // new table is therefore reported until it has a line in All, rather than passing
        // unchecked. A name that lacks its number ends here as well: events/sale_ has no digit for
        // the # and matches nothing.
        return null;
    }

    /// <summary>
    /// Built once by the static initializer, so the patterns aren't made again for each table. Each
    /// table must stay on one line of All: if a line were broken in two, the rest would be read as
    /// another table, with its first word as the name, and the real table would lose those columns.
    /// A line that can't be parsed makes the initializer throw, so the first use of the class fails
    /// with a TypeInitializationException, whichever table was asked for.
    /// </summary>
    static readonly (Regex Names, bool Header, (string, string)[] Columns)[] Known = [.. All.Split('\n', StringSplitOptions.RemoveEmptyEntries).Select(line =>
    {
        // Several spaces in a row count as one, so the padding that lines up the declarations can
        // change freely. It also means that no name or kind can hold a space. The first word is
        // the pattern for the table, and the second is either = or the first column. A line that
        // has a name and nothing else throws when the second word is read.
        var words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        // ## must be replaced before #, or it would become \d+\d+ and accept three digits too. As
        // it is, enemies/##_levels takes enemies/07_levels, but neither enemies/7_levels nor
        // enemies/107_levels, while a single # takes one digit or more. An @ must start with a
        // letter. The $ keeps a short name from claiming a longer one: without it
        // events/lucky_wheel would match events/lucky_wheel_settings, which stands below it, and
        // give it the wrong columns. The rest of the name isn't escaped, so it must be free of
        // characters that are special in a regex.
        var names = new Regex("^" + words[0].Replace("##", @"\d\d").Replace("#", @"\d+").Replace("@", @"[A-Za-z]\w*") + "$");
        // Without a header, CellCheck matches cells by position, so the columns must be declared
        // in the order of the file: in stages/spawn_tutorial the third cell is checked as an enemy
        // because enemy is declared third. With a header, columns are found by name and their
        // order is free. If the = were dropped from such a line, the first row of data would be
        // taken for the header and its cells looked up as names of columns.
        bool header = words[1] != "=";
        // The = is skipped because it has no colon to cut at; a column without a colon throws. The
        // cut is at the first colon: reward_*:item~? gives reward_* and item~?. The marks stay in
        // the text: KindOf reads the *, CellCheck the +, CellKinds the ? and ~. A ~ goes before a
        // ?, since CellKinds takes the ? off the end first. A + stands last and without a ?, as an
        // empty cell has no number to compare. new, place and rising take no mark, because
        // CellCheck compares them as whole words and CellKinds doesn't know them.
        return (names, header, words.Skip(header ? 1 : 2).Select(word => (word[..word.IndexOf(':')], word[(word.IndexOf(':') + 1)..])).ToArray());
    })];
}
