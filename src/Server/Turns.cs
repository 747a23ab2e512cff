namespace Krelo.Server;

/// <summary>One after another is served. Of all addresses that wait, each has its turn: whoever asks a thousand things at once keeps only himself waiting.</summary>
sealed class Turns
{
    readonly Dictionary<string, Queue<TaskCompletionSource>> waiting = [];
    readonly Queue<string> addresses = new();
    bool isTaken;

    /// <summary>Done as soon as it is his turn, which lasts until he leaves.</summary>
    public Task Enter(string address)
    {
        lock (waiting)
        {
            if (!isTaken)
            {
                isTaken = true;
                return Task.CompletedTask;
            }
            if (!waiting.TryGetValue(address, out var own))
            {
                waiting[address] = own = new();
                addresses.Enqueue(address);
            }
            var turn = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
            own.Enqueue(turn);
            return turn.Task;
        }
    }

    public void Leave()
    {
        lock (waiting)
        {
            isTaken = addresses.TryDequeue(out var next);
            if (next == null) return;
            var own = waiting[next];
            own.Dequeue().SetResult();
            if (own.Count > 0) addresses.Enqueue(next);
            else waiting.Remove(next);
        }
    }
}
