using System.Text;
using Krelo.Engine;

namespace Krelo.Services;

/// <summary>A log file that is written in the background, with a short delay. A full file is renamed to ".old" and replaces the previous one.</summary>
sealed class RollingFile(string path, long maxBytes = 1 << 20)
{
    const int WriteInterval = 2000;

    readonly object fileLock = new();
    readonly StringBuilder pendingLines = new();
    Task writing = Task.CompletedTask;

    public void Write(string line)
    {
        lock (pendingLines)
        {
            bool first = pendingLines.Length == 0;
            pendingLines.Append(line).Append('\n');
            if (first) writing = writing.ContinueWith(_ => Task.Delay(WriteInterval)).Unwrap().ContinueWith(_ => Save());
        }
    }

    /// <summary>Writes the remaining lines immediately.</summary>
    public void Finish() => Save();

    void Save()
    {
        lock (fileLock)
        {
            string lines;
            lock (pendingLines)
            {
                lines = pendingLines.ToString();
                pendingLines.Clear();
            }
            if (lines == "") return;
            try
            {
                Directory.CreateDirectory(Path.GetDirectoryName(path)!);
                if (File.Exists(path) && new FileInfo(path).Length >= maxBytes) File.Move(path, path + ".old", true);
                File.AppendAllText(path, lines);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                Journal.Warn($"{Path.GetFileName(path)} can't be written: {error.Message}");
            }
        }
    }
}
