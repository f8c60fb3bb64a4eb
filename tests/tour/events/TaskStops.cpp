/*
 * Walks through the lists of tasks and the chapters of the story. Instead of playing until
 * something is fulfilled, the stops write the progress they need into the server's player with
 * Change, or hand over a message with Push, and then picture how the windows show it. Finish gives
 * a task its full amount and its state, and Look does the waiting and the picture. The changes
 * come after Start, when the game is already running.
 */
#include "core/PlayerPreferenceData.h"
#include "gds/MainTask.h"
#include "gds/PlotTask.h"
#include "server/events/Tasks.h"
#include "tests/tour/Tour.h"
#include "ui/windows/UIManager.h"

// The player looks at what there is to do.

static void Look(Tour& tour, const char* picture, double seconds = 1) {
    // The wait comes first, so the times of successive calls add up: 1.5 and then 3.5 seconds put
    // the second picture about 5 seconds after the last tap.
    tour.Wait(seconds);
    tour.TakePicture(picture);
}

// Marks a task as fulfilled.
static void Finish(Msg::TaskInfo& task, int state) {
    // The row is dereferenced at once, so the task's id has to be in the table of MainTaskManager.
    // That holds for the tasks of the story too, such as 3011.
    const TaskGoal goal(*MainTaskManager::Instance()->GetDataByID(task.TaskId));
    // The progress is set to the whole amount of the goal, so that the number shown fits a
    // fulfilled task. The state is written afterwards, so the caller's choice is the one that
    // stands.
    server::ShowProgress(task, goal, goal.Amount());
    task.State = state;
}

TOUR_STOP(Tasks) {
    tour.Start();
    tour.Change([](server::Player& player) {
        const auto& tasks = player.Get<Msg::MainTasks>().Tasks;
        // At most the second and third tasks become Done, and the first stays as it was. The
        // smaller of 3 and the list's size is the limit, so a list with one task or none is left
        // alone.
        for (size_t i = 1; i < std::min<size_t>(3, tasks.size()); ++i) Finish(*tasks[i], TaskState::Done);
    });
    tour.BackToMainScreen();
    tour.Tap("Tasks");
    Look(tour, "tasks");
    tour.Tap("Claim");
    Look(tour, "a task's reward", 0.6);
    tour.Wait(2);

    tour.Change([](server::Player& player) {
        auto& day = player.Get<Msg::DailyTasks>();
        // With a score of 50 and only reward 1 in the list, the tap on activitys#2 opens a chest,
        // while activitys#5 just shows what one holds.
        day.Score = 50;
        day.ScoreRewardIds = {1};
    });
    tour.Tap("Today");
    Look(tour, "the tasks of the day");
    tour.Tap("activitys#2");
    Look(tour, "a chest is opened", 0.6);
    tour.Wait(2);
    tour.Tap("activitys#5");
    Look(tour, "what a chest holds");
    tour.Back();
    tour.Tap("Story");
    Look(tour, "the story waits");
    tour.BackToMainScreen();
    tour.Tap("Tasks");
    tour.Wait(1);
    tour.Tap("Go");
    Look(tour, "the way to a task", 2);
}

