/*
 * Runs HTTP requests on background tasks through one shared client. Send returns a WebCall at
 * once, while Exchange does the transfer and turns failures into an error text. The reply then
 * goes through stage.Post, which fills in the call, so Initialize must have set the stage before
 * the first request. Dispose cancels whatever is still running.
 */
using System.Net;
using System.Net.Http.Headers;

namespace Krelo.Engine;

/// <summary>Sends web requests in the background. Responses arrive at the start of an update.</summary>
public sealed class Web : IStageService, IDisposable
{
    /// <summary>Longer responses are rejected.</summary>
    public const int MaxBytes = 16 << 20;

    /// <summary>
    /// Built by the first request, which is also when Proxy is read; setting Proxy later has no
    /// effect.
    /// </summary>
    readonly Lazy<HttpClient> client;
    /// <summary>
    /// Linked into the token of each request, so cancelling it ends them together.
    /// </summary>
    readonly CancellationTokenSource end = new();
    Stage stage = null!;

    /// <summary>
    /// The client's own timeout is off because Exchange applies one per request; the default would
    /// cut off longer ones. Connections are renewed after five minutes, so that changed DNS entries
    /// are noticed.
    /// </summary>
    public Web() => client = new(() => new(new SocketsHttpHandler
    {
        UseCookies = false, AutomaticDecompression = DecompressionMethods.All, PooledConnectionLifetime = TimeSpan.FromMinutes(5),
        Proxy = new ProxyExceptLocal(Proxy ?? HttpClient.DefaultProxy),
    }) { Timeout = Timeout.InfiniteTimeSpan });

    /// <summary>The proxy for requests; null for that of the system.</summary>
    internal IWebProxy? Proxy { get; set; }

    void IStageService.Initialize(Stage stage) => this.stage = stage;

    /// <summary>Whether to send one request after another and wait for each response, so that tests always see the same.</summary>
    public bool IsSequential { get; set; }
    /// <summary>
    /// Milliseconds to sleep after each request in sequential mode.
    /// </summary>
    const int PollInterval = 20;

    /// <summary>Number of requests without a response so far.</summary>
    public int PendingRequests { get; private set; }

    public WebCall Get(string url, float timeout = 30) => Send(HttpMethod.Get, url, content: null, headers: null, timeout);

    /// <summary>Posts the fields of a form, in this order.</summary>
    public WebCall PostForm(string url, IEnumerable<(string Name, string Value)> fields, IEnumerable<(string Name, string Value)>? headers = null,
        float timeout = 30)
    {
        var form = new FormUrlEncodedContent(fields.Select(f => KeyValuePair.Create(f.Name, f.Value)));
        return Send(HttpMethod.Post, url, form, headers, timeout);
    }

    /// <summary>Posts a body. Its content type is JSON unless a header sets another one.</summary>
    public WebCall Post(string url, byte[] body, IEnumerable<(string Name, string Value)>? headers = null, float timeout = 30)
    {
        // Wraps the array without copying it, so the caller must leave it unchanged until the call
        // is done.
        var content = new ByteArrayContent(body);
        content.Headers.ContentType = new("application/json");
        return Send(HttpMethod.Post, url, content, headers, timeout);
    }

    WebCall Send(HttpMethod method, string url, HttpContent? content, IEnumerable<(string Name, string Value)>? headers, float timeout)
    {
        var call = new WebCall(url);
        // Reads the headers on the caller's thread, as a lazy sequence could otherwise change or
        // run in the background.
        var given = headers?.ToArray() ?? [];
        PendingRequests++;
        var sent = Task.Run(async () =>
        {
            var reply = await Exchange(method, url, content, given, timeout);
            stage.Post(() =>
            {
                // Counted down together with the delivery, not when the transfer ends, so a reply
                // that waits for the stage is still pending.
                PendingRequests--;
                (call.Status, call.Text, call.Picture, call.Error, call.Headers) = reply;
                // Set last, so that whoever sees it finds the reply filled in.
                call.IsDone = true;
            });
        });
        if (IsSequential)
        {
            // Blocks the caller until the reply is posted. The task runs on the thread pool and
            // needs nothing from the blocked thread.
            sent.Wait();
            Thread.Sleep(PollInterval);                           // stays below the server's rate limit
        }
        return call;
    }

