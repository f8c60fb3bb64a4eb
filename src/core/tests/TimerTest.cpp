/*
 * Drives the timers, alarms and frame listeners with a manual clock and hand-made frames, so that
 * time moves only as far as a test lets it. The fixture sets the server offset to zero, which
 * makes server time equal to the clock, and due times are written as kStart plus seconds.
 * Callbacks run inside engine.Frame and are counted in locals of the test. The last test has no
 * fixture and must restore the clock and the offset itself.
 */
#include <gtest/gtest.h>

#include "app/App.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenTimeManager.h"
#include "core/OvrenTimer.h"
#include "core/OvrenUpdateManager.h"
#include "core/OvrenUtils.h"
#include "engine/Engine.h"

namespace {

constexpr int64_t kStart = 1'700'000'000;

class TimerTest : public testing::Test {
protected:
    TimerTest() {
        Clock::SetManual(kStart);
        OvrenUtils::serverTimeOffset = 0;
        App::SetGameMode(GameMode::City);
    }
    void Wait(double seconds) {
        // 0.1 has no exact binary form, so the loop can run one frame more than expected. The
        // tests therefore keep a margin around each due time.
        for (; seconds > 0; seconds -= 0.1) engine.Frame(0.1);
    }
    Engine engine;
};

TEST_F(TimerTest, ListenersTickAtOnceAndOncePerSecond) {
    struct Listener : Object, IOvrenTimeListener {
        void OvrenUpdate(float) override { ++ticks; }
        int ticks = 0;
    } listener;
    const auto manager = SceneObject::Create("root")->AddComponent<OvrenTimeManager>();
    manager->AddListener(&listener);
    // Adding ticks the listener at once, but a second add of the same listener does nothing, so
    // the count stays at 1.
    manager->AddListener(&listener);
    EXPECT_EQ(listener.ticks, 1);
    // A long frame gives one tick, not one for each of its five seconds.
    engine.Frame(5);
    EXPECT_EQ(listener.ticks, 2);
    manager->RemoveListener(&listener);
    engine.Frame(1);
    EXPECT_EQ(listener.ticks, 2);
}

TEST_F(TimerTest, AlarmsFireOnceAtTheirServerTime) {
    const auto manager = SceneObject::Create("root")->AddComponent<OvrenTimeManager>();
    int fired = 0;
    manager->AddAlarm("a", kStart + 100, [&] { ++fired; });
    // An alarm with a name in use replaces the earlier one, so only the + 10 can happen. Once it
    // has fired, the name is free again.
    manager->AddAlarm("a", kStart + 5, [&] { fired += 10; });
    Wait(3);
    EXPECT_TRUE(manager->IsAlarmAlready("a"));
    Wait(3);
    EXPECT_EQ(fired, 10);
    EXPECT_FALSE(manager->IsAlarmAlready("a"));
}

TEST_F(TimerTest, AShortPauseLetsJobsFinish) {
    const auto timer = SceneObject::Create("timer")->AddComponent<OvrenTimer>();
    engine.Frame(0.1);
    int done = 0;
    const auto job = MakeRef<SubTimer>();
    job->callback = [&] { ++done; };
    job->callbackTime = kStart + 10;
    timer->AddSubTimer(job);
    engine.Pause(true);
    // The pause is short enough to ignore: 0.1 + 3 + 12 seconds pass in all, beyond the 10 at
    // which the job is due.
    Clock::Advance(3);
    engine.Pause(false);
    Wait(12);
    EXPECT_EQ(done, 1);
}

TEST_F(TimerTest, ALongPauseWaitsForTheServersClock) {
    const auto timer = SceneObject::Create("timer")->AddComponent<OvrenTimer>();
    engine.Frame(0.1);
    int done = 0;
    const auto job = MakeRef<SubTimer>();
    job->callback = [&] { ++done; };
    job->callbackTime = kStart + 10;
    timer->AddSubTimer(job);
    engine.Pause(true);
    Clock::Advance(60);
    engine.Pause(false);
    Wait(2);
    // The job is long overdue by the clock, but after a minute's pause it is held back until the
    // login message arrives.
    EXPECT_EQ(done, 0);
    OvrenEventManager::SendMessage(EventName::ReConnect_Login);
    Wait(1);
    EXPECT_EQ(done, 1);
}

TEST_F(TimerTest, AStallIsAnnounced) {
    struct Listener : Object {
        void Hear() { ++heard; }
        int heard = 0;
    } listener;
    OvrenEventManager::RegisterMessage(EventName::Time_Redress, &listener, &Listener::Hear);
    SceneObject::Create("root")->AddComponent<OvrenUpdateManager>();
    // The first frame may take any time without being announced. After that a frame of exactly 1
    // second is still fine, and 1.01 is a stall.
    engine.Frame(5);
    engine.Frame(1);
    EXPECT_EQ(listener.heard, 0);
    engine.Frame(1.01);
    EXPECT_EQ(listener.heard, 1);
}

TEST_F(TimerTest, AListenerThatFailsSilencesNobody) {
    struct Listener : Object, IOvrenUpdate {
        void OnUpdate() override {
            ++heard;
            if (isBroken) throw std::runtime_error("broken");
        }
        bool isBroken = false;
        int heard = 0;
    } broken, sound;
    const auto frames = SceneObject::Create("root")->AddComponent<OvrenUpdateManager>();
    frames->AddListener(&broken);
    frames->AddListener(&sound);
    // A listener is called once when it is added, which is why the counts below are 2. The failure
    // is switched on afterwards, so it happens inside the frame and not in AddListener.
    broken.isBroken = true;
    // The expected error would clutter the test output, so the log is muted for this one frame.
    const auto before = SetLogSink([](LogLevel, std::string_view) {});
    engine.Frame(1);
    SetLogSink(before);
    EXPECT_EQ(broken.heard, 2);
    EXPECT_EQ(sound.heard, 2);
}

TEST(ServerClockTest, DatesFollowTheServer) {
    EXPECT_EQ(OvrenUtils::GetDataTimeString(0), "1970/01/01 00:00:00");
    // A start within the first hour of a day, such as 00:30, is shown as a date alone, while 01:00
    // gets its time.
    EXPECT_EQ(OvrenUtils::GetDataTimeStartFormat(1800), "1970/01/01");
    EXPECT_EQ(OvrenUtils::GetDataTimeStartFormat(3600), "1970/01/01 01:00:00");
    EXPECT_EQ(OvrenUtils::GetDataTimeEndFormat(86399), "1970/01/01");
    // An end 5 seconds after midnight is moved back to the last second of the day before, but one
    // 10 seconds after stays.
    EXPECT_EQ(OvrenUtils::GetDataTimeEnd(86405), "1970/01/01 23:59:59");
    EXPECT_EQ(OvrenUtils::GetDataTimeEnd(86410), "1970/01/02 00:00:10");

    Clock::SetManual(1000);
    OvrenUtils::SyncServerTime(90000);
    // A server time of 0 is ignored. The clock keeps the 90000 seconds, which are one day and one
    // hour.
    OvrenUtils::SyncServerTime(0);
    EXPECT_EQ(OvrenUtils::GetCurrentServerTime(), (DateTime{1970, 1, 2, 1, 0, 0}));
    OvrenUtils::serverTimeOffset = 0;
    Clock::Reset();
}

}  // namespace
