using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>Gifts, missions, achievements and the main quest. The server counts, the game only shows.</summary>
static class TaskEvents
{
    const int Calendar = 28;

    public static void Map(Routes routes)
    {
        routes.Get(Api.Events, call => Reply(call, []));
        routes.Post(Api.ClaimEventTask, ClaimTask);
        routes.Post(Api.ClaimEventMilestone, ClaimMilestone);
    }

    /// <summary>Begins new rounds of what starts again with this day, and delivers its messages.</summary>
    public static void BeginDay(PlayerRecord player, long day)
    {
        foreach (var row in ServerTables.Events)
        {
            var before = player.Events.GetValueOrDefault(row.eventId);
            if (before?.Round != Round(row, day, player.DayCount + 1))
            {
                var begun = player.Events[row.eventId] = Begin(player, row, day, player.DayCount + 1);
                if (row.eventType == EventType.DailyRewards && before != null)
                {
                    begun.Left = [.. Presents(row).Where(present => Task(before, present, Points(row, before, player)).status == TaskStatus.Completed).Select(present => present.dataId)];
                }
            }
        }
        Carnivals.BeginDay(player, day);
        Inboxes.Deliver(player, day);
    }

    /// <param name="dayCount">The player's own days: those on which he played.</param>
    static long Round(EventRow row, long day, int dayCount)
    {
        return row.restart switch
        {
            "day" => day,
            // Day 0 was a Thursday; weeks begin on Mondays.
            "week" => (day + 3) / 7,
            "28 days" => (dayCount - 1) / Calendar + 1,
            _ => 1,
        };
    }

    static EventRecord Begin(PlayerRecord player, EventRow row, long day, int dayCount)
    {
        var start = row.restart == "" ? [] : new Dictionary<TaskConditionType, long>(player.Counts);
        start[TaskConditionType.TASK_CONDITION_3_LOGIN_X_DAY] = row.restart == "" ? 0 : dayCount - 1;
        return new EventRecord { Round = Round(row, day, dayCount), Begun = dayCount, Start = start };
    }

    /// <summary>An event that came with an update begins in the middle of the player's day.</summary>
    static EventRecord Record(PlayerRecord player, EventRow row)
    {
        if (!player.Events.TryGetValue(row.eventId, out var record))
        {
            player.Events[row.eventId] = record = Begin(player, row, player.Day, player.DayCount);
        }
        return record;
    }

    public static EventsDataResponse Reply(PlayerCall call, List<BaseRewardData> rewards) => new()
    {
        data = new Data { datas = ServerTables.Events.ConvertAll(row => View(call, row)), userData = call.User(), claimRewards = rewards },
    };

    static EventData View(PlayerCall call, EventRow row)
    {
        var player = call.Player;
        var record = Record(player, row);
        var firstDay = player.Registered / PlayerRecord.SecondsOfDay;
        var tabs = row.tabs.Select((tab, number) => Tab(player, row, record, tab, number)).ToList();
        var points = Points(row, record, player);
        var next = row.restart switch
        {
            "day" => player.Day + 1,
            "week" => Round(row, player.Day, player.DayCount) * 7 + 4,
            "28 days" => player.Day + Calendar - (player.DayCount - 1) % Calendar,
            _ => 0,
        };
        return new EventData
        {
            eventId = (int)row.eventType,
            dataId = row.eventId,
            eventType = row.eventType,
            eventTitle = row.eventTitle,
            eventDescription = row.eventDescription,
            eventStartDate = player.Registered,
            eventEndDate = row.daysOpen > 0 ? (firstDay + row.daysOpen) * PlayerRecord.SecondsOfDay : int.MaxValue,
            eventNextRestart = next * PlayerRecord.SecondsOfDay,
            eventStatus = IsOver(row, player) ? EventStatus.Expired : EventStatus.Inprogress,
            newClaimAble = tabs.Exists(tab => tab.tasks.Exists(task => task.status == TaskStatus.Completed)),
            specialCondition = [],
            taskPoint = points,
            milestone = row.milestone.ConvertAll(task => Task(record, task, points)),
            tabs = tabs,
        };
    }

    static bool IsOver(EventRow row, PlayerRecord player) =>
        row.daysOpen > 0 && player.Day >= player.Registered / PlayerRecord.SecondsOfDay + row.daysOpen;

