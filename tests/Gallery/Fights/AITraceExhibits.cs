/*
 * Lists two campaign fights per hero and lets the computer play them while labels show its
 * decisions. Trace pairs the build action with a Play callback that waits for a controllable hero,
 * switches on automatic play and adds AIStateTrace. That component gives the hero's state
 * controller a list and reads the same list on each late update to fill two labels.
 */
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Gallery;

/// <summary>Heroes under AI control, with the AI state that decides and the states that led there.</summary>
static class AITraceExhibits
{
    static readonly string[] names = ["madder", "gamboge", "patina", "woad", "murex"];

    public static IEnumerable<Exhibit> All =>
    [
        .. from hero in Enumerable.Range(0, names.Length)
           select Trace($"minds/{names[hero]}", () => Matches.Campaign(9, map: 0, hero)) with { PictureTime = 14 },
        .. from hero in Enumerable.Range(0, names.Length)
           select Trace($"minds/{names[hero]}-late", () => Matches.Campaign(12, map: 4, hero, 1300, 3, 1900, 2)) with { PictureTime = 14 },
    ];

    static Exhibit Trace(string name, Action build)
    {
        AIStateTrace? trace = null;
        return new(name, build)
        {
            FrameInterval = 0.3f, Play = _ =>
            {
                // The captured variable makes the set-up below happen once, although Play is
                // called again and again.
                if (trace != null || Battle.Instance.GetPlayer() is not { isControl: true } hero)
                    return;
                hero.autoController.SetAutoPlayer(true);
                trace = new SceneObject("trace").Add<AIStateTrace>(t => t.Hero = hero);
            },
        };
    }
}

/// <summary>Displays the current AI states of a hero at the top of the screen.</summary>
public sealed class AIStateTrace : Component
{
    /// <summary>
    /// Must be set before OnCreate, which finds the AI through it; Trace does so in the Add
    /// callback.
    /// </summary>
    public PlayerController Hero = null!;

    Label stateLabel = null!, pathLabel = null!;
    List<AIState> states = null!;

    protected override void OnCreate()
    {
        Object.Add<ScreenRoot>();
        stateLabel = Object.PutOnPage<Label>("decided", new(240, 118, 800, 40), l =>
            l.Style = new(30, Face.Display, Pigment.White, Pigment.Ink, OutlineWidth: 4, Align.Centre));
        pathLabel = Object.PutOnPage<Label>("way", new(140, 158, 1000, 30), l =>
            l.Style = new(19, Face.Body, Pigment.White, Pigment.Ink, OutlineWidth: 3, Align.Centre));
        states = PlayerAI.Of(Hero)!.stateController.Trace = new(64);
    }

    protected override void OnLateUpdate()
    {
        // While no state in the list has an action, the label keeps its previous text.
        if (states.FindLast(state => state.action != null) is { } last) stateLabel.Text = NameOf(last);
        pathLabel.Text = string.Join(" > ", states.Where(state => state.name != AIState.End).Select(NameOf));
    }

    /// <summary>
    /// Takes what follows the last ": ", so "a: b" gives "b"; a name without it stays whole.
    /// </summary>
    static string NameOf(AIState state) => state.name.Split(": ")[^1];
}