TOUR_STOP(Story) {
    tour.Start();
    tour.Change([](server::Player& player) {
        auto& story = player.Get<Msg::StoryTasks>();
        // Assigning a whole message drops the tasks from before. The list therefore starts empty,
        // and the indexes 0 to 3 stand for 3011, 3012, 3013 and 3015.
        story = {.Chapter = 1, .IsLevelOpen = true};
        for (const int task : {3011, 3012, 3013, 3015})
            story.Tasks.push_back(MakeRef<Msg::TaskInfo>(Msg::TaskInfo{.TaskId = task, .State = TaskState::Running}));
        // Here 3011 is Taken and 3013 Done, while 3012 and 3015 keep running, so one picture shows
        // three states.
        Finish(*story.Tasks[0], TaskState::Taken);
        Finish(*story.Tasks[2], TaskState::Done);
    });
    Look(tour, "a chapter begins");
    tour.Tap("Task_ico");
    Look(tour, "the name of a chapter", 1.5);
    Look(tour, "how a chapter begins", 3.5);
    tour.Tap("Skip");
    Look(tour, "the story is sealed", 2.5);
    tour.Tap("TouchObj");
    Look(tour, "the seal opens", 4.5);
    Look(tour, "a chapter of the story", 3.5);
    tour.Change([](server::Player& player) {
        // Once the four tasks are Taken, the chapter has nothing left to do, and its own reward
        // can be tapped.
        for (const auto& task : player.Get<Msg::StoryTasks>().Tasks) Finish(*task, TaskState::Taken);
    });
    Look(tour, "a chapter is done");
    tour.Tap("chapterRewardBtn");
    Look(tour, "the reward of a chapter", 0.8);
    tour.Wait(4);
    Look(tour, "how a chapter ends");
}

// Some chapters begin with a film.
TOUR_STOP(StoryFilm) {
    constexpr int kChapterWithAFilm = 5;
    tour.GiveShipLevel(9);
    tour.Start();
    tour.Change([](server::Player& player) {
        player.Get<Msg::StoryTasks>() = {
            .Tasks = {MakeRef<Msg::TaskInfo>(Msg::TaskInfo{.TaskId = 3051, .State = TaskState::Running})},
            .Chapter = kChapterWithAFilm,
            .IsLevelOpen = true};
    });
    tour.Tap("Task_ico");
    tour.Tap("Skip");
    Look(tour, "a film of the story", 7);
    tour.Tap("closeFilm");
}

// Taken in the window of the tasks, a chapter's reward comes in a window of its own.
TOUR_STOP(StoryTab) {
    tour.GiveShipLevel(2);
    tour.Start();
    for (const char* button : {"Tasks", "Story", "Skip"}) tour.Tap(button);
    tour.WaitForWindow(UIName::UI_Task);
    tour.Change([](server::Player& player) {
        for (const auto& task : player.Get<Msg::StoryTasks>().Tasks) Finish(*task, TaskState::Taken);
    });
    Look(tour, "a chapter is done");
    tour.Tap("chapterRewardBtn");
    tour.WaitForWindow(UIName::UI_ChapterTaskTips);
    Look(tour, "the reward of a chapter");
}

// All chapters have room for their texts.
TOUR_STOP(StoryChapters) {
    constexpr int kFirstAboutAHero = 13;
    tour.Start();
    for (const auto& [id, chapter] : PlotTaskManager::Instance()->GetAllDataDict()) {
        if (id < kFirstAboutAHero) continue;
        // Each round starts from the main screen, because the taps on Tasks and Story below begin
        // there.
        tour.BackToMainScreen();
        // For chapter 13 this stores 1 under chapter_star_13 before the window opens. Unlike in
        // StoryTab, no tap on Skip follows.
        PlayerPreferenceData::SaveIntToPref(fmt::format("chapter_star_{}", id), 1);
        Msg::StoryTasks story{.Chapter = id};
        for (const int task : chapter->GetChapterTask())
            story.Tasks.push_back(MakeRef(Msg::TaskInfo{.TaskId = task, .State = TaskState::Running}));
        tour.Push(story);
        for (const char* button : {"Tasks", "Story"}) tour.Tap(button);
        Look(tour, fmt::format("chapter {}", id).c_str());
    }
}

// Nothing in the game opens these.
TOUR_STOP(SpareTaskWindows) {
    tour.Start();
    UIManager::OpenMenuUI(UIName::UI_DailyBoxTips, {3, Vector3(960, 400, 0)});
    Look(tour, "a chest's own tip");
    tour.Back();
    UIManager::OpenMenuUI(UIName::UI_TaskView, {2});
    Look(tour, "the plain window of tasks");
}