    static int Points(EventRow row, EventRecord record, PlayerRecord player) =>
        row.eventType == EventType.DailyRewards ? (int)Progress(player, row, record, TaskConditionType.TASK_CONDITION_3_LOGIN_X_DAY, 0) : record.Points;

    /// <summary>The calendar's days and chests. Both count the days on which the player came.</summary>
    static IEnumerable<TaskData> Presents(EventRow row) => row.tabs.SelectMany(tab => tab.tasks).Concat(row.milestone);

    static TabData Tab(PlayerRecord player, EventRow row, EventRecord record, TabData tab, int number)
    {
        // The gifts of a later day stay closed, whatever is done already.
        var closed = row.eventType is EventType.RookieLoginGifts or EventType.ServerLaunchChallenge && number >= player.DayCount;
        var tasks = tab.tasks.ConvertAll(task =>
        {
            var condition = task.conditions[0];
            var view = Task(record, task, Progress(player, row, record, condition.conditionType, condition.conditionValue));
            view.status = closed ? TaskStatus.None : view.status;
            return view;
        });
        return new TabData
        {
            dataId = tab.dataId,
            taskName = tab.taskName,
            conditions = [],
            tasks = tasks,
            status = closed ? TaskStatus.None
                : tasks.TrueForAll(task => task.status == TaskStatus.Claimed) ? TaskStatus.Claimed
                : tasks.Exists(task => task.status == TaskStatus.Completed) ? TaskStatus.Completed
                : TaskStatus.Inprogress,
        };
    }

    static TaskData Task(EventRecord record, TaskData task, long progress)
    {
        var condition = task.conditions[0];
        return new TaskData
        {
            dataId = task.dataId,
            taskName = task.taskName,
            isShowItemIcon = task.isShowItemIcon,
            rewards = task.rewards,
            conditions =
            [
                new ConditionData
                {
                    conditionType = condition.conditionType,
                    conditionValue = condition.conditionValue,
                    currentValue = (int)Math.Clamp(progress, 0, int.MaxValue),
                },
            ],
            status = record.Claimed.Contains(task.dataId) ? TaskStatus.Claimed : progress >= condition.conditionValue ? TaskStatus.Completed : TaskStatus.Inprogress,
        };
    }

    static long Progress(PlayerRecord player, EventRow row, EventRecord record, TaskConditionType type, int target)
    {
        int Worn(Rarity above) => player.Worn.Values.Count(id => player.Gear.Exists(item => item.Id == id && item.Rarity > above));
        IEnumerable<int> Levels() => Rewards.Slots.Select(slot => player.Gear.Find(item => item.Id == player.Worn.GetValueOrDefault(slot))?.Level ?? 0);
        return type switch
        {
            TaskConditionType.TASK_CONDITION_1_CLEAR_STAGE_X => Rewards.StageNumber(player) + (player.AllCleared ? 1 : 0),
            TaskConditionType.TASK_CONDITION_2_REACH_LEVEL_X => player.Level,
            TaskConditionType.TASK_CONDITION_3_LOGIN_X_DAY => player.DayCount - record.Start.GetValueOrDefault(type),
            // Each counts once, but for a week's mission: who has won them all can only win them again.
            TaskConditionType.TASK_CONDITION_17_CLEAR_CHALLENGE_STAGE_X_TIMES when row.restart == "" => player.Trials.Count,
            TaskConditionType.TASK_CONDITION_21_EQUIP_LVL_X_1_SLOT => Levels().Max(),
            TaskConditionType.TASK_CONDITION_24_EQUIP_LVL_X_ALL_SLOT => Levels().Min(),
            TaskConditionType.TASK_CONDITION_27_UNLOCK_X_TALENT => player.StatTalent,
            TaskConditionType.TASK_CONDITION_31_EQUIP_X_ABOVE_NORMAL_RARE => Worn(Rarity.Normal),
            TaskConditionType.TASK_CONDITION_32_EQUIP_X_ABOVE_GOOD_RARE => Worn(Rarity.Good),
            TaskConditionType.TASK_CONDITION_33_EQUIP_X_ABOVE_BETTER_RARE => Worn(Rarity.Better),
            TaskConditionType.TASK_CONDITION_34_EQUIP_X_ABOVE_EXCELLENT_RARE => Worn(Rarity.Excellent_2),
            TaskConditionType.TASK_CONDITION_35_EQUIP_X_ABOVE_EPIC_RARE => Worn(Rarity.Epic_3),
            TaskConditionType.TASK_CONDITION_39_COMPLETE_X_KEY_EVOLUTION => player.KeyTalent,
            TaskConditionType.TASK_CONDITION_48_CLEAR_TRIAL_X => player.Trials.ContainsKey(Trials.Key(GameTables.Stages[0].stageID + target - 1, 1)) ? target : 0,
            // These remember the best, not a sum.
            TaskConditionType.TASK_CONDITION_19_GET_A_TECH_PART_AT_RARE_X or TaskConditionType.TASK_CONDITION_28_GET_A_EQUIPMENT_AT_X_RARE => player.Counts.GetValueOrDefault(type),
            _ => player.Counts.GetValueOrDefault(type) - record.Start.GetValueOrDefault(type),
        };
    }

