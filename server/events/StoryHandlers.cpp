#include "gds/MainTask.h"
#include "gds/PlotTask.h"
#include "server/city/City.h"
#include "server/events/Tasks.h"

// The chapters of the story, each with tasks of its own. A chapter begins when the player has taken the reward of the
// chapter before, and the main ship, the central building of the city, has reached the chapter's level.
namespace server {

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

static const Mirror<Msg::StoryTasks> story([](Player&, Msg::StoryTasks& first) { first.ChapterRewardGot = true; });

static const OnProgress storyGoesOn([](Player& player) {
    auto& story = player.Get<Msg::StoryTasks>();
    const auto next = PlotTaskManager::Instance()->GetDataByID(story.Chapter + 1);
    const bool isOpening = story.ChapterRewardGot && next && City(player).ShipLevel() >= next->GetCitylv();
    if (isOpening) story = Open(*next);
    for (const auto& task : story.Tasks)
        if (const auto row = MainTaskManager::Instance()->GetDataByID(task->TaskId))
            ShowProgress(*task, TaskGoal(*row), TaskKind::Reached(player, TaskGoal(*row)));
    // IsLevelOpen is set only in this push, which announces the new chapter. The client remembers it until the player
    // has looked at the chapter.
    if (isOpening) player.Push(Msg::StoryTasks{.Tasks = story.Tasks, .Chapter = story.Chapter, .IsLevelOpen = true});
});

// Adds the tasks that an update of the tables has given to the player's chapter. If the player has completed the
// chapter, it stays complete.
static const OnEnter getsNewTasks([](Player& player) {
    auto& tasks = player.Get<Msg::StoryTasks>().Tasks;
    const auto chapter = PlotTaskManager::Instance()->GetDataByID(player.Get<Msg::StoryTasks>().Chapter);
    const auto isTaken = [](const auto& task) { return task->State == TaskState::Taken; };
    if (!chapter || std::ranges::all_of(tasks, isTaken)) return;
    for (const auto& task : Open(*chapter).Tasks)
        if (!FindWith(tasks, &Msg::TaskInfo::TaskId, task->TaskId)) tasks.push_back(task);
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
