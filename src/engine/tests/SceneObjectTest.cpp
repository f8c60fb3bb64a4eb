#include <gtest/gtest.h>

#include "engine/Engine.h"

namespace {

std::vector<std::string> events;

class Recorder : public Component {
public:
    void OnCreate() override { Say("create"); }
    void OnEnable() override { Say("enable"); }
    void OnStart() override { Say("start"); }
    void OnFrame() override {
        Say("frame");
        if (onFrame) onFrame(*this);
    }
    void OnDisable() override { Say("disable"); }
    void OnDestroy() override { Say("destroy"); }
    void Shout(int times) { Say("shout " + std::to_string(times)); }
    void Tick() { Say("tick"); }
    Routine Walk(std::string word) {
        Say(word + "1");
        co_await NextFrame();
        Say(word + "2");
        co_await Seconds(0.5);
        Say(word + "3");
    }
    Routine Nested() {
        co_await Walk("in");
        Say("after");
        throw std::runtime_error("oops");
    }
    std::function<void(Recorder&)> onFrame;

private:
    BOUND(Recorder)
    void Say(const std::string& what) { events.push_back(Name() + ":" + what); }
};
BIND(Recorder, Shout)

class SceneObjectTest : public testing::Test {
protected:
    SceneObjectTest() {
        Clock::SetManual(1000);
        events.clear();
    }
    Handle<Recorder> Add(const std::string& name, Handle<SceneObject> parent = nullptr) {
        return SceneObject::Create(name, parent)->AddComponent<Recorder>();
    }
    std::vector<std::string> Take() { return std::exchange(events, {}); }
    using Events = std::vector<std::string>;

