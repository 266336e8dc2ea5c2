/*
 * Runs downloads in the background, each into a temporary file, and lets callers ask after them by
 * id. StartDownload enters a Transfer and starts its Run, which leaves status, length, byte count
 * and error where CheckDownload and GetError read them from another thread. MoveFile brings the
 * finished file to its place, RemoveDownload gives it up, and both end the entry. The dictionaries
 * have no lock, so calls to the manager belong on one thread.
 */
using System.Globalization;

namespace AshBastion.Game.Toolkit;

/// <summary>Writes what arrives into a file that nobody else sees until it is whole.</summary>
public sealed class DownloadHandlerFileWriter : IDisposable
{
    readonly Lock access = new(); // data arrives on other threads
    readonly string _cachePath;
    readonly FileStream _outStream;
    long _contentLength = -1, _bytesRead;

    public DownloadHandlerFileWriter(string filename)
    {
        // A folder in the name is cut off, so the file lies directly in _Downloads. Two downloads
        // must not share a name; DownloadRequest passes a new GUID for that reason.
        _cachePath = Path.Combine(DataFolder.File("_Downloads"), Path.GetFileName(filename));
        _outStream = GameUtilities.CreateFile(_cachePath);
    }

    public void ReceiveContentLength(long length) => Interlocked.Exchange(ref _contentLength, length);

    public void ReceiveData(byte[] data, int length)
    {
        lock (access)
        {
            // Only the first length bytes of the buffer count. The lock keeps Dispose from closing
            // the stream in the middle of a write; a write after it throws.
            _outStream.Write(data, 0, length);
            _bytesRead += length;
        }
    }

    /// <summary>0 to 1, and 0 as long as nobody said how much there is.</summary>
    public float GetProgress()
    {
        // Read once, so that the test and the division use the same length even if it is set in
        // between.
        long length = Interlocked.Read(ref _contentLength);
        return length > 0 ? Interlocked.Read(ref _bytesRead) / (float)length : 0;
    }

    public void Dispose()
    {
        lock (access)
        {
            _outStream.Dispose();
        }
    }

    public void DeleteFile()
    {
        // The stream is closed first, as an open file may refuse to be deleted. Both calls can be
        // repeated: a second Dispose does nothing, nor does File.Delete on a file that MoveFile
        // has already taken away.
        Dispose();
        File.Delete(_cachePath);
    }

    public bool MoveFile(string dest)
    {
        try
        {
            // Closing writes out what is still buffered and frees the file for the move.
            Dispose();
            GameUtilities.CreateDir(Path.GetDirectoryName(Path.GetFullPath(dest))!);
            File.Move(_cachePath, dest, overwrite: true);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            LogUtils.LogError("MoveFile", e.Message);
            return false;
        }
    }
}

/// <summary>The downloads on their way. Who asks for the same file for the same place joins the one that runs.</summary>
public sealed class DownloadManager
{
    public const string ERROR_UNKNOWN_ID = "???";

    static DownloadManager? instance;

    static DownloadManager() => World.WasReset += () => instance = null;

    readonly Dictionary<string, Transfer> downloadDict = [];
    /// <summary>
    /// From address and destination to the id in downloadDict, so that a second asker finds the
    /// running transfer.
    /// </summary>
    readonly Dictionary<string, string> downloadID = [];

    /// <summary>Downloads whose file lies whole in its place. Whoever only followed one has his file, too.</summary>
    public HashSet<string> Arrived { get; } = [];

    sealed class Transfer(DownloadHandlerFileWriter writer)
    {
        public readonly DownloadHandlerFileWriter Writer = writer;
        public readonly CancellationTokenSource Cancel = new();
        /// <summary>
        /// -1 until the server has answered, which ResponseCodeIsError does not count as an error.
        /// </summary>
        public volatile int Status = -1;
        public volatile string Error = "";
        public volatile bool IsDone;

        public async Task Run(string url)
        {
            try
            {
                await WebFile.Fetch(url, (status, length) =>
                {
                    Status = status;
                    Writer.ReceiveContentLength(length);
                }, Writer.ReceiveData, Cancel.Token).ConfigureAwait(false);
            }
            catch (Exception e)
            {
                Error = e.Message;
            }
            // Set last, so whoever sees it true also sees the final Error.
            IsDone = true;
        }
    }

