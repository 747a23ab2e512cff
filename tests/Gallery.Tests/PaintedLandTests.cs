/*
 * Plays the "services/film" exhibit in steps of Clock.Tick without a device, then checks that the
 * first layers of its painted land appear in the stage's drawing list.
 */
using Krelo.Core;
using Krelo.Engine;

namespace Krelo.Gallery.Tests;

public class PaintedLandTests
{
    const int LayersBehindTheHeroes = 5;

    [Fact]
    public void Painted_land_consists_of_all_its_layers()
    {
        var exhibit = Exhibits.All.First(exhibit => exhibit.Name == "services/film");
        using var stage = Pictures.Open(device: null, exhibit, exhibit.Size.Width, exhibit.Size.Height);
        for (float time = 0; time < exhibit.PictureTime; time += Clock.Tick)
        {
            exhibit.Play?.Invoke(time);
            stage.Update();
        }
        var land = stage.Find<PaintedLand>()!;
        var drawn = new DrawingList().Of(stage);
        var layers = Land.Drawings(stage, land.Land, land.TimeOfDay).Take(LayersBehindTheHeroes).Select(layer => stage.Service<Art>().Get(layer).Name);
        // The match is by substring: a layer passes if some drawn line contains its art name.
        Assert.All(layers, layer => Assert.Contains(drawn, line => line.Contains(layer)));
    }
}