    Engine engine;
};

TEST_F(SceneObjectTest, NothingIsPlayedInTheBackground) {
    Add("a");
    engine.Frame(0.1);
    engine.Pause(true);
    Take();
    engine.Frame(0.1);
    EXPECT_EQ(Take(), Events{});
    engine.Pause(false);
    engine.Frame(0.1);
    EXPECT_EQ(Take(), Events{"a:frame"});
}

TEST_F(SceneObjectTest, CallbacksComeInOrder) {
    const auto a = Add("a");
    EXPECT_EQ(Take(), (Events{"a:create", "a:enable"}));
    engine.Frame(0.1);
    EXPECT_EQ(Take(), (Events{"a:start", "a:frame"}));
    a->Owner().SetActive(false);
    engine.Frame(0.1);
    a->Owner().SetActive(true);
    engine.Frame(0.1);
    EXPECT_EQ(Take(), (Events{"a:disable", "a:enable", "a:frame"}));
    a->Owner().Destroy();
    EXPECT_TRUE(a);
    engine.Frame(0.1);
    EXPECT_FALSE(a);
    EXPECT_EQ(Take(), (Events{"a:frame", "a:disable", "a:destroy"}));
    EXPECT_THROW(a->Tick(), NullReference);
}

TEST_F(SceneObjectTest, AnObjectCanEndItselfInsideItsOwnCallback) {
    const auto a = Add("a"), b = Add("b");
    a->onFrame = [](Recorder& self) {
        self.Owner().DestroyNow();
        self.Tick();  // the memory of the destroyed component is still valid
    };
    engine.Frame(0.1);
    EXPECT_FALSE(a);
    EXPECT_TRUE(b);
    EXPECT_EQ(events.back(), "b:frame");
}

TEST_F(SceneObjectTest, AnExceptionIsLoggedWithThePathAndTheFrameGoesOn) {
    std::string logged;
    const auto before = SetLogSink([&](LogLevel, std::string_view line) { logged = line; });
    const auto a = Add("a", SceneObject::Create("house")), b = Add("b");
    a->onFrame = [](Recorder&) { Handle<SceneObject>()->Destroy(); };
    engine.Frame(0.1);
    SetLogSink(before);
    EXPECT_EQ(events.back(), "b:frame");
    EXPECT_NE(logged.find("house/a"), std::string::npos) << logged;
}

TEST_F(SceneObjectTest, DelayedCallsKeepTheirTimes) {
    const auto a = Add("a");
    a->Owner().SetActive(false);
    Take();
    a->CallEvery(1.0, &Recorder::Tick);
    EXPECT_TRUE(a->IsCallPending(&Recorder::Tick));
    EXPECT_TRUE(Take().empty());
    Clock::SetTimeScale(0);
    engine.Frame(5);  // the first call comes even while game time stands still
    EXPECT_EQ(Take().size(), 1u);
    engine.Frame(5);
    EXPECT_EQ(Take().size(), 0u);
    Clock::SetTimeScale(1);
    engine.Frame(0.9);
    EXPECT_EQ(Take().size(), 0u);
    engine.Frame(10);  // a call is repeated at most once per frame
    EXPECT_EQ(Take().size(), 1u);
    a->CancelCall(&Recorder::Tick);
    engine.Frame(10);
    EXPECT_EQ(Take().size(), 0u);
}

TEST_F(SceneObjectTest, RoutinesGoOnOverFrames) {
    const auto a = Add("a");
    engine.Frame(0.1);
    Take();
    a->StartRoutine(a->Walk("w"));
    EXPECT_EQ(Take(), (Events{"a:w1"}));
    engine.Frame(0.1);
    EXPECT_EQ(Take(), (Events{"a:frame", "a:w2"}));
    engine.Frame(0.4);
    EXPECT_EQ(Take(), (Events{"a:frame"}));
    engine.Frame(0.2);
    EXPECT_EQ(Take(), (Events{"a:frame", "a:w3"}));

    const int nested = a->StartRoutine(a->Nested());
    EXPECT_TRUE(a->IsRoutineRunning(nested));
    engine.Frame(0.1);
    Take();
    engine.Frame(0.6);
    EXPECT_EQ(Take(), (Events{"a:frame", "a:in3", "a:after"}));
    EXPECT_FALSE(a->IsRoutineRunning(nested));

    a->StartRoutine(a->Walk("x"));
    a->Owner().SetActive(false);
    a->Owner().SetActive(true);
    Take();
    engine.Frame(0.1);
    EXPECT_EQ(Take(), (Events{"a:frame"}));
}

TEST_F(SceneObjectTest, PlacementFollowsTheParents) {
    const auto parent = SceneObject::Create("parent"), child = SceneObject::Create("child", parent);
    parent->SetPosition({10, 0, 0});
    parent->SetAngles({0, 90, 0});
    parent->SetLocalScale({2, 2, 2});
    child->SetLocalPosition({0, 0, 1});
    EXPECT_NEAR(child->Position().x, 12, 1e-4);
    EXPECT_NEAR(child->Angles().y, 90, 1e-3);
    child->SetParent(nullptr, Keep::World);
    EXPECT_NEAR(child->Position().x, 12, 1e-4);
    EXPECT_NEAR(child->LocalScale().x, 2, 1e-4);
    EXPECT_THROW(parent->SetParent(parent), std::invalid_argument);
}

TEST_F(SceneObjectTest, OperationsAreCalledByName) {
    const auto a = Add("a");
    Take();
    EXPECT_TRUE(a->Owner().Call("Shout", {3.0}));
    EXPECT_FALSE(a->Owner().Call("Whisper"));
    EXPECT_EQ(Take(), (Events{"a:shout 3"}));
}

TEST(DelegateTest, AnEmptyFunctionMakesAnEmptyOne) {
    const Delegate<int()> delegate = std::function<int()>();
    EXPECT_FALSE(delegate);
    EXPECT_EQ(delegate(), 0);
}

TEST(DelegateTest, ListsAreCalledAsTheyStoodAndForgetTheDead) {
    struct Listener : Object {
        void Hear(int value) { heard += value; }
        int heard = 0;
    };
    Signal<int> signal;
    Listener stays;
    auto goes = std::make_unique<Listener>();
    signal.Add(&stays, &Listener::Hear);
    signal.Add(&stays, &Listener::Hear);
    signal.Add(goes.get(), &Listener::Hear);
    signal.Add(Delegate<void(int)>([&](int) { signal.Clear(); }));
    goes.reset();
    signal.Remove(&stays, &Listener::Hear);
    signal(5);
    signal(5);
    EXPECT_EQ(stays.heard, 5);

    signal.Add(&stays, &Listener::Hear);
    for (int i = 0; i < 100; ++i) signal.Add(std::make_unique<Listener>().get(), &Listener::Hear);
    EXPECT_LE(signal.Count(), 4u);
    EXPECT_TRUE(signal.Has({&stays, &Listener::Hear}));
}

TEST(ValueTest, ReadingConvertsNumbersAndRefusesNonsense) {
    EXPECT_EQ(Value(7).As<int64_t>(), 7);
    EXPECT_TRUE(Value(7).Is<int32_t>());
    EXPECT_FALSE(Value(7).Is<int64_t>());
    EXPECT_EQ(Value(2.5f).ToText(), "2.5");
    EXPECT_THROW(Value("seven").As<int>(), WrongValue);
    EXPECT_THROW(Value(1e300).As<int>(), WrongValue);
    const auto shared = MakeRef<std::vector<int>>(3, 1);
    EXPECT_EQ(Value(shared).As<Ref<std::vector<int>>>(), shared);
    EXPECT_THROW(Value(shared).As<Ref<std::string>>(), WrongValue);
    EXPECT_EQ(Value(7), Value(7.0));
    const int64_t id = int64_t{1} << 53;  // above this number, a double can't hold every whole number
    EXPECT_NE(Value(id), Value(id + 1));
    const Values values{1, "two"};
    EXPECT_TRUE(values[5].IsNothing());
    EXPECT_EQ(values[5].Or(4), 4);
}

}  // namespace
