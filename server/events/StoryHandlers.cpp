#include "gds/MainTask.h"
#include "gds/PlotTask.h"
#include "server/city/City.h"
#include "server/events/Tasks.h"

// The chapters of the story, each with tasks of its own. A chapter begins when the player has taken the reward of the
// chapter before, and the main ship, the central building of the city, has reached the chapter's level.
namespace server {

// The player's totals when the chapter began, one for each of its tasks, for example the number of expeditions ever
// finished. 0 for tasks that also count what the player did before.
struct ChapterBegin {
    std::vector<int64_t> reached;
    BOUND_RECORD(ChapterBegin)
};
BIND(ChapterBegin, reached)

// Returns the record of a chapter that begins, with its tasks.
static Msg::StoryTasks Open(const Ovren::GDS::PlotTask& chapter) {
    Msg::StoryTasks story{.Chapter = chapter.GetID()};
    for (const int id : chapter.GetChapterTask()) {
        const auto row = MainTaskManager::Instance()->GetDataByID(id);
        if (row && TaskKind::IsKnown(row->GetTaskTarget()))
            story.Tasks.push_back(MakeRef(Msg::TaskInfo{.TaskId = id, .State = TaskState::Running}));
    }
    return story;
}

static int64_t TotalBefore(Player& player, const Msg::TaskInfo& task) {
    constexpr int kCountsAfresh = 1;
    const auto row = MainTaskManager::Instance()->GetDataByID(task.TaskId);
    const bool isFresh = row && std::ranges::count(row->GetActivationType(), kCountsAfresh) > 0;
    return isFresh ? TaskKind::Reached(player, TaskGoal(*row)) : 0;
}

// Finds the player's chapter by its tasks if an update has added chapters before it.
static void FollowChapter(Msg::StoryTasks& story) {
    if (story.Tasks.empty()) return;
    const auto hasTask = [task = story.Tasks.front()->TaskId](const auto& chapter) {
        return chapter && std::ranges::count(chapter->GetChapterTask(), task) > 0;
    };
    if (hasTask(PlotTaskManager::Instance()->GetDataByID(story.Chapter))) return;
    for (const auto& [id, chapter] : PlotTaskManager::Instance()->GetAllDataDict())
        if (hasTask(chapter)) story.Chapter = id;
}

static const Mirror<Msg::StoryTasks> story([](Player&, Msg::StoryTasks& first) { first.ChapterRewardGot = true; });

static const OnProgress storyGoesOn([](Player& player) {
    auto& story = player.Get<Msg::StoryTasks>();
    FollowChapter(story);
    const auto next = PlotTaskManager::Instance()->GetDataByID(story.Chapter + 1);
    const bool isOpening = story.ChapterRewardGot && next && City(player).ShipLevel() >= next->GetCitylv();
    auto& before = player.Get<ChapterBegin>().reached;
    if (isOpening) {
        story = Open(*next);
        before.clear();
        for (const auto& task : story.Tasks) before.push_back(TotalBefore(player, *task));
    }
    before.resize(story.Tasks.size());
    for (size_t i = 0; i < story.Tasks.size(); ++i)
        if (const auto row = MainTaskManager::Instance()->GetDataByID(story.Tasks[i]->TaskId)) {
            // A total never falls. If it is lower, an update of the tables has given the task another goal.
            const int64_t reached = TaskKind::Reached(player, TaskGoal(*row));
            before[i] = std::min(before[i], reached);
            ShowProgress(*story.Tasks[i], TaskGoal(*row), reached - before[i]);
        }
    // IsLevelOpen is set only in this push, which announces the new chapter. The client remembers it until the player
    // has looked at the chapter.
    if (isOpening) player.Push(Msg::StoryTasks{.Tasks = story.Tasks, .Chapter = story.Chapter, .IsLevelOpen = true});
});

// Adds the tasks that an update of the tables has given to the player's chapter. If the player has completed the
// chapter, it stays complete.
static const OnEnter getsNewTasks([](Player& player) {
    auto& story = player.Get<Msg::StoryTasks>();
    FollowChapter(story);
    auto& tasks = story.Tasks;
    const auto chapter = PlotTaskManager::Instance()->GetDataByID(story.Chapter);
    const auto isTaken = [](const auto& task) { return task->State == TaskState::Taken; };
    if (!chapter || std::ranges::all_of(tasks, isTaken)) return;
    auto& before = player.Get<ChapterBegin>().reached;
    for (const auto& task : Open(*chapter).Tasks) {
        if (FindWith(tasks, &Msg::TaskInfo::TaskId, task->TaskId)) continue;
        before.resize(tasks.size());
        before.push_back(TotalBefore(player, *task));
        tasks.push_back(task);
    }
    RefreshTasks(player);
});

static const Handler onGetChapterReward([](Player& player, const Msg::GetChapterReward&) {
    auto& story = player.Get<Msg::StoryTasks>();
    Require(!story.ChapterRewardGot, "ErrorCode_AlreadyDone");
    for (const auto& task : story.Tasks) Require(task->State == TaskState::Taken, "ErrorCode_TooEarly");
    story.ChapterRewardGot = true;
    GiveRewards(player, PlotTaskManager::Instance()->GetDataByID(story.Chapter)->GetChapterAward());
    RefreshTasks(player);
});

}  // namespace server
