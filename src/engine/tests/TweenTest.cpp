#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/motion/TweenAnimation.h"

namespace {

class TweenTest : public testing::Test {
protected:
    TweenTest() { Clock::SetManual(1000); }
    void Note(const std::string& what) { notes.push_back(what); }
    std::vector<std::string> Take() { return std::exchange(notes, {}); }
    using Notes = std::vector<std::string>;
    auto Says(std::string what) {
        return [this, what = std::move(what)] { Note(what); };
    }

    Engine engine;
    std::vector<std::string> notes;
    Handle<SceneObject> box = SceneObject::Create("box");
};

TEST_F(TweenTest, MovesFromWhereItsTargetStandsAtTheFirstStep) {
    auto move = Tweener::Move(box, {10, 0, 0}, 1).SetEase(Ease::Linear).SetDelay(0.5f).OnComplete(Says("there"));
    box->SetPosition({2, 0, 0});
    engine.Frame(0.4);
    EXPECT_EQ(box->Position().x, 2);
    engine.Frame(0.6);
    EXPECT_NEAR(box->Position().x, 6, 1e-4);
    for (int i = 0; i < 5; ++i) engine.Frame(0.1);
    EXPECT_EQ(box->Position().x, 10);
    EXPECT_EQ(Take(), (Notes{"there"}));
    EXPECT_FALSE(move.IsActive());
    move.Restart();
    engine.Frame(0.1);
    EXPECT_EQ(box->Position().x, 10);
}

TEST_F(TweenTest, ATimeOfNothingEndsAtTheNextStepAndNeverInsideTheCall) {
    Tweener::Scale(box, 3, 0).OnComplete(Says("done"));
    EXPECT_TRUE(Take().empty());
    Clock::SetTimeScale(0);
    engine.Frame(0.1);
    EXPECT_EQ(Take(), (Notes{"done"}));
    EXPECT_EQ(box->LocalScale().y, 3);
}

TEST_F(TweenTest, GameTimeStandsStillWhileRealTimeGoesOn) {
    Tweener::MoveX(box, 10, 1).SetEase(Ease::Linear);
    Tweener::MoveY(box, 10, 1).SetEase(Ease::Linear).SetRealTime();
    Clock::SetTimeScale(0);
    engine.Frame(0.5);
    EXPECT_NEAR(box->Position().x, 0, 1e-4);
    EXPECT_NEAR(box->Position().y, 5, 1e-4);
}

TEST_F(TweenTest, EndsSilentlyWithItsTarget) {
    auto move = Tweener::MoveX(box, 10, 1).OnComplete(Says("there")).OnStep(Says("step"));
    engine.Frame(0.1);
    box->DestroyNow();
    EXPECT_FALSE(move.IsActive());
    Take();
    engine.Frame(2);
    EXPECT_TRUE(Take().empty());
    EXPECT_THROW(Tweener::MoveX(box, 1, 1), NullReference);
}

TEST_F(TweenTest, LoopsRestartTurnBackOrGoOn) {
    const auto at = [&](LoopKind kind, double time) {
        box->SetPosition({0, 0, 0});
        const auto tween = Tweener::MoveX(box, 4, 1).SetEase(Ease::Linear).SetLoops(-1, kind);
        engine.Frame(time);
        tween.Kill();
        return box->Position().x;
    };
    EXPECT_NEAR(at(LoopKind::Restart, 2.25), 1, 1e-4);
    EXPECT_NEAR(at(LoopKind::Yoyo, 1.25), 3, 1e-4);
    EXPECT_NEAR(at(LoopKind::Continue, 2.25), 9, 1e-4);

    box->SetPosition({0, 0, 0});
    Tweener::MoveX(box, 4, 1).SetLoops(2, LoopKind::Yoyo).OnComplete(Says("back"));
    engine.Frame(5);
    EXPECT_EQ(box->Position().x, 0);
    EXPECT_EQ(Take(), (Notes{"back"}));
}

TEST_F(TweenTest, TurnsTheShortestWayOrByTheNumbers) {
    Tweener::RotateLocal(box, {0, -270, 0}, 1).SetEase(Ease::Linear).SetLoops(-1, LoopKind::Continue);
    engine.Frame(0.5);
    EXPECT_NEAR(box->LocalAngles().y, 45, 0.01);
    engine.Frame(2);
    EXPECT_NEAR(box->LocalAngles().y, 225, 0.01);

    const auto other = SceneObject::Create("other");
    Tweener::RotateLocal(other, {0, 0, 360}, 1, Turn::Whole).SetEase(Ease::Linear);
    engine.Frame(0.5);
    EXPECT_NEAR(other->LocalAngles().z, 180, 0.01);

    const auto eye = SceneObject::Create("eye");
    Tweener::LookAt(eye, {5, 0, 0}, 1);
    engine.Frame(1);
    EXPECT_NEAR(eye->Forward().x, 1, 1e-4);
}

TEST_F(TweenTest, JumpsInArcs) {
    Tweener::Jump(box, {8, 0, 0}, 3, 2, 1);
    engine.Frame(0.25);
    EXPECT_NEAR(box->Position().y, 3, 1e-4);
    engine.Frame(0.25);
    EXPECT_NEAR(box->Position().y, 0, 1e-4);
    engine.Frame(1);
    EXPECT_EQ(box->Position(), Vector3(8, 0, 0));
}

TEST_F(TweenTest, CountsExactlyAndEndsWithItsListener) {
    struct Notice : Object {
        void Show(double value) { shown = value; }
        double shown = 0;
    };
    auto notice = std::make_unique<Notice>();
    auto count = Tweener::Count(0, 123456789012.0, 0.5f, notice.get(), &Notice::Show);
    engine.Frame(1);
    EXPECT_EQ(notice->shown, 123456789012.0);
    count = Tweener::Count(0, 1, 5, notice.get(), &Notice::Show);
    engine.Frame(0.1);
    notice.reset();
    engine.Frame(0.1);
    EXPECT_FALSE(count.IsActive());
}

TEST_F(TweenTest, IsSteeredBackAndForth) {
    auto tween = Tweener::MoveX(box, 10, 1).SetEase(Ease::Linear).SetDelay(1).KeepAtEnd();
    tween.OnComplete(Says("end")).OnRewind(Says("begin"));
    engine.Frame(3);
    tween.PlayBackwards();
    engine.Frame(0.25);
    EXPECT_NEAR(box->Position().x, 7.5, 1e-4);
    tween.Pause();
    engine.Frame(1);
    tween.Play();
    engine.Frame(0.25);
    EXPECT_NEAR(box->Position().x, 5, 1e-4);
    engine.Frame(1);
    EXPECT_EQ(Take(), (Notes{"end", "begin"}));

    tween.Restart();  // Restart repeats the delay, too
    engine.Frame(0.5);
    EXPECT_EQ(box->Position().x, 0);
    engine.Frame(1);
    EXPECT_NEAR(box->Position().x, 5, 1e-4);
    tween.Complete();
    EXPECT_EQ(box->Position().x, 10);
    tween.Rewind();
    EXPECT_EQ(box->Position().x, 0);
    EXPECT_EQ(Take(), (Notes{"end", "begin"}));
    tween.Kill();
    tween.Complete();
    EXPECT_TRUE(Take().empty());
}

TEST_F(TweenTest, HandlersMayKillStartAndDestroy) {
    auto other = SceneObject::Create("other");
    Tweener second, killed;
    Tweener::MoveX(box, 1, 0.1f).OnComplete([&] {
        Note("first");
        killed.Kill();
        other->DestroyNow();
        second = Tweener::MoveX(box, 2, 0.1f).OnComplete(Says("second"));
    });
    killed = Tweener::MoveY(box, 5, 0.1f).OnComplete(Says("killed"));
    Tweener::MoveX(other, 5, 0.1f).OnComplete(Says("other"));
    engine.Frame(0.2);
    EXPECT_EQ(Take(), (Notes{"first"}));
    EXPECT_EQ(box->Position().x, 1);
    engine.Frame(0.2);
    EXPECT_EQ(Take(), (Notes{"second"}));

    int rounds = 0;
    Tweener again = Tweener::MoveX(box, 3, 0.1f);
    again.OnComplete([&] {
        if (++rounds < 3) again.Restart();
    });
    for (int i = 0; i < 5; ++i) engine.Frame(0.2);
    EXPECT_EQ(rounds, 3);
    EXPECT_FALSE(again.IsActive());
}

TEST_F(TweenTest, AFailingStepIsLoggedOnceAndEndsItsTween) {
    int lines = 0;
    const auto before = SetLogSink([&](LogLevel, std::string_view) { ++lines; });
    auto tween = Tweener::Count(0, 1, 1, [](double) { Handle<SceneObject>()->Destroy(); });
    Tweener::MoveX(box, 1, 0.2f);
    engine.Frame(0.1);
    engine.Frame(0.1);
    SetLogSink(before);
    EXPECT_EQ(lines, 1);
    EXPECT_FALSE(tween.IsActive());
    EXPECT_EQ(box->Position().x, 1);
}

TEST_F(TweenTest, SequencesKeepTheirOrderEvenInOneLongFrame) {
    const auto play = [&] {
        TweenSequence sequence;
        sequence.Then(Tweener::MoveX(box, 5, 1).OnComplete(Says("a")))
            .With(Tweener::MoveY(box, 1, 2).OnComplete(Says("b")))
            .ThenCall(Says("call"))
            .ThenWait(1)
            .Then(Tweener::MoveX(box, 7, 1).SetEase(Ease::Linear).OnStart(Says("c starts")));
        sequence.OnComplete(Says("all"));
    };
    play();
    engine.Frame(1.5);
    EXPECT_EQ(box->Position().x, 5);
    EXPECT_EQ(Take(), (Notes{"a"}));
    engine.Frame(2);
    EXPECT_NEAR(box->Position().x, 6, 1e-4);
    engine.Frame(0.5);
    const Notes rest{"b", "call", "c starts", "all"};
    EXPECT_EQ(Take(), rest);

    box->SetPosition({0, 0, 0});
    play();
    engine.Frame(10);
    EXPECT_EQ(box->Position(), Vector3(7, 1, 0));
    EXPECT_EQ(Take(), (Notes{"a", "b", "call", "c starts", "all"}));
}

TEST_F(TweenTest, SequencesLoopAndGoBack) {
    TweenSequence sequence;
    sequence.Then(Tweener::MoveX(box, 1, 1).SetEase(Ease::Linear)).ThenCall(Says("half"));
    sequence.Then(Tweener::MoveX(box, 3, 1).SetEase(Ease::Linear));
    sequence.SetLoops(-1);
    engine.Frame(1.5);
    EXPECT_NEAR(box->Position().x, 2, 1e-4);
    engine.Frame(1);
    EXPECT_NEAR(box->Position().x, 0.5, 1e-4);
    engine.Frame(1);
    EXPECT_EQ(Take(), (Notes{"half", "half"}));
    sequence.PlayBackwards();
    engine.Frame(1.25);
    EXPECT_NEAR(box->Position().x, 0.25, 1e-4);
}

TEST_F(TweenTest, AHandlerCanKillTheSequenceThatCallsIt) {
    TweenSequence sequence;
    sequence.Then(Tweener::MoveX(box, 1, 1)).ThenCall([&] { sequence.Kill(); }).ThenCall(Says("never"));
    sequence.OnComplete(Says("never"));
    engine.Frame(5);
    engine.Frame(5);
    EXPECT_TRUE(Take().empty());
}

class TweenListener : public Component {
public:
    void Hear(std::string what) { heard.push_back(what); }
    std::vector<std::string> heard;

private:
    BOUND(TweenListener)
};
BIND(TweenListener, Hear)

TEST_F(TweenTest, TemplatesPlaceTweens) {
    const auto window = Template::Parse(R"xml(
        <object name="Notice"><TweenListener/>
            <object name="Panel" size="100 50" x="20" y="0">
                <TweenAnimation id="1" kind="MoveAnchored" from="20 -300" duration="1" ease="Linear" isAutoPlay="false"
                                complete="Hear('in')" rewind="Hear('out')"/>
                <TweenAnimation id="2" kind="Scale" to="2" delay="0.5" duration="1" ease="Linear"/>
            </object>
            <object name="Star"><TweenAnimation kind="Scale" from="0" to="1" delay="5" duration="1"/></object>
        </object>)xml",
                                        "Notice.xml")
                            ->Instantiate();
    const auto panel = window->FindChild("Panel");
    const auto heard = [&] { return std::exchange(window->GetComponent<TweenListener>()->heard, {}); };
    const auto slide = panel->GetComponent<TweenAnimation>();
    EXPECT_EQ(window->FindChild("Star")->LocalScale().x, 0) << "may be drawn before its first frame";
    engine.Frame(0);
    engine.Frame(1);
    EXPECT_NEAR(panel->LocalScale().x, 1.5f, 0.01f);
    EXPECT_EQ(panel->Rect()->AnchoredPosition(), Vector2(20, 0));

