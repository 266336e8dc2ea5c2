namespace AshBastion.Game;

/// <summary>Lets an introduction take every click and key without reading on.</summary>
public static class BlockScreen
{
    const string Name = "BlockScreen";

    extension(DailyTutorial lesson)
    {
        /// <summary>Made when it is first needed.</summary>
        public SceneObject blockScreen => lesson.Object.Child(Name) ?? Make(lesson);

        public void ShowBlockScreen()
        {
            if (!lesson.Object.ActiveSelf)
            {
                // Nothing is being introduced: empty cards, or those of the last time, would show.
                lesson.newSkills.SetActive(false);
                lesson.tapToCloseTxt.SetActive(false);
                foreach (var card in lesson._challengeTutorial.Concat(lesson.debuffTrials))
                {
                    card.Object.LocalScale = Vector3.Zero;
                }
            }
            lesson.Show();
            Block(lesson, true);
        }

        public void HideBlockScreen()
        {
            lesson.Hide();
            Block(lesson, false);
        }

        /// <summary>The second card goes back to where it comes from.</summary>
        public void SetDefault() => lesson._challengeTutorial[1].Object.LocalScale = Vector3.Zero;
    }

    static void Block(DailyTutorial lesson, bool isBlocked)
    {
        lesson.blockScreen.SetActive(isBlocked);
        lesson.tapToCloseBtn.Interactable = !isBlocked;     // keys go past a cover
    }

    static SceneObject Make(DailyTutorial lesson)
    {
        var cover = lesson.Cover(alpha: 0).Object;
        cover.Name = Name;
        cover.SetActive(false);
        return cover;
    }
}