    async Task<(int Status, string Text, byte[] Picture, string Error, IReadOnlyDictionary<string, string> Headers)> Exchange(
        HttpMethod method, string url, HttpContent? content, (string Name, string Value)[] headers, float timeout)
    {
        // Declared outside the try block so that a failure while reading the body still reports
        // the status and headers received before it.
        int status = 0;
        var received = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        using var late = CancellationTokenSource.CreateLinkedTokenSource(end.Token);
        // Sequential requests have no time limit, so a slow server can't change their result; only
        // Dispose cancels them.
        if (!IsSequential) late.CancelAfter(TimeSpan.FromSeconds(timeout));
        try
        {
            using var request = new HttpRequestMessage(method, url) { Content = content };
            // The request refuses headers that belong to the body, such as Content-Type, and these
            // go to the content instead. Removing first replaces the JSON default of Post rather
            // than adding a second value. Without a body they are dropped.
            foreach (var (name, value) in headers)
                if (!request.Headers.TryAddWithoutValidation(name, value) && content != null)
                {
                    content.Headers.Remove(name);
                    content.Headers.TryAddWithoutValidation(name, value);
                }
            // Returns before the body is read, so that the size limit below governs the download.
            using var reply = await client.Value.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, late.Token);
            status = (int)reply.StatusCode;
            AddHeaders(reply.Headers);
            AddHeaders(reply.Content.Headers);
            // Throws if the body exceeds the limit, which the last catch turns into an error. The
            // reads below then take the buffered bytes.
            await reply.Content.LoadIntoBufferAsync(MaxBytes, late.Token);
            bool isPicture = reply.Content.Headers.ContentType?.MediaType?.StartsWith("image/", StringComparison.OrdinalIgnoreCase) == true;
            byte[] picture = isPicture ? await reply.Content.ReadAsByteArrayAsync(late.Token) : [];
            var text = isPicture ? "" : await reply.Content.ReadAsStringAsync(late.Token);
            // An unsuccessful status keeps its body: a 404 gives its text along with the error
            // "404 Not Found".
            return (status, text, picture, reply.IsSuccessStatusCode ? "" : $"{status} {reply.ReasonPhrase}".TrimEnd(), received);
        }
        catch (OperationCanceledException)
        {
            // Both causes cancel the same linked token, so the source tells shutdown from timeout.
            return (status, "", [], end.IsCancellationRequested ? "The game ends." : $"No reply within {timeout} s.", received);
        }
        catch (Exception error) { return (status, "", [], error.GetBaseException().Message, received); }

        void AddHeaders(HttpHeaders from)
        {
            // Repeated values become one string, such as "a, b".
            foreach (var (name, values) in from) received[name] = string.Join(", ", values);
        }
    }

    /// <summary>Requests to this machine bypass the proxy.</summary>
    sealed class ProxyExceptLocal(IWebProxy proxy) : IWebProxy
    {
        public ICredentials? Credentials { get => proxy.Credentials; set => proxy.Credentials = value; }
        /// <summary>
        /// Null means a direct connection.
        /// </summary>
        public Uri? GetProxy(Uri destination) => IsBypassed(destination) ? null : proxy.GetProxy(destination);
        public bool IsBypassed(Uri host) => host.IsLoopback || proxy.IsBypassed(host);
    }

    public void Dispose()
    {
        // Cancels before the client is disposed, so that running requests end as cancelled. The
        // check below avoids building a client just to dispose it.
        end.Cancel();
        if (client.IsValueCreated) client.Value.Dispose();
    }
}