    slide->RestartById("1");
    EXPECT_EQ(panel->Rect()->AnchoredPosition(), Vector2(20, -300));
    engine.Frame(0.5);
    EXPECT_NEAR(panel->Rect()->AnchoredPosition().y, -150, 1);
    engine.Frame(1);
    EXPECT_EQ(panel->Rect()->AnchoredPosition(), Vector2(20, 0));
    EXPECT_EQ(heard(), Notes{"in"});
    slide->PlayBackwards();
    engine.Frame(2);
    EXPECT_EQ(panel->Rect()->AnchoredPosition(), Vector2(20, -300));
    EXPECT_EQ(heard(), Notes{"out"});
}

TEST_F(TweenTest, AnyPropertyCanChange) {
    const auto group = box->AddComponent<CanvasGroup>();
    Tweener::Fade(group, 0, 1).SetEase(Ease::Linear);
    Tweener::Change(
        box, &SceneObject::Layer, [](SceneObject& object, int layer) { object.SetLayer(layer); }, 10, 1)
        .SetEase(Ease::Linear);
    const auto bar = SceneObject::Create("bar")->AddComponent<Slider>();
    Tweener::Slide(bar, 1, 1).SetEase(Ease::Linear);
    const auto text = SceneObject::Create("text")->AddComponent<Text>();
    Tweener::Type(text, "1234567890", 1);
    Tweener::Tint(text, {0, 0, 0, 1}, 1).SetEase(Ease::Linear);
    engine.Frame(0.5);
    EXPECT_NEAR(group->Alpha(), 0.5f, 1e-3);
    EXPECT_NEAR(bar->GetValue(), 0.5, 1e-3);
    EXPECT_EQ(text->GetText(), "12345");
    EXPECT_NEAR(text->GetColor().r, 0.5f, 1e-3);
    EXPECT_EQ(box->Layer(), 5);
}

