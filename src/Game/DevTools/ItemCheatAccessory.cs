using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.DevTools;

/// <summary>A row for one kind of item: the slider selects an item, the button adds it to the inventory.</summary>
public sealed class ItemCheatAccessory(Slider slider, Cell icon, Label txt, TextInput typed, Button btn)
{
    public readonly Slider slider = slider;
    public TypeResources type;
    public int id;
    /// <summary>Called with the new value of the slider.</summary>
    public Action<float> onchangeSlider = _ => { };

    /// <summary>Number of items that a click adds.</summary>
    public int number => int.TryParse(typed.Text, out int many) ? many : 0;

    internal void Listen()
    {
        slider.Changed += OnChangeSlider;
        btn.Clicked += AddResource;
        OnChangeSlider(slider.Value);
    }

    public void OnChangeSlider(float value) => onchangeSlider(value);

    internal void Show(int found, string name, string picture)
    {
        id = found;
        txt.Text = $"{found}_{name}";
        icon.Picture = picture;
    }

    public void AddResource()
    {
        if (number > 0) ResourcesUtil.Instance.AddResource(type, id, number, save: true);
    }
}
