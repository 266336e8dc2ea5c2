namespace AshBastion.Game;

/// <summary>Sends to the publisher's services, one request after the other.</summary>
public sealed class TesselWebRequest : SdkSingleton<TesselWebRequest>
{
    public enum Method
    {
        Get = 1,
        Post = 2,
        Put = 3,
        Delete = 4,
    }

    internal sealed record WebData(string URL, Method Method, Dictionary<string, string>? Headers, string? Body, Action<string>? EventSuccess, Action<string>? EventFail);

    internal readonly Dictionary<string, WebData> _pendingRequest = [];
    Settings _settings = new();
    string? _tesselUserAgent;
    bool _active;
    internal bool _sending;

    public void Initialize(Settings settings) => (_settings, _active) = (settings, true);

    public string GetRequestMethod(Method method) => Enum.IsDefined(method) ? method.ToString().ToUpperInvariant() : throw new ArgumentOutOfRangeException(nameof(method));

    public string TesselUserAgent() =>
        _tesselUserAgent ??= $"Tessel AshBastion SDK {_settings.AppIdentifier} {Tessel.DeviceType} {Tessel.PackageVersion}";

    /// <summary>Waits its turn. While another one waits for the same address, it is dropped: neither callback is called.</summary>
    public void SendRequest(string url, Method method, Dictionary<string, string>? headers, string? bodyJsonString, Action<string>? success, Action<string>? failure)
    {
        var request = new WebData(url, method, headers, bodyJsonString, success, failure);
        if (_sending)
        {
            _pendingRequest.TryAdd(url, request);
        }
        else
        {
            Send(request);
        }
    }

    public override void FrameTick()
    {
        if (_sending || _pendingRequest.Count == 0)
        {
            return;
        }
        var request = _pendingRequest.First().Value;
        _pendingRequest.Remove(request.URL);
        Send(request);
    }

    void Send(WebData request)
    {
        if (!_active)
        {
            Log.Error("[TESSEL]ERROR : WebNetwork not active. Please activate it using the Tessel.Instance.Init() function.");
            return;
        }
        _sending = true;
        var headers = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase)
        {
            ["x-client-id"] = _settings.AppIdentifier,
            ["x-client-secret"] = _settings.AppSecretKey,
            ["User-Agent"] = TesselUserAgent(),
        };
        foreach (var (name, value) in request.Headers ?? [])
        {
            headers[name] = value;
        }
        Http.Send(new HttpCall(GetRequestMethod(request.Method), request.URL, string.IsNullOrEmpty(request.Body) ? null : request.Body) { Headers = headers }, reply =>
        {
            // Before the callback: whatever happens in there, the next one must go out.
            _sending = false;
            (reply.IsSuccess ? request.EventSuccess : request.EventFail)?.Invoke(reply.Text);
        });
    }
}
