/*
 * Builds two campaign exhibits in which a set of rewards falls beside the hero. Both wait until a
 * match exists and drop everything in a short window after 1.5 seconds. Then one walks the hero
 * right and left over the ground with D and A, while the other counts off the remaining enemies so
 * that the match ends with the drops still lying there.
 */
using System.Numerics;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;

namespace Krelo.Gallery;

/// <summary>Everything that an enemy can drop, and a hero who collects it.</summary>
static class DropExhibits
{
    public static Exhibit Exhibit => new("match/spoils", () => Matches.Campaign(1)) { PictureTime = 2.6f, FrameInterval = 0.25f, Play = Play };

    /// <summary>The match is won while the drops are still on the ground.</summary>
    public static Exhibit AtTheEnd => new("match/won", () => Matches.Campaign(1)) { PictureTime = 2.4f, FrameInterval = 0.3f, Play = End };

    static void End(float time)
    {
        if (ManagerModeBase.Instance is not ManagerPVEMode match) return;
        // Several calls can fall into this window; the test for an empty coin list keeps the later
        // ones from dropping everything again.
        if (match.listCoinInGame.Count == 0 && time is > 1.5f and < 1.6f) DropEverything(match);
        while (time > 2.2f && match is { isFinishGame: false, TotalEnemyRemaining: > 0 }) match.CheckTotalEnemy();
    }

    static void Play(float time)
    {
        var stage = Stage.Current;
        if (ManagerModeBase.Instance is not { } match) return;
        if (match.listCoinInGame.Count == 0 && time is > 1.5f and < 1.6f) DropEverything(match);
        stage.Service<Input>().Press(Key.D, time is > 3.4f and < 4.2f);
        stage.Service<Input>().Press(Key.A, time is > 4.2f and < 5.6f);
    }

    static void DropEverything(ManagerModeBase match)
    {
        var place = new Vector2(match.mController.positionX + 1.6f, 1.5f);
        match.DropGold(23, new(6, 6), place);
        ManagerModeBase.ThrowEventCoin(place, 3);
        SmartPool.Instance.Spawn("Pickup/Soul", place).Get<SoulInGame>()!.ThrowSoul(3);
        match.CreateBonus(Data.TypeBonusInMap.Speed, place);
        match.CreateAccessory(new Item(TypeResources.Materials, 1, 2), place);
        match.CreateAccessory(new Item(TypeResources.Recipes, 1, 1), place);
    }
}
