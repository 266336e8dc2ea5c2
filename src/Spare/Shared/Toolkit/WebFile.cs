using System.Security.Cryptography;
using System.Text;

namespace AshBastion.Game.Toolkit;

/// <summary>What all downloads have in common. Nobody knows who is at the other end: addresses, sizes and times are bounded.</summary>
static class WebFile
{
    public const long Largest = 8 << 20; // bytes

    static readonly TimeSpan longest = TimeSpan.FromMinutes(2);

    static readonly HttpClient client = new(new SocketsHttpHandler { MaxAutomaticRedirections = 3, UseProxy = false })
    {
        Timeout = Timeout.InfiniteTimeSpan,
    };

    /// <summary>A name that is safe whatever the address holds.</summary>
    public static string NameFor(string url) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(url)))[..32];

    /// <summary>Off the main thread. Other statuses than success bring no body.</summary>
    /// <param name="begin">Gets the status and the announced length, or -1.</param>
    public static async Task Fetch(string url, Action<int, long> begin, Action<byte[], int> receive, CancellationToken cancel = default)
    {
        if (!Uri.TryCreate(url, UriKind.Absolute, out var address) || address.Scheme != Uri.UriSchemeHttp && address.Scheme != Uri.UriSchemeHttps)
        {
            throw new IOException("Not a web address");
        }
        using var limit = CancellationTokenSource.CreateLinkedTokenSource(cancel);
        limit.CancelAfter(longest);
        using var reply = await client.GetAsync(address, HttpCompletionOption.ResponseHeadersRead, limit.Token).ConfigureAwait(false);
        long length = reply.Content.Headers.ContentLength ?? -1;
        begin((int)reply.StatusCode, length);
        if (!reply.IsSuccessStatusCode)
        {
            return;
        }
        using var body = await reply.Content.ReadAsStreamAsync(limit.Token).ConfigureAwait(false);
        byte[] part = new byte[32 << 10];
        long all = 0;
        for (int read = 1; read > 0;)
        {
            if (Math.Max(all, length) > Largest)
            {
                throw new IOException("The file is too large");
            }
            read = await body.ReadAsync(part, limit.Token).ConfigureAwait(false);
            receive(part, read);
            all += read;
        }
    }

    /// <summary>The same into memory.</summary>
    public static byte[] FetchAll(string url)
    {
        var bytes = new MemoryStream();
        int status = 0;
        Fetch(url, (code, _) => status = code, (part, length) => bytes.Write(part, 0, length)).GetAwaiter().GetResult();
        return status is >= 200 and < 300 ? bytes.ToArray() : throw new IOException($"The server answered {status}");
    }
}
