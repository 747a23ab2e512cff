using Krelo.Ai;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.MatchUi;
using Krelo.Modes;
using Krelo.Skills;

namespace Krelo.Tests.Modes;

/// <summary>A simulated player who presses a row of keys again and again. He doesn't react to the fight, except that he walks to the nearest enemy.</summary>
/// <param name="row">J attacks, K jumps, L dashes, U I O P use skills, S uses the next skill in turn, a dot is a pause. A small letter is held until the next
/// key.</param>
sealed class BlindHand(Stage stage, string row)
{
    const float Pace = 0.2f, Press = 0.07f, Looks = 0.4f;

    static readonly Key[] deeds = [Key.U, Key.I, Key.O, Key.P, Key.J, Key.K, Key.L];

    readonly Input input = stage.Service<Input>();
    float time, look;
    int way, beat = -1, skill;

    public void Play()
    {
        time += Clock.Tick;
        if ((look -= Clock.Tick) <= 0) (look, way) = (Looks, Way(Battle.Instance.GetPlayer()!));
        input.Press(Key.D, way > 0);
        input.Press(Key.A, way < 0);
        char key = row[(int)(time / Pace) % row.Length];
        if (beat != (beat = (int)(time / Pace)) && key == 'S') skill++;
        bool isDown = char.IsLower(key) || time % Pace < Press;
        var wanted = key == 'S' ? deeds[skill % 4] : Enum.TryParse<Key>(char.ToUpperInvariant(key).ToString(), out var named) ? named : Key.None;
        foreach (var deed in deeds) input.Press(deed, deed == wanted && isDown);
    }

    /// <summary>Returns the direction of the nearest enemy: 1 is right, -1 left, 0 if he is in front of the hero and in reach.</summary>
    public static int Way(PlayerController hero)
    {
        float near = hero is ShooterController or MageController ? 4 : 1.1f;
        var slip = Battle.Instance.listEnemies.OfType<EnemyController>()
            .Where(one => !one.isDead && one.IsTargetable)
            .MinBy(one => MathF.Abs(one.positionX - hero.positionX));
        if (slip == null) return 1;
        float away = slip.positionX - hero.positionX;
        return MathF.Abs(away) > near || away > 0 == hero.flipChar ? MathF.Sign(away) : 0;
    }
}

/// <summary>A simulated player who only clicks: on the attack button, and on the arrow to the next section as soon as it appears.</summary>
sealed class BlindClicks(Stage stage)
{
    const float Pace = 0.25f;

    readonly Input input = stage.Service<Input>();
    readonly ControlUIPVE hud = (ControlUIPVE)ManagerModeBase.Instance!.controlUI;
    float time;
    bool isSentOn;

    public void Play()
    {
        if ((time -= Clock.Tick) > 0) return;
        time = Pace;
        bool isFree = hud.goNext.Object.IsShownInScene;
        input.ClickOn(isFree && !isSentOn ? hud.goNext : hud.btnIconAttack);
        isSentOn = isFree;
    }
}
