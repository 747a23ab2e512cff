/*
 * Starts the built programs as separate processes with a bad argument, and expects a single line
 * on the error stream and exit code 1.
 */
using System.Diagnostics;

namespace Krelo.Tests.Data;

/// <summary>The programs that check and write the tables.</summary>
public class ProgramTests
{
    [Theory]
    [InlineData("Krelo.Balance", "x", "balance [N]: ")]
    [InlineData("Krelo.Bake", "--leftover", "There are no tables in ")]
    public void Invalid_arguments_are_explained_in_one_line(string program, string arguments, string message)
    {
        using var run = Process.Start(new ProcessStartInfo("dotnet", [Path.Combine(AppContext.BaseDirectory, $"{program}.dll"), arguments])
        {
            RedirectStandardError = true,
        })!;
        // The stream is read to its end before waiting for the exit, since a program blocked on a
        // full pipe would never finish.
        Assert.StartsWith(message, Assert.Single(run.StandardError.ReadToEnd().Split(Environment.NewLine, StringSplitOptions.RemoveEmptyEntries)));
        run.WaitForExit();
        Assert.Equal(1, run.ExitCode);
    }
}
