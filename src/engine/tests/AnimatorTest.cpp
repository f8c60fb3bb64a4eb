/*
 * Plays short clips on a small model and checks what the clip player, the animator and their
 * parsers make of them. The fixture takes manual control of the clock, builds the model and can
 * give it a player or an animator that reads kClips; engine.Frame then moves time on by the given
 * seconds. State behaviours and the calls in clips write to the shared list `events`, which tests
 * empty with Take to compare one stretch of time after another.
 */
#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/motion/Animator.h"
#include "engine/motion/ClipPlayer.h"

namespace {

// Global because the components that write to it are created by the engine or from XML and know
// nothing of the fixture, whose constructor clears it for each test.
std::vector<std::string> events;

// Notes in `events` when the animator enters and leaves the state that contains this behaviour.
class Reporter : public StateBehaviour {
public:
    void OnStateEnter(Animator& animator, const AnimatorStateInfo& state) override {
        events.push_back("+" + state.name + label);
        // Comes after the note, so the entry is in `events` even if the function switches the
        // state or destroys the animator.
        if (onEnter) onEnter(animator);
    }
    void OnStateExit(Animator&, const AnimatorStateInfo& state) override { events.push_back("-" + state.name + label); }
    std::string label;
    std::vector<int> numbers;
    std::function<void(Animator&)> onEnter;

private:
    BOUND(Reporter)
};
// The bound members can be set as XML attributes, as in label="!" numbers="1 2". onEnter isn't
// bound, so tests set it in code.
BIND(Reporter, label, numbers)

class Caller : public Component {
public:
    void Step(int foot) { events.push_back("step " + std::to_string(foot)); }
    void Leave() { Owner().DestroyNow(); }

private:
    BOUND(Caller)
};
// Binding the methods lets a clip call them by name, as in do="Step(1)".
BIND(Caller, Step, Leave)

constexpr const char* kClips = R"xml(<clips>
    <clip name="idle" length="2" loop="true"><move part="Body" keys="0: 0 0 0; 1: 0 1 0" ease="Linear"/></clip>
    <clip name="walk" length="1" loop="true">
        <turn part="Leg" keys="0: -30 0 0; 0.5: 30 0 0" ease="Linear"/>
        <scale part="Body" keys="0: 2"/>
        <call at="0.25" do="Step(1)"/>
        <call at="0.75" do="Step(2)"/>
    </clip>
    <clip name="open" length="0.5">
        <active part="Body/Lamp" keys="0: off; 0.25: on"/>
        <move part="" keys="0: 0 0 0; 0.5: 5 0 0" ease="Linear"/>
    </clip>
    <clip name="salute" length="1"><pose part="Lamp/Wick" keys="0: 60 0 0"/></clip>
    <clip name="burn" length="1" loop="true">
        <color part="Lamp" keys="0: 1 0 0 1"/>
    </clip>
    <clip name="leave" length="0.5"><call at="0.5" do="Leave"/></clip>
</clips>)xml";

class AnimatorTest : public testing::Test {
protected:
    AnimatorTest() {
        Clock::SetManual(1000);
        events.clear();
        model = SceneObject::Create("model");
        body = SceneObject::Create("Body", model);
        leg = SceneObject::Create("Leg", body);
        lamp = SceneObject::Create("Lamp", body);
        model->AddComponent<Caller>();
    }
    // A blend of 0 gives a clip its full effect from the first frame, so tests can expect exact
    // key values.
    Handle<ClipPlayer> AddPlayer() {
        const auto player = model->AddComponent<ClipPlayer>();
        player->clips = ClipSet::Parse(kClips, "clips.xml");
        player->blend = 0;
        return player;
    }
    Handle<Animator> AddAnimator(const std::string& states) {
        const auto animator = model->AddComponent<Animator>();
        std::string xml = kClips;
        // Puts the states just before the closing tag, whose length is 8, so that clips and states
        // share one root element and states can name the clips.
        xml.replace(xml.find("</clips>"), 8, states + "</clips>");
        animator->controller = AnimatorController::Parse(xml, "animator.xml");
        return animator;
    }
    // Hands over the notes and leaves the list empty, so the next comparison covers only what
    // happens later.
    std::vector<std::string> Take() { return std::exchange(events, {}); }
    using Events = std::vector<std::string>;

