/*
 * Checks how the save folder follows from two environment variables on Linux: an absolute
 * XDG_DATA_HOME is used, while a missing or relative one falls back to .local/share below HOME.
 */
namespace Krelo.Engine.Tests.Store;

/// <summary>Runs alone, because other tests would write their art cache to the home folder that is set here.</summary>
[Collection("alone")]
public sealed class FoldersTests
{
    [Theory]
    [InlineData("/no/such/home", null, "/no/such/home/.local/share/brushkin-sagas")]
    [InlineData("/no/such/home", "saves", "/no/such/home/.local/share/brushkin-sagas")]
    [InlineData("/no/such/home", "/else/where", "/else/where/brushkin-sagas")]
    public void Save_folder_does_not_depend_on_the_working_directory(string home, string? data, string folder)
    {
        if (!OperatingSystem.IsLinux()) return;
        // These variables belong to the whole process, so they are put back even if the check
        // fails. An unset one is read as null, and setting null removes it again.
        var (homeBefore, dataBefore) = (Environment.GetEnvironmentVariable("HOME"), Environment.GetEnvironmentVariable("XDG_DATA_HOME"));
        try
        {
            Environment.SetEnvironmentVariable("HOME", home);
            Environment.SetEnvironmentVariable("XDG_DATA_HOME", data);
            Assert.Equal(folder, Folders.Data);
        }
        finally
        {
            Environment.SetEnvironmentVariable("HOME", homeBefore);
            Environment.SetEnvironmentVariable("XDG_DATA_HOME", dataBefore);
        }
    }
}
