/*
 * Reads, links, withdraws and logs out a player's account at the publisher, and handles its
 * one-time codes. TesselAuthentication forwards to AuthenticationBehaviour, whose request methods,
 * WithdrawRevoke excepted, pass Guard and then send through Ask or Do. A token is renewed from two
 * sides, by Guard before a request and by TokenScheduler's loop, and both ask ShouldRefreshToken.
 * Initialize loads the renewal margin into the shared settings and starts the loop.
 */
using System.Collections;

namespace AshBastion.Game;

public sealed class AuthInfo
{
    public string? id, state, restriction, registeredDate;
    public AuthenticationInfo? currentAuthentication;
}

public sealed class AuthenticationInfo
{
    public string? id, appId, state, idType, deviceId, deviceType, identifier, restriction, registeredDate;
}

public sealed record WithdrawLockDTO(string deviceId, string? email);
public sealed record WithdrawRevokeDTO(string deviceType, string deviceId, string idType, string? identifier);
public sealed record OTPInfoDTO(string? type, string deviceId, string? email, string? otp);

public sealed class AuthSettings
{
    public const int DefaultRefreshIntervalTime = 600;

    public int _production, _alpha;

    /// <summary>Seconds before its end at which a token is renewed.</summary>
    public int RefreshIntervalTime = DefaultRefreshIntervalTime;

    public void Initialize()
    {
        Log.Trace($"[[Authentication Settings init {Tessel.CurrentEnv}]]");
        // Zero stands for "not set", both for a field left alone and for an environment not named
        // here. With _production at 0, Production gets the default of 600 seconds.
        int authored = Tessel.CurrentEnv switch
        {
            TesselEnv.Production => _production,
            TesselEnv.Alpha => _alpha,
            _ => 0,
        };
        RefreshIntervalTime = authored != 0 ? authored : DefaultRefreshIntervalTime;
    }
}

/// <summary>What a player with an account could do at the publisher: the game signs in as a guest only.</summary>
public static class AccountAuthentication
{
    /// <summary>
    /// Null until LoadSettings has run; ShouldRefreshToken uses the default margin until then. It
    /// is static, so one margin holds for the whole program.
    /// </summary>
    static AuthSettings? settings;

    extension(TesselAuthentication)
    {
        public static void Initialize()
        {
            // The settings come first, so the scheduler's checks find the loaded margin. A second
            // call loads them anew but keeps the running schedule.
            AuthenticationBehaviour.Instance?.LoadSettings();
            TokenScheduler.Instance?.Initialize();
            Log.Trace(TesselLog.TesselAnnotatedMessage("Authentication initialized"));
        }

        // Here and in the forwards below, a missing AuthenticationBehaviour drops the call, and
        // the callback is not called either.
        public static void GetAuthInfo(TesselCallback<AuthInfo>? callback) => AuthenticationBehaviour.Instance?.CheckOauthToken(callback);
        public static void Logout(TesselCallback<bool>? callback) => AuthenticationBehaviour.Instance?.Logout(callback);
        public static void RequestWithdraw(string email, TesselCallback<bool>? callback) => AuthenticationBehaviour.Instance?.Withdraw(email, callback);
        public static void RevokeWithdrawal(IdType idType, string? identifier, TesselCallback<bool>? callback) => AuthenticationBehaviour.Instance?.WithdrawRevoke(idType, identifier, callback);
        public static void ConnectAuthentication(IdType idType, string? identifier, string? email, TesselCallback<bool>? callback) => AuthenticationBehaviour.Instance?.ConnectAuthentication(idType, identifier, email, callback);
        public static void DisconnectAuthentication(IdType idType, string? identifier, string? email, TesselCallback<bool>? callback) => AuthenticationBehaviour.Instance?.DisconnectAuthentication(idType, identifier, email, callback);
        public static void RequestOTP(string email, TesselCallback<bool>? callback) => AuthenticationBehaviour.Instance?.SendOTP(email, callback);
        public static void VerifyOTP(string otpCode, string email, TesselCallback<bool>? callback) => AuthenticationBehaviour.Instance?.VerificationOTP(otpCode, email, callback);
    }

    extension(AuthenticationBehaviour service)
    {
        public void Initialize() => service.LoadSettings();

        public void LoadSettings()
        {
            settings = new AuthSettings();
            settings.Initialize();
        }

        public void CheckOauthToken(TesselCallback<AuthInfo>? callback)
        {
            // Guard may throw AccessTokenExpiredException straight to the caller. That case does
            // not reach the callback, so whoever calls a guarded method has to catch it.
            service.Guard();
            service.Ask(TesselWebRequest.Method.Get, AuthenticationBehaviour.TokenPath, true, null, callback);
        }

        public void Withdraw(string email, TesselCallback<bool>? callback)
        {
            service.Guard();
            service.Do(TesselWebRequest.Method.Post, "/user/withdraw", new WithdrawLockDTO(AuthenticationBehaviour.DeviceId, email), callback);
        }

        // Goes without Guard, so it neither starts a renewal nor throws for an old token. The
        // account is named by idType and identifier, where Withdraw names it by email.
        public void WithdrawRevoke(IdType idType, string? identifier, TesselCallback<bool>? callback) =>
            service.Do(TesselWebRequest.Method.Post, "/user/withdraw/revoke", new WithdrawRevokeDTO(Tessel.DeviceType.ToString(), AuthenticationBehaviour.DeviceId, idType.ToString(), identifier), callback);

