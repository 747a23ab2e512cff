using System.Text;
using Krelo.Engine;

namespace Krelo.Services;

/// <summary>A log file that is written in the background, with a short delay. A full file is renamed to ".old" and replaces the previous one.</summary>
sealed class RollingFile(string path, long most = 1 << 20)
{
    const int WriteInterval = 2000;

    readonly object disk = new();
    readonly StringBuilder waiting = new();
    Task writing = Task.CompletedTask;

    public void Write(string line)
    {
        lock (waiting)
        {
            bool first = waiting.Length == 0;
            waiting.Append(line).Append('\n');
            if (first) writing = writing.ContinueWith(_ => Task.Delay(WriteInterval)).Unwrap().ContinueWith(_ => Save());
        }
    }

    /// <summary>Writes the remaining lines immediately.</summary>
    public void Finish() => Save();

    void Save()
    {
        lock (disk)
        {
            string lines;
            lock (waiting)
            {
                lines = waiting.ToString();
                waiting.Clear();
            }
            if (lines == "") return;
            try
            {
                Directory.CreateDirectory(Path.GetDirectoryName(path)!);
                if (File.Exists(path) && new FileInfo(path).Length >= most) File.Move(path, path + ".old", true);
                File.AppendAllText(path, lines);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                Journal.Warn($"{Path.GetFileName(path)} can't be written: {error.Message}");
            }
        }
    }
}
