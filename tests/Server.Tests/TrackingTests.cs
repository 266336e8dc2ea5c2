using System.Net;
using AshBastion.Contract;
using Microsoft.Data.Sqlite;

namespace AshBastion.Server.Tests;

public sealed class TrackingTests
{
    [Fact]
    public void A_signature_is_what_every_other_reader_of_the_rules_gets()
    {
        Assert.Equal(
            "f70efb819884e39611889d37ec13ec37f1ca3de37f4254ce496dc8600e11220e",
            Tracking.Sign("abcdefghijklmnopqrstuvwxyzABCDEFGHIJ0123456", "tracking.example.com", "/v1/events", "drx1", "dev", "20240105T093007Z", "[]"u8));
    }

    [Fact]
    public async Task Only_signed_batches_are_kept_and_each_record_once()
    {
        await using var test = await TestServer.StartAsync();
        var client = new TestClient(test.Server.Address, test.Server.Keys);
        const string body = """[{"event_id":"a","id":"1"},{"event_id":"b","id":"2"},{"event_id":"client_click_notification"}]""";
        async Task<HttpStatusCode> Send(string secret, string text, string date = "20260302T080000Z")
        {
            var keys = test.Server.Keys;
            var signature = Tracking.Sign(secret, "", "", Tracking.Region, Tracking.Environment, date, System.Text.Encoding.UTF8.GetBytes(text));
            var authorization = $"PELLOW1-HMAC-SHA256 Credential={keys.TrackingAccessKey}/{date[..8]}/{Tracking.Region}/{Tracking.Environment}/pellow1_request, SignedHeaders=content-type;host;x-pellow-date, Signature={signature}";
            return (await client.Send(HttpMethod.Post, ServiceApi.Tracking, body, ("X-Pellow-Date", date), ("Authorization", authorization))).Status;
        }
        Assert.Equal(HttpStatusCode.Forbidden, await Send("wrong", body));
        Assert.Equal(HttpStatusCode.Forbidden, await Send(test.Server.Keys.TrackingSecretKey, "[]"));
        Assert.Equal(HttpStatusCode.Forbidden, await Send(test.Server.Keys.TrackingSecretKey, body, "20260302T070000Z"));
        Assert.Equal(HttpStatusCode.OK, await Send(test.Server.Keys.TrackingSecretKey, body));
        Assert.Equal(HttpStatusCode.OK, await Send(test.Server.Keys.TrackingSecretKey, body));

        using var database = new SqliteConnection($"Data Source={test.Folder}/server.db;Pooling=False");
        database.Open();
        using var count = database.CreateCommand();
        count.CommandText = "SELECT count(*) FROM tracking";
        Assert.Equal(3L, count.ExecuteScalar());
    }
}
