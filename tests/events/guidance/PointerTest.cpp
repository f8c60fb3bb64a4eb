#include "city/scene/CityManager.h"
#include "city/scene/FanPopup.h"
#include "city/screen/City.h"
#include "content/AssetManager.h"
#include "engine/render/Camera.h"
#include "events/tutorial/pointer/GuideHighlightMask.h"
#include "events/tutorial/pointer/GuideTextTips.h"
#include "events/tutorial/pointer/MoveHandAnimationLogic.h"
#include "events/tutorial/pointer/TaskMaskUI.h"
#include "gds/InitialGuide.h"
#include "player/PlayerInfoModel.h"
#include "tests/events/guidance/Finger.h"
#include "tests/support/GameTest.h"

namespace {

class PointerTest : public GameTest {
protected:
    PointerTest() { Start(); }
    static GuideManager& Guide() { return *UIManager::GetGuideManager(); }
    static Handle<SceneObject> Piece(std::string_view name) { return Guide().Owner().FindInside(name); }
    static Handle<SceneObject> Element(std::string name, const Handle<SceneObject>& parent, Vector2 size) {
        const auto element = SceneObject::Create(std::move(name), parent);
        element->GetOrAddComponent<UIRect>()->SetSize(size);
        return element;
    }
};

TEST_F(PointerTest, TheHandHidesUnderAConversation) {
    constexpr int kStory = 903;
    const auto isVisible = [] { return Guide().GetGuideTextDesc()->Owner().LocalScale().x > 0; };
    UIManager::OpenMenuUI(UIName::UI_Mail);
    Wait(1);
    Guide().PointAt(&UIManager::GetCurrentUI()->Owner());
    Step();
    EXPECT_TRUE(isVisible());
    UIManager::OpenMenuUI(UIName::UI_ExpeditionPlot, {kStory, /*isStart=*/false, 0});
    Step();
    EXPECT_FALSE(isVisible());
    Tap("Skip");
    Wait(1);
    EXPECT_TRUE(isVisible());
}

TEST_F(PointerTest, FingerAndBubbleStayOnTheScreen) {
    const struct {
        Vector3 place;
        Vector2 finger;
        bool isBubbleAbove;
    } cases[] = {
        {{759, 0, 0}, {1, 1}, true},
        {{760, -340, 0}, {-1, -1}, true},
        {{-940, 480, 0}, {1, 1}, false},
    };
    const auto pointer = Guide().GetGuideTextDesc();
    for (const auto& [place, finger, isBubbleAbove] : cases) {
        SCOPED_TRACE(place.x);
        Guide().InitUiEffect(0, nullptr, false);
        Guide().SetPosition(place, true, false);
        pointer->TextDisplay("Guide.Offices");
        pointer->InitUiEffect();
        EXPECT_EQ(Vector2(pointer->Finger->LocalScale()), finger);
        const auto corners = Piece("Bg")->Rect()->WorldCorners();
        EXPECT_TRUE(corners[0].x > -0.5f && corners[2].x < 1920.5f && corners[2].y < 1080.5f);
        EXPECT_EQ(corners[0].y > Finger::Tip().y, isBubbleAbove);
        EXPECT_EQ(Piece("BgArrow")->LocalScale().y, isBubbleAbove ? 1 : -1);
    }
    pointer->TextDisplay("NA");
    Wait(0.3);
    EXPECT_FALSE(Piece("Bg")->IsActive());
}

TEST_F(PointerTest, TheHandDoesNotLieOnTheNextButtonOfARing) {
    constexpr int kShip = 1;
    TapPlot(kShip);
    Wait(1);
    const auto upgrade = CityManager::GetInstance()->GetFanPopup()->FindButton("City.Upgrade");
    Guide().InitUiEffect(0, upgrade->contentTF, false);
    Guide().SetPosition(Vector3(0), true, false);
    EXPECT_EQ(Vector2(Guide().GetGuideTextDesc()->Finger->LocalScale()), Vector2(1));
}

TEST_F(PointerTest, TheFingerStaysOnWhatItPointsAt) {
    const auto element = Element("sliding in", &Guide().Owner(), {200, 100});
    Guide().PointAt(element);
    element->SetLocalPosition({-300, 120, 0});
    Step(2);
    EXPECT_EQ(Finger::Tip(), Vector2(960 - 300, 540 + 120));

    const auto walker = SceneObject::Create("walker");
    Guide().PointAt(walker);
    walker->SetPosition(CityManager::GetInstance()->GetBuildingObj(1)->Position());
    Step(2);
    EXPECT_LT(glm::distance(Finger::Tip(), Vector2(Camera::Main()->WorldToScreen(walker->Position()))), 1);
}

TEST_F(PointerTest, ObserversHearOfTheEndAndOfOneReport) {
    int steps = 0, reports = 0;
    Guide().SetGuideButtonCheck([&](const GuideManager::Step&) { ++steps; });
    Guide().SetGuideActionOnce([&](const Value&) { ++reports; });
    for (int time = 0; time < 2; ++time) {
        Guide().CheckGuideAction(nullptr);
        Guide().GuideActionOnce(1);
    }
    EXPECT_EQ(steps, 1);
    EXPECT_EQ(reports, 1);
}

TEST_F(PointerTest, SoldierTipsEndWhileTheGameStandsStill) {
    Clock::SetTimeScale(0);
    int ended = 0;
    const auto show = [&](size_t lines) {
        Guide().GuideTeamTips()->TextDisplay(std::vector<std::string>(lines, "Guide.Offices"), &Guide().Owner());
        Guide().GuideTeamTips()->EndAction = [&] { ++ended; };
    };
    show(3);
    Wait(1);
    Tap(Vector2(960, 1070));
    EXPECT_EQ(ended, 0) << "not all lines have been shown";
    Wait(0.7);
    Tap(Vector2(960, 1070));
    EXPECT_EQ(ended, 1);

    show(9);  // more than there is room for
    Wait(6.5);
    EXPECT_EQ(ended, 1);
    Wait(1);
    EXPECT_EQ(ended, 2);
}

TEST_F(PointerTest, TheHighlightReachesEveryEdgeAndOnlyMovesOnceShown) {
    Guide().CheckMaskHight({300, 640, 0});
    Wait(1);
    EXPECT_FLOAT_EQ(Piece("up")->Rect()->Height(), 590);
    EXPECT_FLOAT_EQ(Piece("down")->Rect()->Height(), 790);
    EXPECT_GE(Piece("right")->Rect()->WorldCorners()[2].x, 1920);
    Guide().CheckMaskHight({900, 200, 0});
    EXPECT_NEAR(Piece("center")->Position().y, 200, 0.1);
    EXPECT_FLOAT_EQ(Piece("up")->Rect()->Height(), 590);
    Guide().ClearGuide();
    EXPECT_FALSE(Piece("center"));
}

TEST_F(PointerTest, TheCutOutLetsOnlyItsHoleBeTouched) {
    const auto mask = Element("cut-out", &Guide().Owner(), {4000, 3000})->AddComponent<GuideHighlightMask>();
    mask->arrow = Element("hole", &Guide().Owner(), {200, 100})->Rect();
    Step(2);
    EXPECT_EQ(mask->BuiltMesh().vertices.size(), 16u);
    EXPECT_EQ(mask->BuiltMesh().vertices[4].position, Vector3(-100, 50, 0));
    EXPECT_NE(Canvas::GraphicAt({960 + 99, 540}).Get(), mask.Get());
    EXPECT_EQ(Canvas::GraphicAt({960 + 101, 540}).Get(), mask.Get());
}

TEST_F(PointerTest, TheClickMaskTellsWhichAreaWasHit) {
    const auto mask = AssetManager::Instance()->LoadPrefab("TaskMask")->Instantiate(&Guide().Owner());
    const Handle<UIRect> area = Element("area", mask, {200, 100})->Rect();
    std::vector<bool> hits;
    mask->GetComponent<TaskMaskUI>()->AddClickArea(area);
    mask->GetComponent<TaskMaskUI>()->SetCallBack([&](Handle<UIRect> hit) { hits.push_back(hit == area); });
    for (const float x : {100.0f, 960.0f}) Tap(Vector2(x, 540));
    EXPECT_EQ(hits, (std::vector{false, true}));
}

TEST_F(PointerTest, TheHandDragsOnWhileTheGameStandsStill) {
    Clock::SetTimeScale(0);
    const auto hand = MoveHandAnimationLogic::Create(&Guide().Owner());
    hand->PlayHandAnimation(&Guide().Owner(), {0, 0, -90}, 400);
    Wait(1.9);
    EXPECT_NEAR(Piece("HandImage")->Position().x, 960 + 400, 2);
    Wait(0.2);
    EXPECT_LT(Piece("HandImage")->Position().x, 960 + 200) << "it has begun again";
    hand->OnClick();
    EXPECT_FALSE(hand);
}

TEST_F(PointerTest, AnyTapAfterTheStoryPointerLeadsIntoTheStory) {
    GiveShipLevel(2);
    Restart();
    UIManager::OpenMenuUI("StoryTaskGuide", {Handle(&OvrenTaskManager::GetCity()->Owner())});
    WaitForWindow("StoryTaskGuide");
    Wait(1);  // a window that has just opened by itself takes no touches
    EXPECT_EQ(SceneObject::Find("ef_UI_PointNotice(Clone)")->Parent()->Name(), "Task_ico");
    Wait(0.8);
    Tap(Vector2(960, 540));
    WaitForWindow(UIName::UI_Chapter_fulltips);
    EXPECT_FALSE(SceneObject::Find("ef_UI_PointNotice(Clone)"));
}

}  // namespace
