/*
 * Shows two toggles whose state lives in GameManager, not here. CheckActiveAuto shows or hides
 * them depending on whether the auto mode is available. A click, or the matching key, first calls
 * the action set by the HUD and then redraws the button from the GameManager flag. ActiveAuto also
 * schedules a one-time explanation, which is remembered in the settings.
 */
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.MatchUi;

/// <summary>The buttons for auto-attack and auto-skill. A gold ring turns around the active ones.</summary>
public sealed class ControlUIAuto : Widget
{
    const float DegreesPerSecond = 40;                                 // degrees per second
    const float HintDelay = 3, HintSeconds = 6;
    const string ExplainedKey = "AutoExplained";

    static readonly Colour offColour = "#8a7c8c", offStateColour = "#8a7c70";

    /// <summary>Called when the buttons are clicked. Set by the HUD.</summary>
    public Action? ClickAutoAttack, ClickAutoSkill;

    public Button btnAutoAttack = null!, btnAutoSkill = null!;
    public Picture effectAutoAttack = null!, effectAutoSkill = null!;

    static GameManager Hub => GameManager.Instance;

    public void Build()
    {
        (btnAutoAttack, effectAutoAttack) = Put("crossed-sabres", 0, OnClickAutoAttack, "auto_attack_hint", Controls.AutoAttack);
        (btnAutoSkill, effectAutoSkill) = Put("burning-meteor", 76, OnClickAutoSkill, "auto_skill_hint", Controls.AutoSkill);
    }

    (Button, Picture) Put(string icon, float y, Action clicked, string hint, string action)
    {
        // Added before the button, so that it lies behind it. It is 70 wide around a button of 56,
        // which leaves 7 visible on each side.
        var ring = this.Put<Picture>("ring", new(-7, y - 7, 70, 70), p =>
        {
            p.Sprite = Paper.Ring(70, 9, Pigment.Gold, seed: 6);
            p.Fit = PictureFit.Native;
        });
        var button = this.Put<Button>(icon, new(0, y, 56, 56), b =>
        {
            b.Shape = ButtonShape.Round;
            b.Icon = icon;
            b.TakesFocus = false;
            b.Hint = HudText.Of(hint);
        });
        // Show looks up this plate and the word by type, not by name, so another Picture or Label
        // within the button could be taken in their place.
        button.Put<Picture>("state", new(9, 47, 38, 19));
        button.Put<Label>("word", new(11, 46, 34, 20), l => l.Style = MenuText.Tag(14) with { OutlineWidth = 0 });
        KeyChip.PutOn(button, action, new(76, 28));
        button.Clicked += clicked;
        return (button, ring);
    }

    public void CheckActiveAuto()
    {
        if (Hub.IsActiveAutoMode) ActiveAuto();
        else DeActiveAuto();
    }

    public void ActiveAuto()
    {
        Show(btnAutoAttack, effectAutoAttack, Hub.isActivedAutoAttack, Pigment.Vermilion);
        Show(btnAutoSkill, effectAutoSkill, Hub.isActivedAutoSkill, Pigment.Indigo);
        // Drops a waiting explanation first, so that repeated calls restart the delay and don't
        // queue several. The timer is found by the method's name.
        CancelTimer(nameof(Explain));
        if (!Stage.Service<Settings>().Has(ExplainedKey)) After(HintDelay, Explain);
    }

    /// <summary>Shows the hints of both buttons, in the first match that has them.</summary>
    void Explain()
    {
        // If the buttons were hidden during the delay, nothing is stored, and the explanation
        // stays due for the next ActiveAuto.
        if (!btnAutoAttack.IsActive) return;
        Stage.Service<Settings>().SetInt(ExplainedKey, 1);
        Stage.Service<WidgetInput>().ShowTooltip(btnAutoAttack, $"{btnAutoAttack.Hint}\n{btnAutoSkill.Hint}", HintSeconds);
    }

    public void DeActiveAuto()
    {
        btnAutoAttack.Object.Hide();
        btnAutoSkill.Object.Hide();
        effectAutoAttack.Object.Hide();
        effectAutoSkill.Object.Hide();
    }

    public void OnClickAutoAttack()
    {
        // Must come before Show, which reads the flag: this class doesn't change it, so a handler
        // that does has to run first.
        ClickAutoAttack?.Invoke();
        Show(btnAutoAttack, effectAutoAttack, Hub.isActivedAutoAttack, Pigment.Vermilion);
    }

    public void OnClickAutoSkill()
    {
        ClickAutoSkill?.Invoke();
        Show(btnAutoSkill, effectAutoSkill, Hub.isActivedAutoSkill, Pigment.Indigo);
    }

    /// <summary>
    /// Also makes the button visible, whereas the ring appears only in the active state.
    /// </summary>
    static void Show(Button button, Picture ring, bool on, Colour colour)
    {
        button.Object.Show();
        ring.Object.Show(on);
        button.Colour = on ? colour : offColour;
        button.Object.GetInDescendants<Label>()!.Text = HudText.Of(on ? "auto" : "off");
        button.Object.GetInDescendants<Picture>()!.Sprite = Paper.Plate(38, 19, on ? Pigment.Malachite : offStateColour, radius: 8, shade: 2, weight: 2.4f);
    }

    protected override void OnUpdate()
    {
        ClickOnKey(btnAutoAttack, Controls.AutoAttack);
        ClickOnKey(btnAutoSkill, Controls.AutoSkill);
        // Uses real time, so the rings turn independently of the game's speed; a full turn takes 9
        // seconds.
        effectAutoAttack.Object.Angle += DegreesPerSecond * Time.RealDelta;
        effectAutoSkill.Object.Angle += DegreesPerSecond * Time.RealDelta;
    }

    void ClickOnKey(Button button, string action)
    {
        // The key is ignored while the button is hidden or a window is in front. Otherwise it goes
        // through Click, so that it takes the same path as the mouse.
        if (button.IsActive && Stage.Service<Input>().WasPressed(action) && Stage.Service<WidgetInput>().FrontWindow == null)
            button.Click();
    }
}
