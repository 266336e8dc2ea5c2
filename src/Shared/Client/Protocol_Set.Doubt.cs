using System.Collections;

namespace AshBastion.Game;

// After a failure. What the game shows then may be neither what was asked for nor what there was before: the server may
// have refused a change that the screen has drawn already, or done one whose answer got lost.
public sealed partial class Protocol_Set
{
    const float FirstLook = 0.3f;       // seconds; what fails together is looked at together

    /// <summary>The last request that was to change something.</summary>
    GameRequest? lastChange;

    /// <summary>Something has failed since the player's state was asked for.</summary>
    bool isInDoubt;
    Routine? look;

    /// <summary>Asks for the player's state until it has come, and shows it.</summary>
    void LookAgain()
    {
        isInDoubt = true;
        if (look is not { IsRunning: true })
        {
            look = StartRoutine(Look());
        }
    }

    IEnumerator Look()
    {
        for (float pause = FirstLook; isInDoubt; pause = Math.Min(pause * 2, LongestPause))
        {
            yield return Wait.RealSeconds(pause);
            // The state before a change that is still under way would take it back on the screen.
            while (!CallForCheckGameplayNetwork() || lastChange is { State: RequestState.Waiting or RequestState.Sent })
            {
                yield return null;
            }
            var before = lastChange;
            bool isAsking = true;
            isInDoubt = false;
            CallGetByHTTP(GameDataManager.TestURL + Api.Profile, Fields(Token), null, (request, response) => Protocol_Data_Response<LoginDataResponse>(request, response, reply =>
            {
                isAsking = false;
                isInDoubt |= lastChange != before;
                if (!isInDoubt)
                {
                    GameDataManager.Instance!.Correct(reply);
                }
            }, () =>
            {
                isAsking = false;
                isInDoubt |= !IsDecided(response);
            }));
            while (isAsking)
            {
                yield return null;
            }
        }
    }
}