    static object ClaimTask(PlayerCall call)
    {
        var request = call.Read<EventRequestData>();
        var (row, record) = Find(call, request);
        var rewards = call.Once("task", $"{row.eventId} {record.Begun} {request.taskId}", () =>
        {
            var view = View(call, row);
            var tab = view.tabs.Find(tab => tab.tasks.Exists(task => task.dataId == request.taskId)) ?? throw Refusal.EventOver();
            var task = tab.tasks.Find(task => task.dataId == request.taskId)!;
            // The main quest goes on one task at a time.
            var turn = row.eventType != EventType.MainQuest || tab.tasks.Find(task => task.status != TaskStatus.Claimed) == task;
            if (task.status != TaskStatus.Completed || !turn)
            {
                throw new Refusal(task.status == TaskStatus.Claimed ? "You have this reward already." : "This mission is not done yet.", 409, 409);
            }
            var claimed = ClaimedWith(call, row, view, tab, task);
            foreach (var done in claimed)
            {
                record.Claimed.Add(done.dataId);
                if (row.eventType == EventType.Dailies)
                {
                    call.Player.Count(TaskConditionType.TASK_CONDITION_47_COMPLETE_X_DAILY_TASK);
                }
            }
            var promised = claimed.Concat(Presents(row).Where(present => record.Left.Contains(present.dataId))).SelectMany(done => done.rewards).ToList();
            record.Left.Clear();
            record.Points += promised.Where(reward => reward.type == ResourceType.TaskPoint).Sum(reward => reward.value);
            return Rewards.Give(call, promised);
        });
        return Reply(call, rewards);
    }

    /// <summary>One claim may take all that is ready: of the same page, and of the gifts for new players on all days. Quest and calendar show their rewards one by one.</summary>
    static List<TaskData> ClaimedWith(PlayerCall call, EventRow row, EventData view, TabData tab, TaskData task)
    {
        if (!call.Context.Profile.Flags.claim_all || row.eventType is EventType.MainQuest or EventType.DailyRewards)
        {
            return [task];
        }
        var tabs = row.eventType == EventType.RookieLoginGifts ? view.tabs : [tab];
        return [.. tabs.SelectMany(page => page.tasks).Where(other => other.status == TaskStatus.Completed)];
    }

    static object ClaimMilestone(PlayerCall call)
    {
        var request = call.Read<EventRequestData>();
        var (row, record) = Find(call, request);
        var rewards = call.Once("milestone", $"{row.eventId} {record.Begun} {request.taskId}", () =>
        {
            var chest = View(call, row).milestone.Find(task => task.dataId == request.taskId) ?? throw Refusal.EventOver();
            if (chest.status != TaskStatus.Completed)
            {
                throw new Refusal("This chest is still locked.");
            }
            record.Claimed.Add(chest.dataId);
            return Rewards.Give(call, chest.rewards);
        });
        return Reply(call, rewards);
    }

    static (EventRow Row, EventRecord Record) Find(PlayerCall call, EventRequestData request)
    {
        var row = ServerTables.Events.Find(row => row.eventId == request.eventId);
        return row != null && !IsOver(row, call.Player) ? (row, Record(call.Player, row)) : throw Refusal.EventOver();
    }
}
