namespace AshBastion.Game;

/// <summary>Plays the main stage once more.</summary>
public sealed class TransitionToRetryState : TransitionState
{
    protected override string Target => SceneNames.Floors;
    protected override int BuildIndex => 2;

    public override void Enter()
    {
        GameDataManager.Instance!.playMode = PlayMode.Normal;
        base.Enter();
    }
}

public static class Difficulties
{
    const int Hardest = 15;

    extension(PlayerSurvivedState)
    {
        /// <summary>Winning on the hardest open difficulty opens the next one. Remembers the best of this character and this gun.</summary>
        public static void CheckDifficultyUnlock()
        {
            var save = SaveSystem.data;
            int won = Loadout.difficultyLevel;
            if (save.difficultyUnlocked == won && won < Hardest)
            {
                save.difficultyUnlocked++;
            }
            Keep(ref save.characterHighestClear, Loadout.CharacterIndex);
            Keep(ref save.gunHighestClear, Loadout.GunIndex);

            void Keep(ref int[] best, int index)
            {
                Array.Resize(ref best, Math.Max(best.Length, index + 1));
                best[index] = Math.Max(best[index], won);
            }
        }
    }
}
