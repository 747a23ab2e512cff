using Krelo.Ai;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.MatchUi;
using Krelo.Modes;
using Krelo.Skills;

namespace Krelo.Tests.Modes;

/// <summary>Somebody who presses a row of keys again and again with closed eyes. He only knows where the nearest Slip stands.</summary>
/// <param name="row">J strikes, K leaps, L dashes, U I O P are the skills, S is the next one of them, a point is a pause. A small letter stays down until
/// the next key.</param>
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

    /// <summary>To whoever stands nearest; nowhere if he is within reach, and before him.</summary>
    public static int Way(PlayerController hero)
    {
        float near = hero is ShooterController or MageController ? 4 : 1.1f;
        var slip = Battle.Instance.listEnemies.OfType<EnemyController>()
            .Where(one => !one.isDead && one.IsWanted)
            .MinBy(one => MathF.Abs(one.positionX - hero.positionX));
        if (slip == null) return 1;
        float away = slip.positionX - hero.positionX;
        return MathF.Abs(away) > near || away > 0 == hero.flipChar ? MathF.Sign(away) : 0;
    }
}

/// <summary>The same with the mouse: he clicks on the painted sword again and again, and on the arrow as soon as it hangs there.</summary>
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
