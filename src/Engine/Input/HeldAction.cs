namespace Krelo.Engine;

/// <summary>An action that a button on the screen can hold, like a key, but independently of the keys: neither releases the other.</summary>
public sealed class HeldAction(Input input, string action)
{
    internal string Action => action;
    /// <summary>Number of the update in which the button was last pressed.</summary>
    internal int PressedAt { get; set; }

    public bool IsDown => input.IsHeld(this);
    /// <summary>Pressed since the last update.</summary>
    public bool WasPressed => input.WasPressed(this);
    public void Hold(bool down) => input.Hold(this, down);
}