TEST(TypedTextTest, LettersAppearAndTagsDoNot) {
    const std::string text = "a<color=#FF0000>b\xC3\xA9</color>\xF0\x9F\x98\x80 x < y<quad name=star />!";
    EXPECT_EQ(TypedLength(text), 13u);
    EXPECT_EQ(TypedStart(text, 0), "");
    EXPECT_EQ(TypedStart(text, 2), "a<color=#FF0000>b</color>");
    EXPECT_EQ(TypedStart(text, 4), "a<color=#FF0000>b\xC3\xA9</color>");  // half of a UTF-16 pair isn't shown
    EXPECT_EQ(TypedStart(text, 13), text);
}

TEST(EaseTest, EveryCurveBeginsAndEndsWhereItShould) {
    for (int i = 0; i <= static_cast<int>(Ease::InOutBounce); ++i) {
        const auto ease = static_cast<Ease>(i);
        EXPECT_EQ(Eased(ease, 0), 0) << i;
        EXPECT_EQ(Eased(ease, 1), 1) << i;
        EXPECT_NEAR(Eased(ease, 1e-9), 0, 1e-3) << i;
        EXPECT_NEAR(Eased(ease, 1 - 1e-9), 1, 1e-3) << i;
    }
    EXPECT_NEAR(Eased(Ease::OutQuart, 0.5), 0.9375, 1e-9);
    EXPECT_NEAR(Eased(Ease::InOutCubic, 0.25), 0.0625, 1e-9);
    EXPECT_NEAR(Eased(Ease::OutExpo, 0.2), 0.75, 1e-9);
    EXPECT_GT(Eased(Ease::OutBack, 0.7), 1.05);
}

}  // namespace