    public static DownloadManager GetInstance() => instance ??= new DownloadManager();

    public string StartDownload(string url, string filename)
    {
        string id = Guid.NewGuid().ToString();
        var transfer = downloadDict[id] = new Transfer(new DownloadHandlerFileWriter(filename));
        LogUtils.Log("DownloadManager", $"[DownloadManager:StartDownload] UUID: {id} url {url} filename: {filename}");
        Task.Run(() => transfer.Run(url));
        return id;
    }

    /// <summary>Per cent; 100 = all is there, -1 = it failed or nobody knows it.</summary>
    public int CheckDownload(string id)
    {
        if (!downloadDict.TryGetValue(id, out var transfer))
        {
            return -1;
        }
        // Read before Error on purpose. The other way round, a transfer that fails between the two
        // reads would show no error and yet be done, and count as 100.
        bool isDone = transfer.IsDone;
        return transfer.Error != "" || ResponseCodeIsError(transfer.Status) ? -1
            : isDone ? 100
            : Math.Min((int)(transfer.Writer.GetProgress() * 100), 99);
    }

    /// <summary>
    /// 200 to 299 and the -1 of an unanswered request pass; 0, 304 and 404 are errors.
    /// </summary>
    public static bool ResponseCodeIsError(int code) => code is not -1 and not (>= 200 and <= 299);

    /// <summary>
    /// Gives the placeholder for an unknown id, else the exception's message, else the status as
    /// digits, the form in which ErrorIsRecoverableWithRetry recognises 500 to 599.
    /// </summary>
    public string GetError(string id) =>
        !downloadDict.TryGetValue(id, out var transfer) ? ERROR_UNKNOWN_ID
        : transfer.Error != "" ? transfer.Error
        : transfer.Status.ToString(CultureInfo.InvariantCulture);

    /// <summary>The server had a bad moment, or nobody has asked it yet.</summary>
    public static bool ErrorIsRecoverableWithRetry(string errorCode) =>
        errorCode == ERROR_UNKNOWN_ID || int.TryParse(errorCode, NumberStyles.None, CultureInfo.InvariantCulture, out int code) && code is >= 500 and <= 599;

    public bool MoveFile(string id, string dest)
    {
        bool moved = downloadDict.TryGetValue(id, out var transfer) && transfer.Writer.MoveFile(dest);
        // The entry goes whether or not the move worked, so the id is unknown afterwards and
        // CheckDownload answers -1 for it.
        RemoveDownload(id);
        return moved;
    }

    public void RemoveDownload(string id)
    {
        if (downloadDict.Remove(id, out var transfer))
        {
            // Stops the transfer before its file is closed and deleted.
            transfer.Cancel.Cancel();
            try
            {
                transfer.Writer.DeleteFile();
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                LogUtils.LogError("CheckDownload", e.Message);
            }
        }
        // Searched by id, so a newer download stored under the same key stays. Without a match the
        // default entry has a null Key and the pattern fails.
        if (downloadID.FirstOrDefault(entry => entry.Value == id).Key is { } key)
        {
            downloadID.Remove(key);
        }
    }

    /// <param name="md5Hash">Pairs of hexadecimal digits. None fits every file.</param>
    public static bool VerifyFile(string dest, string md5Hash) =>
        GameUtilities.CalculateMD5(dest).StartsWith(md5Hash[..(md5Hash.Length & ~1)], StringComparison.OrdinalIgnoreCase);

    public DownloadRequest BuildRequest(string url, string destPath, string md5Hash = "") => new(url, destPath, md5Hash, this);

    public string? GetDownloadID(string url, string dest) => downloadID.GetValueOrDefault(GetUrlKey(url, dest));

    /// <param name="id">Empty = the running one is given up.</param>
    public void StoreDownloadId(string url, string dest, string id)
    {
        if (id != "")
        {
            // Replaces a former id without stopping its transfer; pass "" first to end that one.
            downloadID[GetUrlKey(url, dest)] = id;
        }
        else if (GetDownloadID(url, dest) is { } old)
        {
            RemoveDownload(old);
        }
    }

    static string GetUrlKey(string url, string dest) => $"downloadID{url}{dest}";
}
