using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>View of a message or question, with a character on the upper edge.</summary>
public sealed class NotificationView : PopupView
{
    const float Width = 520, LongWidth = 640, Margin = 120, IconSide = 88;
    /// <summary>A text higher than this (four lines) gets a wider sheet.</summary>
    const float MaxHeight = 110;

    Label text = null!;
    Picture icon = null!;
    Figure character = null!;

    public Row btnNormal = null!, btnYesNo = null!, btnYesNoCancel = null!;

    public Button Ok { get; private set; } = null!;
    public Button Cancel { get; private set; } = null!;
    public Button[] Yes { get; private set; } = [];
    public Button[] No { get; private set; } = [];

    public void Build()
    {
        MakeSheet(Width, 160, Pigment.Vermilion);
        text = PutText(Width - Margin);
        icon = Window.Put<Picture>("icon", new((Width - IconSide) / 2, 40, IconSide, IconSide), p => p.Anchors = Edges.Top);
        character = PutCharacter("high-hen", 462);
        btnNormal = PutRow("ok");
        btnYesNo = PutRow("yes or no");
        btnYesNoCancel = PutRow("yes, no or neither");
        Ok = PutButton(btnNormal, Pigment.Malachite);
        Cancel = PutButton(btnYesNoCancel, Pigment.Slate);
        No = [PutButton(btnYesNo, Pigment.Indigo), PutButton(btnYesNoCancel, Pigment.Indigo)];
        Yes = [PutButton(btnYesNo, Pigment.Vermilion), PutButton(btnYesNoCancel, Pigment.Vermilion)];
    }

    /// <param name="title">The title, or its localization key if <paramref name="isKey"/> is set.</param>
    public void Show(string title, bool isKey, string words) => SetTexts(() =>
    {
        Window.Title.Text = isKey ? Localize.GetLocalizedString(title) : title;
        text.Text = words;
        float above = icon.Name == "" ? 46 : 46 + IconSide, width = Width, height = FitText(width, above);
        if (height > MaxHeight) height = FitText(width = LongWidth, above);
        Resize(width, height + above + 62);
        Ok.SetText(Localize.GetLocalizedString("all_right"));
        Cancel.SetText(Localize.GetLocalizedString("never_mind"));
        foreach (var yes in Yes) yes.SetText(Localize.GetLocalizedString("yes"));
        foreach (var no in No) no.SetText(Localize.GetLocalizedString("no"));
    });

    float FitText(float width, float above)
    {
        text.Frame = new((Width - width + Margin) / 2, above, width - Margin, text.Height);
        return text.FitHeight();
    }

    /// <summary>Shows one row of buttons. For questions, the focus is on No and clicks are ignored at first, since Yes may spend or delete something.</summary>
    public void ShowButtons(Row row)
    {
        foreach (var each in new[] { btnNormal, btnYesNo, btnYesNoCancel }) each.Object.Show(each == row);
        row.Arrange();
        Window.FirstFocus = row == btnNormal ? Ok : row == btnYesNo ? No[0] : No[1];
        Window.HasClickDelay = row != btnNormal;
        character.Name = row == btnNormal ? "high-hen" : "drip";
    }

    /// <summary>Shows the drawing of a currency above the text; empty for none.</summary>
    public void ShowIcon(string drawing) => icon.Name = drawing;
}