        public void ConnectAuthentication(IdType idType, string? identifier, string? email, TesselCallback<bool>? callback)
        {
            service.Guard();
            service.Do(TesselWebRequest.Method.Post, "/user/authentication", Identity(idType, identifier, email), callback);
        }

        public void DisconnectAuthentication(IdType idType, string? identifier, string? email, TesselCallback<bool>? callback)
        {
            service.Guard();
            // Path and body are the same as for connecting; only the verb makes it a removal.
            service.Do(TesselWebRequest.Method.Delete, "/user/authentication", Identity(idType, identifier, email), callback);
        }

        public void Logout(TesselCallback<bool>? callback)
        {
            service.Guard();
            // SetLogout is passed as the done step, so the stored state changes only after the
            // request has succeeded. A failed logout leaves the session as it was.
            service.Do(TesselWebRequest.Method.Post, "/user/logout", null, callback, TesselDataStorage.SetLogout);
        }

        public void SendOTP(string email, TesselCallback<bool>? callback)
        {
            service.Guard();
            // The code is null here because it is only being asked for; VerificationOTP sends the
            // same record with the code filled in.
            service.Do(TesselWebRequest.Method.Post, "/email/otp/send", new OTPInfoDTO(null, AuthenticationBehaviour.DeviceId, email, null), callback);
        }

        public void VerificationOTP(string otpCode, string email, TesselCallback<bool>? callback)
        {
            service.Guard();
            service.Do(TesselWebRequest.Method.Post, "/email/otp/verification", new OTPInfoDTO(null, AuthenticationBehaviour.DeviceId, email, otpCode), callback);
        }

        // ---- renewal ----

        public bool ShouldRefreshToken() =>
            TesselDataStorage.AuthInfo is { } info
            && TesselUtility.GetCurrentTimeStampSeconds() >= info.expiresAtSec - (settings?.RefreshIntervalTime ?? AuthSettings.DefaultRefreshIntervalTime);

        // Tells whether the token was due, not whether the renewal worked, since RefreshToken gets
        // no callback here. Due means that now has reached the end minus the margin: with an end
        // at 10000 and a margin of 600, second 9399 gives false and 9400 gives true. Without
        // stored AuthInfo nothing is due.
        public bool RefreshTokenOnExpiration()
        {
            bool due = service.ShouldRefreshToken();
            if (due)
            {
                service.RefreshToken(null);
            }
            return due;
        }

        // TokenScheduler calls this in each round. It does not throw as Guard does: a failed
        // renewal is only logged, and the next round tries again if the token is still due.
        public void OnTimerElapsed()
        {
            if (service.ShouldRefreshToken())
            {
                service.RefreshToken(result => TesselLog.Log(result.IsSuccess ? "The token was refreshed." : $" Error: {result.Error?.statusCode}"));
            }
        }

        /// <summary>An old token is renewed first. The caller tries again then.</summary>
        void Guard()
        {
            // The throw keeps the request from going out with the old token. It comes within the
            // margin too, for example 300 seconds before the end with a margin of 600, when the
            // token has not yet run out.
            if (service.RefreshTokenOnExpiration())
            {
                throw new AccessTokenExpiredException("Token already expired... ");
            }
        }

        // Reduces a request to a yes or an error. On success the reply's content is ignored, and
        // done runs before the callback, so the callback already sees the changed state. On
        // failure done is skipped and the error text is read as a TesselError for the callback.
        void Do(TesselWebRequest.Method method, string path, object? body, TesselCallback<bool>? callback, Action? done = null) =>
            service.AuthRequest(method, path, AuthenticationBehaviour.Body(body), AuthenticationBehaviour.Headers(bearer: true), _ =>
            {
                done?.Invoke();
                callback?.Invoke(TesselResult<bool>.NewSuccess(true));
            }, text => callback?.Invoke(TesselResult<bool>.NewError(Json.TryRead<TesselError>(text))));
    }

    /// <summary>
    /// Connecting and disconnecting must describe the account alike, so both take their body from
    /// here.
    /// </summary>
    static AuthenticationDTO Identity(IdType idType, string? identifier, string? email) => new(null, idType.ToString(), Tessel.DeviceType.ToString(), AuthenticationBehaviour.DeviceId, identifier, email);
}

/// <summary>Looks once a minute whether the token has to be renewed.</summary>
public sealed class TokenScheduler : SdkSingleton<TokenScheduler>
{
    /// <summary>
    /// Set while the loop runs, which keeps a repeated Initialize from starting a second one.
    /// </summary>
    Routine? schedule;

    public void Initialize() => schedule ??= StartRoutine(Schedule());

    static IEnumerator Schedule()
    {
        while (!App.IsQuitting)
        {
            // The wait comes first, so the first check is a minute after the start. The service is
            // looked up again in each round, and a round without one does nothing.
            yield return Wait.RealSeconds(60);
            AuthenticationBehaviour.Instance?.OnTimerElapsed();
        }
    }

    public override void OnDeactivated()
    {
        schedule?.Stop();
        // A stopped routine left in the field would keep Initialize from ever starting a new one,
        // because of its ??=.
        schedule = null;
    }
}
