using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>A popup that all scenes share. It is created on first use and lives as long as the game.</summary>
public abstract class SharedPopup : Component
{
    UIAniamtionOnOff? sheet;

    public UIAniamtionOnOff panel => sheet ??= new(Get<Window>()!);
    public bool IsOpen => sheet is { IsOpen: true };

    internal PopupType Kind { get; set; }

    protected static PopupManager Manager => PopupManager.Instance;

    /// <summary>Opens the popup above all others. Returns false, without any effect, if it is open already.</summary>
    public bool Open(Action? closed = null) => Manager.Open(this, closed);

    /// <summary>Creates the view.</summary>
    protected internal abstract void Build();

    /// <summary>Handles the back key while this is the topmost popup.</summary>
    protected internal virtual void Back() => Manager.Close(this);
}
