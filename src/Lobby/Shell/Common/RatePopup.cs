namespace AshBastion.Game;

/// <summary>Asks how the player likes the game.</summary>
public sealed partial class RatePopup : Panel
{
    /// <summary>Who gives more hearts than this is asked to tell others.</summary>
    const int Content = 3;

    public List<Button> hearts = [];
    public Button submitBtn = null!;

    /// <summary>0 = nothing chosen.</summary>
    public int rateScore;

    public override void OnStarted()
    {
        base.OnStarted();
        for (int i = 0; i < hearts.Count; i++)
        {
            int score = i + 1;
            hearts[i].AddListener(() =>
            {
                rateScore = score;
                Fill(score);
                submitBtn.Interactable = true;
            });
        }
        submitBtn.AddListener(OnSubmit);
    }

    public override void Show()
    {
        base.Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        rateScore = 0;
        submitBtn.Interactable = false;
        Fill(0);
    }

    void Fill(int score)
    {
        for (int i = 0; i < hearts.Count; i++)
        {
            hearts[i].Object.Children[0].SetActive(i < score);
        }
    }

    public override void Hide()
    {
        if (!Object.ActiveInHierarchy)
        {
            return;
        }
        base.Hide();
        News.Step = TutorialStep.None;
        TitleScreenController.instance!.CheckTutorialSoon();
    }

    public void OnSubmit()
    {
        Hide();
        if (rateScore > Content && GameSettings.Current.StoreURL.Length > 0)
        {
            OpenURL.Open(GameSettings.Current.StoreURL);
        }
    }
}