    // Members are built before the constructor's body runs, so the engine exists when the first
    // scene object is created.
    Engine engine;
    Handle<SceneObject> model, body, leg, lamp;
};

TEST_F(AnimatorTest, ClipsMovePartsAroundTheirRest) {
    body->SetLocalPosition({3, 0, 0});
    const auto player = AddPlayer();
    EXPECT_TRUE(player->Play("idle"));
    engine.Frame(0.5);
    // Keys are offsets from the rest position: half a second into "idle" adds y = 0.5 to (3, 0,
    // 0).
    EXPECT_NEAR(glm::distance(body->LocalPosition(), Vector3(3, 0.5f, 0)), 0, 1e-3);
    engine.Frame(1);  // the part is now on its way back to the first key
    EXPECT_NEAR(body->LocalPosition().y, 0.5f, 1e-3);
    // The new position becomes the rest. The next 1.5 seconds lead from 1.5 to 3, which is second
    // 1 of the next round, where the key adds y = 1: (4, 1, 0).
    body->SetLocalPosition({4, 0, 0});  // the game moves the part, too, while the clip plays
    engine.Frame(0.5);
    engine.Frame(1);
    EXPECT_NEAR(glm::distance(body->LocalPosition(), Vector3(4, 1, 0)), 0, 1e-3);

    EXPECT_TRUE(player->Play("walk"));
    engine.Frame(0.25);
    // "walk" doesn't move the body, so the offset of "idle" has to be gone. The leg is halfway
    // between -30 and 30 degrees, thus at 0.
    EXPECT_EQ(body->LocalPosition(), Vector3(4, 0, 0));
    EXPECT_EQ(body->LocalScale(), Vector3(2));
    EXPECT_NEAR(leg->LocalAngles().x, 0, 1e-3);
    player->Stop();
    engine.Frame(0.1);
    EXPECT_EQ(body->LocalScale(), Vector3(1));
    EXPECT_FALSE(player->Play("swim"));
}

// A <pose> key replaces the rest angles instead of adding to them: the wick shows (60, 0, 0)
// although it rests at (10, 40, 0). Stopping brings the rest back. The path "Lamp/Wick" is found
// although the lamp hangs below Body.
TEST_F(AnimatorTest, APoseIsTheSameForEachModel) {
    const auto wick = SceneObject::Create("Wick", lamp);
    wick->SetLocalAngles({10, 40, 0});
    const auto player = AddPlayer();
    player->Play("salute");
    engine.Frame(0.1);
    EXPECT_NEAR(glm::distance(wick->LocalAngles(), Vector3(60, 0, 0)), 0, 1e-2);
    player->Stop();
    engine.Frame(0.1);
    EXPECT_NEAR(glm::distance(wick->LocalAngles(), Vector3(10, 40, 0)), 0, 1e-2);
}

TEST_F(AnimatorTest, AClipThatIsOverLeavesTheModelAsItIs) {
    const auto player = AddPlayer();
    player->Play("open");
    engine.Frame(0.1);
    EXPECT_FALSE(lamp->IsActive());
    EXPECT_TRUE(player->IsPlaying("open"));
    // 0.1 seconds of a clip of 0.5 seconds.
    EXPECT_NEAR(player->NormalisedTime(), 0.2f, 1e-5);
    engine.Frame(1);
    // "open" doesn't loop, so its last values stay once it is over: the lamp is on and the model,
    // which the empty part name stands for, is at x = 5.
    EXPECT_TRUE(lamp->IsActive());
    EXPECT_FALSE(player->IsPlaying());
    EXPECT_EQ(model->Position().x, 5);
    // Pose shows one moment without playing. At 0.1 seconds the offset is 5 * 0.1 / 0.5 = 1, and
    // it counts from the first rest at 0, not from the 5 reached before. As nothing plays, the
    // next frame leaves it there.
    player->Pose("open", 0.1f);
    EXPECT_FALSE(lamp->IsActive());
    engine.Frame(1);
    EXPECT_NEAR(model->Position().x, 1, 1e-5);
}

