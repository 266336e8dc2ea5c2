using static AshBastion.Contract.TaskConditionType;

namespace AshBastion.Game;

/// <summary>A row with a task that can be claimed.</summary>
public abstract class BaseMissionItem : ListCell
{
    public Button claimBtn = null!;
    public SceneObject tickIcon = null!;

    TaskStatus _taskStatus;

    public TaskData TaskData { get; private set; } = null!;

    protected EventRequestData RequestData { get; private set; } = null!;

    public TaskStatus TaskStatus
    {
        get => _taskStatus;
        protected set
        {
            _taskStatus = value;
            claimBtn.Object.SetActive(value == TaskStatus.Completed);
            tickIcon.SetActive(value == TaskStatus.Claimed);
            ShowStatus(value);
        }
    }

    public override void OnStarted() => claimBtn.AddListener(OnClaim);

    public virtual void SetData(TaskData task, EventRequestData request) => (TaskData, RequestData) = (task, request);

    protected abstract void ShowStatus(TaskStatus status);

    public virtual void OnClaim() => Goals.Claim(claimBtn, RequestData, "Mission");

    /// <summary>Opens the place where the task is done. What is done in battle, or comes with time, leaves the player before the start button, and so do all later kinds.</summary>
    public virtual void OnGoNow()
    {
        switch (TaskData.conditions is [var first, ..] ? first.conditionType : TASK_CONDITION_0_NONE)
        {
            case < TASK_CONDITION_5_PLAY_DAILY_STAGE_X_TIMES or > TASK_CONDITION_43_WEAR_FULL_EXCELLENT:
                GoToComponent.Open(ScreenType.MainScreen);
                break;
            case TASK_CONDITION_10_QUICK_PATROL_X_TIMES:
                GoToComponent.Open(ScreenType.MainScreen, PatrolPanel.HasQuick);
                break;
            case TASK_CONDITION_13_MERGE_EQUIPMENT_X_TIMES:
                GoToComponent.Open(ScreenType.Merge);
                break;
            case var type:
                GoToComponent.GoTo(type);
                break;
        }
    }
}
