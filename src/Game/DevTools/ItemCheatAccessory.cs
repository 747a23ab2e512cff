using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.DevTools;

/// <summary>One kind of thing: a slider finds one of them, a press adds it to the bag.</summary>
public sealed class ItemCheatAccessory(Slider slider, Cell icon, Label txt, TextInput typed, Button btn)
{
    public readonly Slider slider = slider;
    public TypeResources type;
    public int id;
    /// <summary>What a move of the slider does.</summary>
    public Action<float> onchangeSlider = _ => { };

    /// <summary>How many a press adds.</summary>
    public int number => int.TryParse(typed.Text, out int many) ? many : 0;

    internal void Listen()
    {
        slider.Changed += OnChangeSlider;
        btn.Clicked += AddResource;
        OnChangeSlider(slider.Value);
    }

    public void OnChangeSlider(float value) => onchangeSlider(value);

    internal void Show(int found, string name, string picture) => (id, txt.Text, icon.Picture) = (found, $"{found}_{name}", picture);

    public void AddResource()
    {
        if (number > 0) ResourcesUtil.Instance.AddResource(type, id, number, true);
    }
}