TEST_F(AnimatorTest, ColoursComeBackToo) {
    const auto image = lamp->AddComponent<Image>();
    const auto player = AddPlayer();
    player->Play("burn");
    engine.Frame(0.1);
    EXPECT_EQ(image->Tint(), (Color{1, 0, 0, 1}));
    player->Stop();
    engine.Frame(0.1);
    EXPECT_EQ(image->Tint(), Color());
}

TEST_F(AnimatorTest, CuesComeOnceInEachRoundAndMayDestroyTheModel) {
    const auto player = AddPlayer();
    player->Play("walk");
    // Twenty frames of 0.1 seconds make two rounds of "walk", each with cues at 0.25 and 0.75.
    for (int i = 0; i < 20; ++i) engine.Frame(0.1);
    EXPECT_EQ(Take(), (Events{"step 1", "step 2", "step 1", "step 2"}));
    // The cue sits at the very end of a clip that doesn't loop, and one long frame jumps past it;
    // it must still fire. It destroys the model in the middle of the player's own update.
    player->Play("leave");
    engine.Frame(2);
    EXPECT_FALSE(model);
}

TEST_F(AnimatorTest, ParametersLeadFromStateToState) {
    const auto animator = AddAnimator(R"(
        <float name="pace" value="2"/>
        <state name="Idle" clip="idle"><Reporter label="!" numbers="1 2"/><to state="Walk" if="walk, !tired"/></state>
        <state name="Walk" clip="walk" speed="pace"><Reporter/><to state="Idle" if="!walk"/></state>
        <state name="Open" clip="open"><to state="Idle"/></state>
        <any state="Open" if="level = 3"/>)");
    EXPECT_EQ(animator->GetBehaviours<Reporter>().size(), 2u);
    EXPECT_EQ(animator->GetBehaviours<Reporter>()[0]->numbers, (std::vector<int>{1, 2}));
    // Besides the declared "pace", the conditions themselves introduce "walk", "tired" and
    // "level". The declared one comes first, the others follow as they are met. Setting an unknown
    // name adds nothing.
    ASSERT_EQ(animator->Parameters().size(), 4u);
    EXPECT_EQ(animator->Parameters()[1].name, "walk");
    animator->SetBool("no such thing", true);
    EXPECT_FALSE(animator->GetBool("no such thing"));

    engine.Frame(0.1);
    EXPECT_EQ(Take(), Events{"+Idle!"});
    animator->SetBool("walk", true);
    // A parameter only takes effect in the next frame, when the conditions are checked.
    EXPECT_EQ(animator->State().name, "Idle");
    engine.Frame(0.1);
    EXPECT_EQ(Take(), (Events{"-Idle!", "+Walk"}));
    EXPECT_EQ(animator->State().name, "Walk");
    // The speed comes from the parameter "pace": a clip of 1 second at speed 2 lasts 0.5.
    EXPECT_NEAR(animator->State().length, 0.5f, 1e-5);
    engine.Frame(0.2);
    // 0.2 seconds at speed 2 are 0.4 of the clip. The frame that switched the state added no time
    // to the new one.
    EXPECT_NEAR(animator->State().normalisedTime, 0.4f, 1e-5);

    animator->SetInteger("level", 3);
    engine.Frame(0.1);
    EXPECT_EQ(animator->State().name, "Open");
    // With both parameters reset, only the unconditional way from "Open" to "Idle" is left, and
    // "Idle" won't lead on to "Walk".
    animator->SetInteger("level", 0);
    animator->SetBool("walk", false);
    // A way without a condition waits for the end of the clip: at 0.4 of 0.5 seconds the state is
    // still "Open", and the next 0.1 completes it.
    engine.Frame(0.4);
    EXPECT_EQ(animator->State().name, "Open");
    engine.Frame(0.1);
    EXPECT_EQ(animator->State().name, "Idle");
}

