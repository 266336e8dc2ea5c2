namespace AshBastion.Game;

/// <summary>Shows frames one after the other, each until its animation tells that it is over.</summary>
public sealed class CutSceneControl : Component
{
    const string Canvas = "CutScene/CutSceneCanvas";

    static CutSceneControl? instance;

    public List<FigureRenderer> animators = [];
    public Button? skipBtn;

    int currentAnimatorIndex = -1;

    /// <summary>Made when somebody first asks for it; none where there is no template.</summary>
    public static CutSceneControl? Instance
    {
        get
        {
            if (!instance.Alive())
            {
                if (Templates.Make(Canvas) is not { } made)
                {
                    Log.Error($"There is no template \"{Canvas}\"");
                    return null;
                }
                instance = made.Get<CutSceneControl>();
                made.SetActive(true);
            }
            return instance;
        }
    }

    public override void OnStarted() => skipBtn.OrNone()?.AddListener(EndCutScene);

    public void NextAnimation()
    {
        if (++currentAnimatorIndex >= animators.Count)
        {
            EndCutScene();
            return;
        }
        var next = animators[currentAnimatorIndex];
        next.Object.SetActive(true);
        next.Play(next.Object.Name);
    }

    public void EndCutScene()
    {
        Object.SetActive(false);
        var sound = AudioManager.Instance;
        sound.SetLowPassFilter(true);
        sound.PlayMusic(SoundName.Stage_1_BGM);
        sound.FadeInMusic(0.5f);
    }
}

/// <summary>Called by the animation of its frame.</summary>
public sealed class FrameCutScene : Component
{
    public void EndFrame() => CutSceneControl.Instance?.NextAnimation();

    public void ActiveFrame() => Object.SetActive(false);
}
