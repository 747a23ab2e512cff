namespace Krelo.Engine.Tests.Store;

/// <summary>Runs when this assembly is started as a program: saves again and again, prints the number of each finished save, and waits to be killed.</summary>
static class Saver
{
    public const int Fields = 20;

    static void Main(string[] args)
    {
        using var stage = new Stage(new() { Data = args[0] });
        var settings = stage.Service<Settings>();
        int number = settings.GetInt("0");
        for (int i = 0; i < Fields; i++)
            if (settings.GetInt($"{i}") != number) Console.WriteLine($"mixed: {i} is {settings.GetInt($"{i}")}, not {number}");
        if (settings.GetText("text") != TextOf(number)) Console.WriteLine("mixed: the text is of another save");
        Console.WriteLine(number);
        var life = System.Diagnostics.Stopwatch.StartNew();
        while (life.Elapsed.TotalSeconds < 20)
        {
            number++;
            for (int i = 0; i < Fields; i++) settings.SetInt($"{i}", number);
            settings.SetText("text", TextOf(number));
            if (number % 3 == 0) stage.Update();           // starts a write in the background
            settings.Flush();
            Console.WriteLine(number);
        }
    }

    static string TextOf(int number) => number == 0 ? "" : new((char)('a' + number % 26), 100_000 + number % 7 * 10_000);
}