// Play changes the state at once, but behaviours hear of it in the next frame, so two calls before
// that frame give one exit and one entry. The second call still moves the time from 0.5 to 0.3,
// where the leg stands at -30 + 60 * 0.3 / 0.5 = 6 degrees. Frame(0) applies this without adding
// time.
TEST_F(AnimatorTest, PlayGoesStraightToAStateAndIsReportedOnce) {
    const auto animator = AddAnimator(R"(
        <state name="Idle"><Reporter/></state>
        <state name="Walk" clip="walk"><Reporter/></state>)");
    engine.Frame(0.1);
    Take();
    animator->Play("Walk", 0.5f);
    animator->Play("Walk", 0.3f);
    EXPECT_EQ(animator->State().name, "Walk");
    EXPECT_TRUE(Take().empty());
    engine.Frame(0);
    EXPECT_EQ(Take(), (Events{"-Idle", "+Walk"}));
    EXPECT_NEAR(leg->LocalAngles().x, 6, 1e-2);

    // Switching the model off and on starts the animator again in its first state, and the change
    // is reported like any other.
    model->SetActive(false);
    model->SetActive(true);
    engine.Frame(0.1);
    EXPECT_EQ(animator->State().name, "Idle");
    EXPECT_EQ(Take(), (Events{"-Walk", "+Idle"}));
}

TEST_F(AnimatorTest, BehavioursMaySwitchOrDestroyTheAnimator) {
    const auto animator = AddAnimator(R"(
        <state name="Idle"><Reporter/><to state="Walk" if="go"/></state>
        <state name="Walk"><Reporter/></state>)");
    // Behaviours come in the order of the states, so [1] belongs to "Walk". It switches the state
    // while its own entry is being reported.
    animator->GetBehaviours<Reporter>()[1]->onEnter = [](Animator& self) { self.Play("Idle"); };
    animator->SetBool("go", true);
    engine.Frame(0.1);
    engine.Frame(0.1);
    // The list isn't emptied here, so index 2 follows "+Idle" and "-Idle".
    EXPECT_EQ(events[2], "+Walk");
    // "go" stays true and "Walk" leads back, so "Idle" is entered again within the next three
    // frames and then destroys the model from inside the animator's update.
    animator->GetBehaviours<Reporter>()[0]->onEnter = [](Animator& self) { self.Owner().DestroyNow(); };
    for (int i = 0; i < 3; ++i) engine.Frame(0.1);
    EXPECT_FALSE(model);
}

TEST_F(AnimatorTest, MistakesAreReportedWithTheirLine) {
    std::vector<std::string> lines;
    const auto before = SetLogSink([&](LogLevel, std::string_view line) { lines.emplace_back(line); });
    const auto clips = ClipSet::Parse(
        "<clips>\n<clip name='a'>\n<move keys='x'/>\n<turn keys='0: 90; 1: 0'/></clip></clips>", "a.xml");
    const auto animator =
        AnimatorController::Parse("<animator>\n<state name='A'>\n<to state='B'/><Nobody/></state></animator>", "b.xml");
    // Put back before the first ASSERT, which would leave the test early while the sink still
    // refers to the local `lines`.
    SetLogSink(before);
    ASSERT_EQ(lines.size(), 3u);
    EXPECT_NE(lines[0].find("a.xml:3"), std::string::npos) << lines[0];
    EXPECT_NE(lines[1].find("b.xml:3"), std::string::npos) << lines[1];
    // The faulty <move> is dropped, while the <turn> after it, with single numbers as keys, is
    // kept. Likewise the state survives its unknown target and unknown behaviour.
    EXPECT_EQ(clips->Find("a")->tracks.size(), 1u);
    EXPECT_EQ(animator->States().size(), 1u);
}

}  // namespace
