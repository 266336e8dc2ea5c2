using AshBastion.Game.Toolkit;
using Xunit;

namespace AshBastion.Game.Tests;

public sealed class DownloadTests : WorldTest
{
    [Theory]
    [InlineData("/good", "", DownloadState.Complete, "", 1)]
    [InlineData("/missing", "", DownloadState.Failed, "404", 1)]
    [InlineData("/weak", "", DownloadState.Complete, "", 2)]
    [InlineData("/good", "00ff", DownloadState.Failed, "The file arrived damaged", 4)]
    [InlineData("/huge", "", DownloadState.Failed, "The file is too large", 1)]
    [InlineData("file:///etc/hostname", "", DownloadState.Failed, "Not a web address", 0)]
    public void A_file_arrives_whole_or_not_at_all(string url, string md5, DownloadState end, string error, int requests)
    {
        int asked = 0;
        using var server = new SmallServer(path =>
        {
            int number = Interlocked.Increment(ref asked);
            return path switch
            {
                "/good" => (200, [1, 2, 3]),
                "/huge" => (200, new byte[9 << 20]),
                "/weak" => number == 1 ? (503, []) : (200, [1, 2, 3]),
                _ => (404, []),
            };
        });
        string file = DataFolder.File("arrived");
        File.Delete(file);
        var request = new DownloadRequest(url[0] == '/' ? server.Address + url : url, file, md5);
        new SceneObject("Host").Add<GameChecker>().DownloadSingleFile(request);
        Await(() => request.State is DownloadState.Complete or DownloadState.Failed);
        Assert.Equal((end, error, requests), (request.State, request.ErrorCode, asked));
        Assert.Equal(end == DownloadState.Complete, File.Exists(file));
        Assert.Empty(Directory.GetFiles(DataFolder.File("_Downloads")));
    }

    /// <summary>Each began anew after the server's bad moment and cut the other off, without an end.</summary>
    [Fact]
    public void Two_who_wait_for_one_file_share_its_download()
    {
        int asked = 0;
        using var server = new SmallServer(_ => Interlocked.Increment(ref asked) == 1 ? (503, []) : (200, [1, 2, 3]));
        var manager = new DownloadManager();
        var host = new SceneObject("Host").Add<GameChecker>();
        DownloadRequest[] both = [.. Enumerable.Range(0, 2).Select(_ => manager.BuildRequest(server.Address + "/file", DataFolder.File("shared")))];
        Array.ForEach(both, request => host.StartRoutine(request.VerifyOrDownloadFile()));
        Await(() => both.All(request => request.State == DownloadState.Complete));
        Assert.Equal(2, asked);
    }

    [Fact]
    public void A_picture_is_fetched_once_and_rubbish_is_no_picture()
    {
        byte[] picture = Resources.Load<Sprite>("Currency/0")!.ToPng();
        int asked = 0;
        using var server = new SmallServer(path =>
        {
            Interlocked.Increment(ref asked);
            return (200, path == "/picture" ? picture : [1, 2, 3]);
        });
        var manager = new SceneObject("Manager").Add<GameResourceManager>();
        var shown = new List<Sprite>();
        manager.GetImagebyPath(server.Address + "/picture", shown.Add);
        manager.GetImagebyPath(server.Address + "/picture", shown.Add);
        Await(() => shown.Count == 2);
        manager.ReleaseAllResource();
        manager.GetImagebyPath(server.Address + "/picture", shown.Add);
        Assert.Equal((3, 1), (shown.Count, asked));

        bool failed = false;
        manager.GetCompetitorIcons(server.Address + "/rubbish", [], () => { }, () => failed = true);
        Await(() => failed);
    }

    static void Await(Func<bool> condition)
    {
        for (int i = 0; i < 3000 && !condition(); i++)
        {
            World.Frame(1 / 60f);
            Thread.Sleep(2);
        }
        Assert.True(condition());
    }
}
