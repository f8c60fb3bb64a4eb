#include "engine/input/TapJudge.h"

#include "engine/input/TouchRouter.h"
#include "engine/tests/UITest.h"

namespace {

std::string clicked;

// Notes its name in `clicked` when it is clicked.
class Clickable : public Component, public PointerHandler {
public:
    std::function<void()> onClick;

    bool HandlesPress() const override { return true; }
    void OnPointerClick(const PointerEvent&) override {
        clicked += Name() + " ";
        if (onClick) onClick();
    }

private:
    BOUND(Clickable)
};
BIND(Clickable)

class TapJudgeTest : public UITest {
protected:
    TapJudgeTest() { clicked.clear(); }
    Handle<Clickable> AddButton(const std::string& name, Rect place) {
        return Add(name, place)->AddComponent<Clickable>();
    }
    std::string Take() { return std::exchange(clicked, {}); }

    TapJudge& judge = TapJudge::Current();
};

TEST_F(TapJudgeTest, WhatMovesUpUnderTheFingerIsNotTapped) {
    const auto row = AddButton("row", {0, 0, 400, 100});
    const auto isTapped = [&] { return !Take().empty(); };
    Down({50, 50});
    judge.NoteGap(row->Owner());
    Up({50, 50});
    EXPECT_FALSE(isTapped()) << "while it is pressed";
    for (const float place : {50, 50, 300, 300}) {
        Tap({place, 50});
        EXPECT_FALSE(isTapped()) << "by a quick tap at " << place;
    }
    engine.Frame(0.4f);
    Tap({50, 50});
    EXPECT_TRUE(isTapped());
}

TEST_F(TapJudgeTest, AMovedRowIsNotTappedEvenIfAnotherFingerComesDown) {
    const auto row = AddButton("row", {0, 0, 100, 100});
    AddButton("elsewhere", {400, 0, 100, 100});
    Down({50, 50});
    judge.NoteGap(row->Owner());
    Down({450, 50}, 1);
    Up({50, 50});
    Up({450, 50}, 1);
    EXPECT_EQ(Take(), "elsewhere ");
}

TEST_F(TapJudgeTest, ADoubleTapThatClosesAWindowReachesNothingBehindIt) {
    AddButton("below", {0, 0, 400, 100});
    const auto window = AddButton("window", {0, 0, 100, 100});
    const auto isTappedAfterwards = [&](Vector2 first, Vector2 second) {
        window->Owner().SetActive(true);
        Step(30);
        Tap(first);
        judge.NoteWindowGone(window->Owner());
        window->Owner().SetActive(false);
        Take();
        Tap(second);
        return Take().find("below") != std::string::npos;
    };
    EXPECT_FALSE(isTappedAfterwards({50, 50}, {130, 60}));
    EXPECT_TRUE(isTappedAfterwards({50, 50}, {200, 50})) << "what lies elsewhere is meant";
    EXPECT_TRUE(isTappedAfterwards({200, 50}, {200, 50})) << "the window has gone by itself";
}

TEST_F(TapJudgeTest, WhatATapHasOrderedOrUsedUpTakesNoFurtherOneUntilThePlayerCanHaveReadIt) {
    AddButton("button", {0, 0, 400, 100});
    constexpr Vector2 kPlace(50, 50), kBeside(200, 50);
    const auto order = [&] { judge.NoteOrder(); };
    const auto orderAndTapAgain = [&] { judge.NoteOrder(), judge.NoteAnswer(), Tap(kPlace); };
    const auto openAndTapAgain = [&] { judge.NoteWindowOpened(), Tap(kPlace); };
    const auto useOne = [&] { judge.NoteOrder(), judge.AllowRepeat(), judge.NoteAnswer(); };
    const auto useSlowly = [&] { judge.NoteOrder(), judge.AllowRepeat(), engine.Frame(0.5), judge.NoteAnswer(); };
    const auto useOneOfMany = [&] { judge.NoteOrder(), judge.AllowRepeat(), Tap(kPlace), judge.NoteAnswer(); };
    const auto openOneOfMany = [&] { useOneOfMany(), judge.NoteWindowOpened(); };
    const auto takeTheLast = [&] { judge.NoteOrder(), judge.NoteAnswer(), judge.NoteUsedUp(); };
    const auto openABox = [&] { takeTheLast(), judge.NoteWindowOpened(); };
    const auto goOn = [&] { judge.NoteOrder(), Tap(kBeside), judge.NoteAnswer(), judge.NoteUsedUp(); };
    const auto orderByItself = [&] { takeTheLast(), order(); };
    const auto orderBeside = [&] { takeTheLast(), Tap(kBeside), order(); };
    const struct {
        const char* what;
        std::function<void()> happens;
        float later;  // seconds until the second tap
        Vector2 place;
        bool isMeant;
    } cases[] = {
        {"ordered, a double tap", order, 0.1f, kPlace, false},
        {"ordered, the next tap", order, 0.4f, kPlace, true},
        {"ordered, the third quick tap", orderAndTapAgain, 0.1f, kPlace, false},
        {"a window has opened, the third quick tap", openAndTapAgain, 0.1f, kPlace, false},
        {"ordered, elsewhere", order, 0.1f, kBeside, true},
        {"one of several used, a double tap", useOne, 0.1f, kPlace, false},
        {"one of several used, the third quick tap", useOneOfMany, 0.1f, kPlace, true},
        {"one of several used slowly, an impatient tap", useSlowly, 0.1f, kPlace, false},
        {"one of several used slowly, the next tap", useSlowly, 0.3f, kPlace, true},
        {"one of several boxes opened, the third quick tap", openOneOfMany, 0.1f, kPlace, false},
        {"used up, the next tap", takeTheLast, 0.6f, kPlace, false},
        {"used up, the next tap after an order of the game itself", orderByItself, 0.6f, kPlace, false},
        {"used up, the one after it", takeTheLast, 1.2f, kPlace, true},
        {"used up, elsewhere", takeTheLast, 0.6f, kBeside, true},
        {"used up, the next tap after an order elsewhere", orderBeside, 0.6f, kBeside, true},
        {"a window shows what was in it", openABox, 0.4f, kPlace, true},
        {"he taps on elsewhere while the answer comes", goOn, 0.1f, kBeside, true},
        {"and back at the first place", goOn, 0.1f, kPlace, true},
    };
    for (const auto& test : cases) {
        engine.Frame(5);
        Tap(kPlace);
        test.happens();
        engine.Frame(test.later);
        Take();
        Tap(test.place);
        EXPECT_EQ(!Take().empty(), test.isMeant) << test.what;
    }
}

TEST_F(TapJudgeTest, QuickTapsUseOneItemEachUntilSomethingElseChanges) {
    constexpr Vector2 kPlace(50, 50);
    int orders = 0;
    const auto button = AddButton("button", {0, 0, 400, 100});
    button->onClick = [&] { ++orders, judge.NoteOrder(), judge.AllowRepeat(), judge.NoteAnswer(); };
    const auto orderSlowly = [&] { judge.NoteOrder(), judge.AllowRepeat(), engine.Frame(0.4f), judge.NoteAnswer(); };
    const auto dragAway = [&] { Down(kPlace), Move({50, 300}), Up({50, 300}); };
    const struct {
        const char* what;
        std::function<void()> happens;
        int orders;  // by two further taps
    } cases[] = {
        {"nothing", [] {}, 2},
        {"the last item is used up", [&] { judge.NoteUsedUp(); }, 0},
        {"another item comes to its place", [&] { judge.NoteGap(button->Owner()); }, 0},
        {"a window opens", [&] { judge.NoteWindowOpened(); }, 0},
        {"the window closes", [&] { judge.NoteWindowGone(button->Owner()); }, 0},
        {"the response is slow", orderSlowly, 0},
        {"the player drags", dragAway, 2},
    };
    for (const auto& test : cases) {
        engine.Frame(5);
        orders = 0;
        for (int tap = 0; tap < 4; ++tap) Tap(kPlace);
        EXPECT_EQ(orders, 3) << "the second tap may be half of a double tap";
        orders = 0;
        test.happens();
        for (int tap = 0; tap < 2; ++tap) Tap(kPlace);
        EXPECT_EQ(orders, test.orders) << test.what;
    }
}

TEST_F(TapJudgeTest, QuickTapsPressNothingInARingThatOpensUnderThem) {
    AddButton("button", {0, 0, 100, 100});
    constexpr Vector2 kPlace(50, 50);
    Tap(kPlace);
    judge.NoteRingOpened();
    for (const char* which : {"second", "third"}) {
        Take();
        engine.Frame(0.1f);
        Tap(kPlace);
        EXPECT_EQ(Take(), "") << which;
        EXPECT_TRUE(TouchRouter::Current().WasIgnored()) << "it is not for the ground below, either";
    }
    engine.Frame(0.5f);
    Tap(kPlace);
    EXPECT_NE(Take(), "");
}

}  // namespace
