namespace Krelo.Ui;

/// <summary>Offers packs of a missing resource, starting with the first one that is large enough.</summary>
public sealed class ControlUIBuyItems : SharedPopup
{
    QuickBuyView view = null!;
    int first;

    /// <summary>The missing amount.</summary>
    public int requireValue;
    public TypeTabShop typeTabShop;
    /// <summary>Text that explains what the resource is needed for.</summary>
    public string notification = "";

    protected internal override void Build()
    {
        view = Object.Add<QuickBuyView>(v => v.Build());
        view.Window.CloseButton.Clicked += Back;
        view.Bought += index => PopupNeeds.Instance.Buy(typeTabShop, first + index);
    }

    /// <summary>Shows the packs of a shop tab.</summary>
    public void UpdateInfo(TypeTabShop tab)
    {
        typeTabShop = tab;
        view.Show(() =>
        {
            var packs = PopupNeeds.Instance.Packs(tab);
            first = Math.Max(0, Math.Min(GetBestItem(packs), packs.Count - QuickBuyView.MaxPacks));
            var missing = requireValue > 0 && packs.Count > 0 ? " " + Text("missing_soul", UtilityGame.FormatNumber(requireValue)) : "";
            var twice = PopupNeeds.Instance.IsNextPackDoubled(tab) ? "\n" + Text("first_time_twice") : "";
            return (Text(tab switch { TypeTabShop.Skip => "more_skip", TypeTabShop.Stamina => "more_stamina", TypeTabShop.Coin => "more_gold",
                _ => "more_soul" }),
                (notification + missing + twice).TrimStart(),
                [.. packs.Skip(first).Take(QuickBuyView.MaxPacks).Select(pack => pack.Offer)]);
        });
    }

    /// <summary>Index of the first pack with more than the missing amount; 0 if none is large enough.</summary>
    int GetBestItem(IReadOnlyList<ShopPack> packs)
    {
        for (int i = 0; i < packs.Count; i++)
            if (packs[i].Value > requireValue) return i;
        return 0;
    }
}
