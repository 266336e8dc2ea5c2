/*
 * Holds the device's player record and saves it when the app is paused or quits. LoadPlayerCreated
 * has to run first, since saving and stage progress do nothing while the record is null. LoadScene
 * starts the Load routine, which holds back the switch of scenes. AddFakeCompleteStage changes the
 * record in memory only, so its progress lasts once the next save has run.
 */
using System.Collections;

namespace AshBastion.Game;

/// <summary>Keeps the player who was made on this device. Nothing starts it; screens may use it.</summary>
public sealed class GameManager : PersistentSingleton<GameManager>
{
    const int StagesOfWorld = 10;
    const float LoadStep = 0.25f;       // seconds

    public DataCreatePlayer? dataCreatePlayer;
    public bool isTest, isCheatTime, isUpgrade;
    public SceneObject? logConsole;
    public List<Language> systemLanguages = [];

    /// <summary>Seconds that a scene's picture stands at least.</summary>
    public float minTimeLoad = 3;

    public bool IsEditor => false;

    /// <summary>What was never loaded must not wipe what is stored.</summary>
    public void SaveDataCreatePlayer()
    {
        if (dataCreatePlayer is not null)
        {
            // SaveUserData only sets the text, so Preferences.Save has to follow it.
            UtilityGame.SaveUserData(dataCreatePlayer);
            Preferences.Save();
        }
    }

    public override void OnAppPause(bool paused)
    {
        // A paused mobile app can be ended without a quit call, so the record is saved on the way
        // into the pause; the return passes false and saves nothing.
        if (paused)
        {
            SaveDataCreatePlayer();
        }
    }

    public override void OnAppQuit() => SaveDataCreatePlayer();

    public void LoadPlayerCreated()
    {
        dataCreatePlayer = UtilityGame.LoadDataCreatePlayer();
        ResourcesUtil.Instance.OrNone()?.InitResources();
    }

    public void Init()
    {
        isUpgrade = true;
        systemLanguages = [.. LocalizationSystem.SystemLanguages];
    }

    /// <param name="typeScene">0 "Home", 1 "ModePlay".</param>
    public void LoadScene(int typeScene)
    {
        string? scene = typeScene switch
        {
            0 => "Home",
            1 => "ModePlay",
            _ => null,
        };
        // An unknown number, or a scene that Scenes does not have, is ignored without telling the
        // caller.
        if (scene is not null && Scenes.Has(scene))
        {
            StartRoutine(Load(scene));
        }
    }

    IEnumerator Load(string scene)
    {
        var load = Scenes.LoadAsync(scene);
        // Activation is held back until the loop has run out, while the loading itself goes on.
        load.AllowActivation = false;
        for (float elapsed = LoadStep; elapsed < minTimeLoad; elapsed += LoadStep)
        {
            yield return Wait.Seconds(LoadStep);
        }
        load.AllowActivation = true;
    }

    public void AddFakeCompleteStage()
    {
        if (dataCreatePlayer is not { } player)
        {
            return;
        }
        // Stages run from 1 to 10: world 1 stage 9 is followed by stage 10, and that by world 2
        // stage 1.
        if (player.fakeStageComplete < StagesOfWorld)
        {
            player.fakeStageComplete++;
        }
        else
        {
            player.fakeStageComplete = 1;
            player.fakeWorldComplete++;
        }
    }

    public void SetCheat()
    {
        isTest = true;
        logConsole.OrNone()?.SetActive(true);
    }
}
