/*
 * Runs the city scene against the test server and checks what a player would see: the view, tips
 * over buildings, rings of buttons, locks, collecting, and the flight over new land. A test
 * usually gives the player buildings first, calls Start, and then acts through taps, direct calls
 * on the scene, or changes to the server's player that the client has to notice. Results are read
 * from windows, models and scene objects, mostly after a wait, because answers, tweens and camera
 * moves need frames. Scene objects are looked up again after the city is reloaded, since the old
 * city is gone by then.
 */
#include "city/buildings/ship/ShiplevelUpUnlockUI.h"
#include "city/scene/BarrackBuild.h"
#include "city/scene/BlockButtonId.h"
#include "city/scene/BlockButtonModel.h"
#include "city/scene/BlockStatus.h"
#include "city/scene/BuildingKinds.h"
#include "city/scene/ZNRtsCameraController.h"
#include "city/scene/plain/CityGrounds.h"
#include "city/scene/plain/MainPlainExpandAni.h"
#include "city/scene/props/AirPlaneAnimation.h"
#include "city/scene/props/GainRes.h"
#include "city/scene/props/PlotSign.h"
#include "city/scene/props/ShipMenu.h"
#include "city/scene/props/TransportTroopShip.h"
#include "city/screen/City.h"
#include "city/screen/ResourceModel.h"
#include "city/troops/TroopModel.h"
#include "core/AppState.h"
#include "core/CursorManager.h"
#include "core/OvrenEventManager.h"
#include "core/PlayerPreferenceData.h"
#include "core/ZNGameState.h"
#include "engine/device/Device.h"
#include "engine/input/Input.h"
#include "engine/input/TouchRouter.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "engine/tests/Flick.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"
#include "rules/BuffId.h"
#include "rules/TaskKindId.h"
#include "server/city/Buffs.h"
#include "tests/city/CityGame.h"
#include "tests/events/guidance/Finger.h"
#include "tests/support/OnTheMap.h"
#include "ui/windows/UIManager.h"

namespace {

using CitySceneTest = CityGame;

// Whether what a request changes comes after its answer.
class SceneOrderTest : public CityGame, public testing::WithParamInterface<bool> {};
// Every TEST_P below runs twice, with false and with true, and hands the value to
// PushAfterAnswers. Both runs share the same expectations, so the client may not depend on either
// order.
INSTANTIATE_TEST_SUITE_P(Pushes, SceneOrderTest, testing::Bool());

// The same id keys the soldier lists and names the troop in training requests, so trained soldiers
// add to those already there.
constexpr int kLancer = 10101;

TEST_F(CitySceneTest, TheScreensComeBeforeTheBlocks) {
    Start();
    UIManager::LoadSceneForName("MainPlain");
    EXPECT_FALSE(CityManager::GetInstance()) << "the old one is over at once";
    // The instance is asked for first, so that Scene() is only reached once a new city exists.
    // Catching the moment before the screens are finished proves that the next wait sees a real
    // change.
    WaitUntil([] { return CityManager::GetInstance() && !Scene().IsLoadCityFinish(); }, "a new city");
    WaitUntil([] { return Scene().IsLoadCityFinish(); }, "the screens");
    EXPECT_EQ(TopWindow(), UIName::UI_City);
    // The screens are finished but no further frame has run, so not even the ship stands yet. The
    // next Step places the ship alone, and the rampart has to wait for a later frame.
    EXPECT_FALSE(On(kShip));
    Step();
    EXPECT_TRUE(On(kShip));
    EXPECT_FALSE(On(kRampart)) << "one in each frame";
    EXPECT_TRUE(CityManager::FindLand(kPlot)) << "a window may already lead there";
    Step(20);
    EXPECT_FALSE(Sees("freeBuild") || Sees("resourcesText")) << "the main screen appears together with the city";
    WaitFor("freeBuild");
}

TEST_F(CitySceneTest, SnowLiesOnCityAndMapUntilWinterIsOver) {
    constexpr int kWinter = BuffId::OfEvent + 29;
    // The keyword is asked of Material as a whole and not of one object, so the same check serves
    // in the city and on the map.
    const auto hasSnow = [] { return Material::HasKeyword("COVERED"); };
    Start();
    EXPECT_FALSE(hasSnow());
    // The buff lasts 3600 seconds, and Pass(3600) below skips just that span. The trip to the map
    // and back happens in between, while the buff still runs.
    Change([](server::Player& player) { server::StartBuff(player, kWinter, 3600); });
    Wait(2);
    EXPECT_TRUE(hasSnow());
    OnTheMap::FlyOut(*this);
    Wait(2);
    EXPECT_TRUE(hasSnow());
    OnTheMap::FlyHome(*this);
    Pass(3600);
    Wait(2);
    EXPECT_FALSE(hasSnow());
}

TEST_F(CitySceneTest, ANewLineAsksOnceForMailThatHasComeMeanwhile) {
    Start();
    Wait(2);
    // The start already asks for mail, so the count is taken relative to it. Comparing with
    // exactly one more catches a line that asks twice as well as one that doesn't ask.
    const int asked = CountSent(RouteName::GetMailList);
    ASSERT_GT(asked, 0);
    CutConnection();
    WaitUntilOnline();
    Wait(2);
    EXPECT_EQ(CountSent(RouteName::GetMailList), asked + 1);
}

TEST_F(CitySceneTest, AWindowBorrowsTheViewAndGivesItBack) {
    Start();
    const auto camera = ZNRtsCameraController::Instance();
    // This is the place the view must return to in the end, whatever moves it while it is
    // borrowed.
    const Vector3 before = camera->getTransformPosition();
    Scene().SetFoucsBuilding(Scene().GetBuildingObj(kRampart));
    Wait(1);
    EXPECT_LT(glm::distance(camera->getTransformPosition(),
                            Scene().GetBuildingObj(kRampart)->FindChild("CineCamera")->Position()),
              0.01);
    // Moves the view away while the rampart is still the building in focus. Without this the call
    // to CineTransferOnAlive would have no distance to cover and would prove nothing.
    CityManager::FindLand(kRampart)->FoucsBuilding(false);
    Wait(1);
    EXPECT_GT(glm::distance(camera->getTransformPosition(),
                            Scene().GetBuildingObj(kRampart)->FindChild("CineCamera")->Position()),
              1);
    // Takes no building: the scene has to remember the one in focus and bring the view back to its
    // camera.
    Scene().CineTransferOnAlive();
    Wait(1);
    EXPECT_LT(glm::distance(camera->getTransformPosition(),
                            Scene().GetBuildingObj(kRampart)->FindChild("CineCamera")->Position()),
              0.01);
    // Null ends the borrowing. The flight back is still running after 0.5 seconds and over after
    // 0.8, and it ends where the view was before the first focus, not at the last place it
    // visited.
    Scene().SetFoucsBuilding(nullptr);
    Wait(0.5);
    EXPECT_TRUE(Scene().PlayCameraFlag);
    Wait(0.3);
    EXPECT_FALSE(Scene().PlayCameraFlag);
    EXPECT_LT(glm::distance(camera->getTransformPosition(), before), 0.01);
}

TEST_F(CitySceneTest, EitherHalfOfTheRampartAndTheQueueButtonFinishFreeWork) {
    GiveRiches();
    GiveBuilding(kShip, BuildType::Ship, 2);
    Start();
    StartUpgrade(kRampart);
    // The upgrade was started on kRampart, yet the neighbouring block has to show its tip too, and
    // a tap on that block finishes the job of the first.
    EXPECT_EQ(On(kRampart + 1)->GetTipsStatus(), BuildTipsStatus::FreeTime);
    CityManager::FindLand(kRampart + 1)->HandleTap();
    Wait(0.5);
    // A level id is the building type followed by two digits for the level: 202 is type 2 at level
    // 2, and 1701 below is type 17 at level 1.
    EXPECT_EQ(LevelOn(kRampart), 202);

    Ask("CreateBuilding", Msg::CreateBuilding{.blockId = kPlot, .buildId = 1701});
    Tap("freeBuild");
    Wait(0.5);
    EXPECT_EQ(LevelOn(kPlot), 1701);
}

TEST_F(CitySceneTest, ABuildingFinishesItsOwnFreeWork) {
    GiveRiches();
    GiveBuilding(kShip, BuildType::Ship, 2);
    Start();
    StartUpgrade(kRampart);
    // Asks the building itself, past the land and the queue button that the previous test uses.
    // The result has to be the same level id, 202.
    On(kRampart)->UpgradeBuildForFreeTime();
    Wait(0.5);
    EXPECT_EQ(LevelOn(kRampart), 202);
}

TEST_F(CitySceneTest, AHospitalTakesBackItsNews) {
    GiveBuilding(kPlot, BuildType::Hospital, 1);
    Start();
    Change([](server::Player& player) { player.Get<Msg::SoldierList>().WoundedSoldiers = {{kLancer, 5}}; });
    Wait(0.5);
    ASSERT_EQ(On(kPlot)->GetTipsStatus(), BuildTipsStatus::WoundedSolider);
    // The five wounded are still in the soldier list. Only the notice is withdrawn, so the status
    // has to become None without any healing.
    Cast<BuildingHospital>(On(kPlot))->HideFinishTips();
    EXPECT_EQ(On(kPlot)->GetTipsStatus(), BuildTipsStatus::None);
}

TEST_F(CitySceneTest, SomeButtonsLeadToTheSamePlaceAndSomeNowhere) {
    Start();
    // GetClickBuildButtonList returns the action of a button, and the second pair of parentheses
    // runs it at once.
    const auto press = [](int button) { Model<BlockButtonModel>()->GetClickBuildButtonList(button, kShip)(); };
    for (const int button : {BlockButtonId::OutputOfMine, BlockButtonId::FirstTitanGear, BlockButtonId::SecondTitanGear,
                             BlockButtonId::OutputOfAll})
        press(button);
    EXPECT_EQ(TopWindow(), UIName::UI_City);
    for (const int button :
         {BlockButtonId::FirstExpeditions, BlockButtonId::SecondExpeditions, BlockButtonId::ThirdExpeditions}) {
        press(button);
        WaitForWindow(UIName::UI_HeroExplore);
        // Closes the window again, as otherwise the wait for the next button would be satisfied by
        // the window that the previous one opened.
        Back();
    }
}

TEST_F(CitySceneTest, TheSizeOfTheShipDecidesWhatIsThere) {
    Start();
    const auto isShown = [](int type) {
        const Handle<SceneObject> model = SceneObject::Create("model");
        // The check switches whatever object it is given on or off, so a bare one can stand for
        // the model and its active state is the answer.
        CityManager::CheckExpandVisible(*BuildingInfoModel::GetBuildingTypeForId(type), *model);
        return model->IsActive();
    };
    EXPECT_TRUE(isShown(BuildType::Ship));
    EXPECT_FALSE(isShown(BuildType::WarRoom));

    const auto lastArea = [](int shipLevel) {
        const auto area = BlockButtonModel::GetLandBlockCondition(shipLevel);
        // There may be no area at all for a ship level. That case is reported as 0, which is what
        // the first pair below expects for level 0.
        return area ? area->GetUnlockLevel() : 0;
    };
    // Up to level 8 the listed ships get an area of their own level. A ship of level 30 still gets
    // the one of level 17, so a level beyond the last area must not come back empty.
    for (const auto& [ship, area] : {std::pair(0, 0), {1, 1}, {7, 7}, {8, 8}, {30, 17}})
        EXPECT_EQ(lastArea(ship), area) << ship;
}

TEST_F(CitySceneTest, TheCityAroundTheShipChangesWithItsTenthLevel) {
    GiveShipLevel(9);
    Start();
    const auto park = SceneObject::FindComponent<CityGrounds>()->Owner().FindChild("level10");
    EXPECT_FALSE(park->IsActive());
    // The level rises while the city is open, so the park has to appear without the scene being
    // loaded again.
    GiveShipLevel(10);
    Wait(1);
    EXPECT_TRUE(park->IsActive());
}

TEST_F(CitySceneTest, TheEdgesOfTheMainScreenLeaveAndComeBack) {
    Start();
    const auto edge = Scene().GetCityObject()->Owner().FindInside("lower edge");
    const Vector3 before = edge->Position();
    // All three calls fall into one frame, so each tween starts while the one before has hardly
    // begun. The last call has to win, and the edge must leave the screen.
    for (const bool isShown : {false, true, false}) Scene().CityBottomTween(isShown);
    Wait(1.5);
    EXPECT_GT(glm::distance(edge->Position(), before), 50);
    Scene().CityBottomTween(true);
    Wait(2);
    // The edge must come back to its first place. A tween that took its goal from wherever an
    // interrupted one had stopped would miss it.
    EXPECT_LT(glm::distance(edge->Position(), before), 1);
}

TEST_F(CitySceneTest, ThereIsOneTeamOfFighters) {
    Start();
    const auto team = Scene().NpcCombatTeam();
    ASSERT_TRUE(team);
    EXPECT_TRUE(team->IsInside(*Scene().GetArtResourceRoot()));
    // The second request has to return the team made before and not a new one, while the patrol
    // keeps a team of its own.
    EXPECT_EQ(Scene().NpcCombatTeam(), team);
    EXPECT_NE(Scene().NpcPatrolTeam(), team);
}

TEST_F(CitySceneTest, ThePriceInAQuestionFollowsTheWorkUntilItEnds) {
    GiveRiches();
    GiveBuilding(kShip, BuildType::Ship, 9);
    GiveBuilding(kPlot, BuildType::Warehouse, 8);
    Start();
    StartUpgrade(kPlot);
    TapPlot(kPlot);
    Tap("Finish");
    WaitForWindow(UIName::UI_ConfirmPopup);
    // Works out the price anew at each call, from the job as it stands then. Only the copy in
    // first stays fixed, which lets the test tell the old price from the new one.
    const auto price = [] { return std::to_string(Model<JobModel>()->GetMoneyForJobSpeedUp(kPlot)); };
    const std::string first = price();
    EXPECT_TRUE(Sees(first));
    Pass(60);
    EXPECT_NE(price(), first);
    WaitUntil([&] { return Sees(price()); }, "the question to show the new price");
    // An hour outlasts the job. The question then has nothing left to sell and must close by
    // itself, leaving the city on top.
    Pass(3600);
    EXPECT_EQ(TopWindow(), UIName::UI_City);
}

TEST_F(CitySceneTest, SomeBuildingsWaitForAnotherOne) {
    constexpr int kAllianceHall = 10, kWarRoom = 13;
    GiveBuilding(kShip, BuildType::Ship, 13);
    Start();
    const auto tapLock = [&](int block) {
        TapPlot(block);
        // A tap on a lock may start a guide or a camera flight, and while either runs the next tap
        // or a check of the view would come too early.
        WaitUntil([] { return !OvrenTaskManager::IsInGuide() && !Scene().PlayCameraFlag; }, "the view to be free");
    };
    tapLock(kWarRoom);
    EXPECT_TRUE(Sees(Word("Tips.UnlockPrepareBuildFirst", {Word("Building.AllianceHall")})));
    // The client knows by itself that the other building is missing, so it doesn't send a request.
    // It shows the notice and moves the view to the alliance hall instead.
    EXPECT_EQ(CountSent(RouteName::BuildingTypeUnlock), 0);
    EXPECT_LT(glm::distance(ZNRtsCameraController::Instance()->GetCameraFocus(),
                            Scene().GetBuildingObj(kAllianceHall)->Position()),
              3);
    // The order matters: the hall is opened first, and only then can the same tap that failed
    // above open the war room.
    for (const int block : {kAllianceHall, kWarRoom}) {
        tapLock(block);
        EXPECT_FALSE(On(block)->IsLockedState());
    }
}

TEST_F(CitySceneTest, TheRingGoesWithTheJobThatItIsAbout) {
    GiveRiches();
    Start();
    TapPlot(kShip);
    EXPECT_TRUE(Sees("Upgrade"));
    StartUpgrade(kShip);
    // Brings up the ring again, now for the running job. It therefore offers Finish where it
    // offered Upgrade before.
    CityManager::FindLand(kShip)->ShowFanPopButton();
    WaitFor("Finish");
    // The upgrade ends within these seconds, so the ring about it must disappear without a tap.
    Pass(20);
    EXPECT_FALSE(Scene().GetFanPopup()->IsShow());
}

TEST_F(CitySceneTest, ALockedBuildingHasNoRingUntilItIsOpened) {
    GiveBuilding(kShip, BuildType::Ship, 2);
    Start();
    ASSERT_TRUE(On(kLaboratory)->IsLockedState());
    // Goes straight to the click handler, past the tap that would open the lock, to show that the
    // handler itself keeps the ring away.
    CityManager::FindLand(kLaboratory)->ClickBlockBuild();
    EXPECT_FALSE(Scene().GetFanPopup()->IsShow());
    ExpectError("error code");
    // Only the next request is refused, so the first tapLock leaves the building locked and the
    // second one opens it. The error has to be announced beforehand because the refusal reports
    // it.
    RefuseNext("BuildingTypeUnlock", 1002);
    const auto tapLock = [&] {
        TapPlot(kLaboratory);
        WaitUntil([] { return !OvrenTaskManager::IsInGuide() && !Scene().PlayCameraFlag; },
                  "the building to have shown itself");
    };
    tapLock();
    EXPECT_TRUE(On(kLaboratory)->IsLockedState());
    tapLock();
    EXPECT_FALSE(On(kLaboratory)->IsLockedState());

    std::string heard;
    On(kLaboratory)
        ->SetAnimatorState(
            BaseBuilding::BuildStateName::Unlocking, [&] { heard += "start "; }, [&] { heard += "end"; });
    // The first callback runs when the animation begins and the second when it is over. After one
    // second only "start " may have been heard, and after six seconds both, each of them once.
    Wait(1);
    EXPECT_EQ(heard, "start ");
    Wait(5);
    EXPECT_EQ(heard, "start end");
}

TEST_F(CitySceneTest, ABuildingThatIsOpenedAwakesBeforeAnythingElseIsTouched) {
    GiveBuilding(kShip, BuildType::Ship, 2);
    Start();
    TapPlot(kLaboratory);
    Wait(1.5);
    ASSERT_TRUE(On(kLaboratory)->IsWaking());
    // Taps the point on the screen where the mail button lies. While the building awakes the tap
    // must be swallowed, so the city is still the top window afterwards.
    Tap(Find("Mail")->Rect()->LocalToScreen({0, 0}));
    Wait(0.5);
    EXPECT_EQ(TopWindow(), UIName::UI_City);
    WaitUntil([] { return !OvrenTaskManager::IsInGuide() && !Scene().PlayCameraFlag; }, "the end of it");
    EXPECT_FALSE(On(kLaboratory)->IsLockedState() || On(kLaboratory)->IsWaking());
}

TEST_P(SceneOrderTest, ABuildingThatIsOpenedTellsAtOnceWhatWaitsInIt) {
    constexpr int kHeroesHall = 11;
    GiveBuilding(kShip, BuildType::Ship, 3);
    Start();
    PushAfterAnswers(GetParam());
    ASSERT_TRUE(On(kHeroesHall)->IsLockedState());
    TapPlot(kHeroesHall);
    WaitUntil([] { return !OvrenTaskManager::IsInGuide() && !Scene().PlayCameraFlag; }, "the building to be open");
    // Nothing is waited for between the end of the guide and this check. The tip must already be
    // there, whichever of answer and push came first.
    EXPECT_EQ(On(kHeroesHall)->GetTipsStatus(), BuildTipsStatus::HeroRecall);
}

TEST_F(CitySceneTest, TheMouseShowsWhatCanBeTapped) {
    Start();
    const auto pointAt = [&](Vector2 place) {
        // Moves the pointer without pressing, and the short wait gives the cursor frames in which
        // to follow. A plot must turn it into a hand, and a place near the corner back into an
        // arrow.
        Input::Current().PutPointer(place);
        Wait(0.2);
        return SceneObject::FindComponent<CursorManager>()->Shown();
    };
    const auto plot = Scene().GetMainPlainLandByBlockId(22);
    EXPECT_EQ(pointAt(Vector2(Camera::Main()->WorldToScreen(plot->Owner().Position()))), "hand");
    EXPECT_EQ(pointAt({5, 5}), "arrow");
}

TEST_P(SceneOrderTest, ClosedLandOpensWhenTheShipIsLargeEnough) {
    GiveRiches();
    GiveBuilding(kShip, BuildType::Ship, 2);
    Start();
    PushAfterAnswers(GetParam());
    // This land needs a ship of level 3 and the player has level 2, so the tap only names the
    // level that is missing. Block 25 is open to the same ship.
    TapPlot(105);
    WaitFor(Word("Tips.UnLockShipLevel", {3}));
    const auto barrier = Scene().GetBlockStatus(25);
    TapPlot(25);
    Tap(Word("Btn.Open"));
    Wait(2.5);
    // The handle turns empty once the object it refers to is destroyed, so this proves that the
    // barrier is gone and not merely hidden.
    EXPECT_FALSE(barrier);
    // Opening block 25 opens block 24 with it. The answer and the push both report the change, and
    // a client that placed a board for each of them would leave two children here.
    for (const int block : {24, 25})
        EXPECT_EQ(CityManager::FindLand(block)->BuildingNode->Children().size(), 1) << "one board";
    TapPlot(24);
    WaitForWindow(UIName::UI_ChooseBuilding_win);
}

TEST_F(CitySceneTest, AFingerThatStopsTheCityTapsNoBuilding) {
    Start();
    const auto isOpen = [] { return Scene().GetFanPopup()->IsShownAround(kShip); };
    Swipe(Screen::Size() / 2.f, {-150, 0});
    // Comes while the city still glides from the swipe, so the touch is used up by stopping it.
    // The same tap on the city at rest opens the ring below.
    TapObject(&CityManager::FindLand(kShip)->Owner());
    Wait(0.5);
    EXPECT_FALSE(isOpen());
    TapPlot(kShip);
    EXPECT_TRUE(isOpen());
}

TEST_F(CitySceneTest, AFingerOnABubbleStopsTheCityAndTheNextOneCollects) {
    GiveBuilding(kMine, BuildType::MineralFactory, 5);
    Start();
    const auto camera = ZNRtsCameraController::Instance();
    camera->FocusAtLocation(CityManager::FindLand(kMine)->Owner().Position(), 0);
    Wait(2);
    Change([](server::Player& player) {
        for (const auto& mine : player.Get<Msg::ResourceBuildingInfoList>().infos) mine->count = 100000;
    });
    // The counts were changed on the server, so they have to reach the client before the bubbles
    // are refreshed, or there would be no bubble to touch.
    Settle();
    Scene().RefreshAllBuildTips();
    Flick(Screen::Size() / 2.f, {-300, 0}, frameTime);
    const auto bubble = On(kMine)->buildingTips;
    // Bubbles belong to the interface, so their position is already a point on the screen and
    // needs no camera to convert it.
    Input::Current().PutTouch(0, TouchPhase::Began, Vector2(bubble->tips->Owner().Position()));
    Step();
    // Taken in the frame after the touch began. The comparison below is exact, so even a small
    // rest of the glide would show.
    const Vector3 stopped = camera->getTransformPosition();
    Wait(0.1);
    Input::Current().PutTouch(0, TouchPhase::Ended, Input::Current().PointerPosition());
    Wait(0.1);
    EXPECT_EQ(camera->getTransformPosition(), stopped);
    EXPECT_FALSE(bubble->IsShowingAmount());
    // The drag begins on the bubble, but it has to move the city and leave the resources where
    // they are. Only the plain tap after it collects.
    Drag(Handle(&bubble->tips->Owner()), Screen::Size() / 2.f);
    EXPECT_GT(glm::distance(camera->getTransformPosition(), stopped), 3) << "a drag moves the city";
    EXPECT_FALSE(bubble->IsShowingAmount());
    Tap(Handle(&bubble->tips->Owner()));
    EXPECT_TRUE(bubble->IsShowingAmount());
}

TEST_F(CitySceneTest, ABubbleDoesNotSlipAwayWhileTheCameraReturnsFromABuilding) {
    GiveBuilding(kMine, BuildType::MineralFactory, 5);
    GiveBuilding(kPlot, BuildType::Assault, 1);
    Start();
    Change([](server::Player& player) {
        for (const auto& mine : player.Get<Msg::ResourceBuildingInfoList>().infos) mine->count = 100000;
    });
    Settle();
    Scene().RefreshAllBuildTips();
    const Vector3 plot = CityManager::FindLand(kPlot)->Owner().Position();
    // Looks at the point halfway between the two blocks, so that the plot to tap and the bubble of
    // the mine can both be reached from one view.
    ZNRtsCameraController::Instance()->FocusAtLocation(
        Lerp(plot, CityManager::FindLand(kMine)->Owner().Position(), 0.5f), 0);
    Wait(2);
    Choose(kPlot, "Train");
    Press("Escape");
    WaitForWindow(UIName::UI_City);
    // Leaving the training window sends the camera back, which moves the bubble across the screen
    // under a resting finger. The press lasts 0.6 seconds and must still count for the bubble it
    // began on.
    Hold(Handle(&On(kMine)->buildingTips->tips->Owner()), 0.6);
    EXPECT_TRUE(On(kMine)->buildingTips->IsShowingAmount());
}

TEST_F(CitySceneTest, FromAfarNeighbouringMinesShareOneIconThatCollectsFromAll) {
    GiveShipLevel(12);
    for (const int block : {kMine, kNextMine}) GiveBuilding(block, BuildType::MineralFactory, 5);
    Start();
    Change([](server::Player& player) {
        for (const auto& mine : player.Get<Msg::ResourceBuildingInfoList>().infos) mine->count = 100000;
    });
    Settle();
    Scene().RefreshAllBuildTips();
    const auto icon = [](int block) { return Handle(&On(block)->buildingTips->tips->Owner()); };
    // An icon that gives way to its neighbour shrinks and isn't removed, so its scale tells
    // whether the player sees it.
    const auto isSeen = [&](int block) { return icon(block)->LocalScale().x > 0.5f; };
    const auto lookFrom = [](float distance) {
        ZNRtsCameraController::Instance()->FocusAtLocation(CityManager::FindLand(kMine)->Owner().Position(), distance);
    };
    lookFrom(24);
    Wait(2);
    EXPECT_TRUE(isSeen(kMine) && isSeen(kNextMine));
    // From 24 both mines keep their icons, while from 60 only the first does. A tap on that one
    // has to collect from both.
    lookFrom(60);
    Wait(2);
    EXPECT_TRUE(isSeen(kMine) && !isSeen(kNextMine));
    Tap(icon(kMine));
    EXPECT_TRUE(On(kMine)->buildingTips->IsShowingAmount() && On(kNextMine)->buildingTips->IsShowingAmount());
}

TEST_F(CitySceneTest, TheViewStopsAtOnceAtTheEdgeOfTheLand) {
    Start();
    // Ten flicks to the same side carry the view to the edge. There the glide has to end at once,
    // although the last flick was only a tenth of a second ago.
    for (int flick = 0; flick < 10; ++flick) {
        Flick(Screen::Size() / 2.f, {-400, 0}, frameTime);
        Wait(0.1);
    }
    EXPECT_FALSE(TouchRouter::IsSceneGliding()) << "a tap there would only stop the view";
}

TEST_F(CitySceneTest, AFlickMovesTheCityAsFarHoweverFewFramesItGets) {
    Start();
    const auto camera = ZNRtsCameraController::Instance();
    const Vector3 before = camera->getTransformPosition();
    const auto flickWith = [&](double frame, double start) {
        // Each run starts from the same place, so the distances can be compared. The wait
        // afterwards lets the glide count as part of the way.
        camera->setTransformPosition(before);
        Flick(Screen::Size() / 2.f, {-200, 0}, frame, start);
        Wait(1);
        return glm::distance(camera->getTransformPosition(), before);
    };
    // Calls flickWith with frames of different length and expects about the same distance from
    // each.
    ExpectAsFarHoweverFewFrames(flickWith, 5);
}

TEST_F(CitySceneTest, NamesAreShownWhileTheCityIsDraggedAlsoInTheTutorial) {
    Start();
    const auto camera = ZNRtsCameraController::Instance();
    const auto name = [] { return On(kShip)->buildingTips->Owner().FindChild("nameGo")->IsActive(); };
    Model<PlayerInfoModel>()->InOpeningFtue = true;
    ZNDragEvent drag;
    drag.Phase = GesturePhase::InProgress;
    // The gesture goes directly to the camera, so no touch has to find its way through the screen
    // while the opening tutorial is on.
    camera->HandleGesture(drag);
    EXPECT_TRUE(name());
    drag.Phase = GesturePhase::End;
    camera->HandleGesture(drag);
    EXPECT_FALSE(name());
}

TEST_F(CitySceneTest, WhatIsCollectedFliesAwayAndTheBubbleFollows) {
    GiveBuilding(kMine, BuildType::MineralFactory, 5);
    Start();
    Change([](server::Player& player) {
        for (const auto& mine : player.Get<Msg::ResourceBuildingInfoList>().infos) mine->count = 100000;
    });
    Settle();
    Scene().RefreshAllBuildTips();
    const auto mine = On(kMine);
    const int64_t before = Model<ResourceModel>()->GetResourceForType(1);
    // A shake of 2 is too weak and one of 2.1 is enough. The 0 between them returns the device to
    // rest, so the last value counts as a new shake of its own.
    for (const auto& [shake, isEnough] : {std::pair(2.f, false), {0.f, false}, {2.1f, true}}) {
        Device::Current().ownAcceleration.x = shake;
        Step();
        EXPECT_EQ(mine->buildingTips->IsShowingAmount(), isEnough) << shake;
    }
    // After 0.8 seconds the amount is still shown, and after 1.4 both the flying pieces and the
    // bubble have gone. The bubble may not vanish first.
    Wait(0.8);
    EXPECT_TRUE(mine->buildingTips) << "the amount stays until all of it has arrived";
    Wait(0.6);
    EXPECT_TRUE(SceneObject::FindComponents<GainRes>().empty());
    EXPECT_FALSE(mine->buildingTips);
    EXPECT_GT(Model<ResourceModel>()->GetResourceForType(1), before);
}

TEST_F(CitySceneTest, ALongShakeShowsOnceWhatItCollects) {
    for (const int mine : {kMine, kNextMine}) GiveBuilding(mine, BuildType::MineralFactory, 5);
    Start();
    Change([](server::Player& player) {
        for (const auto& mine : player.Get<Msg::ResourceBuildingInfoList>().infos) mine->count = 100000;
    });
    Settle();
    Scene().RefreshAllBuildTips();
    // Three shakes within a quarter of a second. Only the first finds something to collect, and
    // the others must not replace the amounts shown or send more pieces flying.
    for (const float shake : {3, 0, 3, 0, 3}) {
        Device::Current().ownAcceleration.x = shake;
        Wait(0.05);
    }
    for (const int mine : {kMine, kNextMine}) EXPECT_EQ(On(mine)->buildingTips->resourceNum->GetText(), "100000");
    // Two full mines with ten pieces each give 20. A second collection would raise the number.
    EXPECT_EQ(SceneObject::FindComponents<GainRes>().size(), 20) << "ten for each full mine";
}

TEST_F(CitySceneTest, WithoutAConnectionNothingIsCollected) {
    GiveRiches();
    GiveBuilding(kMine, BuildType::MineralFactory, 5);
    GiveBuilding(kPlot, BuildType::Assault, 1);
    Start();
    Ask<Msg::TrainTroopsResult>("TrainTroops", Msg::TrainTroops{.blockId = kPlot, .troopId = kLancer, .count = 5});
    // One hour ends the training and lets the mine fill, so both buildings offer something before
    // the server stops.
    Pass(3600);
    StopServer();
    Wait(0.5);
    AllowError("error code");
    TapPlot(kMine);
    EXPECT_TRUE(SceneObject::FindComponents<GainRes>().empty());
    EXPECT_EQ(On(kMine)->GetTipsStatus(), BuildTipsStatus::CollectResource);
    EXPECT_TRUE(Scene().IsCollectByBlockId(kMine)) << "the next tap collects, and doesn't open the ring of buttons";
    TapPlot(kPlot);
    // The soldiers stay in the building as well: no transport starts, and the tip still says that
    // the training is finished.
    EXPECT_FALSE(SceneObject::FindComponent<AirPlaneAnimation>());
    EXPECT_EQ(On(kPlot)->GetTipsStatus(), BuildTipsStatus::FinishTrain);
}

TEST_F(CitySceneTest, NewSoldiersAreFlownToAFleetThatFitsTheArmy) {
    GiveRiches();
    GiveBuilding(kPlot, BuildType::Assault, 1);
    Start();
    // Pairs of army size and expected ships. The fleet stops growing at 6, which 40,000 soldiers
    // already reach, and it shrinks again with the army. The last pair also matters below, as it
    // leaves one lancer behind.
    const std::pair<int, size_t> armies[] = {{0, 0}, {50, 2}, {40'000, 6}, {1'000'000, 6}, {1, 1}};
    for (const auto& [soldiers, ships] : armies) {
        Change([count = soldiers](server::Player& player) {
            player.Get<Msg::SoldierList>().soldiers = {{kLancer, count}};
        });
        Wait(0.2);
        EXPECT_EQ(Scene().GetTransportTroopShips().size(), ships) << soldiers;
    }
    const auto training =
        Ask<Msg::TrainTroopsResult>("TrainTroops", Msg::TrainTroops{.blockId = kPlot, .troopId = kLancer, .count = 5});
    EXPECT_EQ(On(kPlot)->GetTipsStatus(), BuildTipsStatus::TimeProgress);
    // Two seconds beyond the training time the server gave, so that the end has certainly been
    // noticed.
    Pass(training.time + 2);
    ASSERT_EQ(On(kPlot)->GetTipsStatus(), BuildTipsStatus::FinishTrain);
    CityManager::FindLand(kPlot)->HandleTap();
    const auto plane = SceneObject::FindComponent<AirPlaneAnimation>();
    const Vector3 goal = Scene().GetLastTransportTroopShip()->airplanePosition->Position();
    WaitUntil([&] { return glm::distance(plane->Owner().Position(), goal) < 1; }, "the transport to arrive");
    // The handle becomes empty when the plane is removed, and that is how the test sees the
    // landing.
    WaitUntil([&] { return !plane; }, "it to land");
    // One lancer was left from the last army and five were trained, which makes 6.
    EXPECT_EQ(Model<TroopModel>()->GetAllTroops(), 6);
}

TEST_F(CitySceneTest, ASecondCollectionDoesNotStopTheTransport) {
    GiveBuilding(kPlot, BuildType::Assault, 1);
    Start();
    Change([](server::Player& player) { player.Get<Msg::SoldierList>().soldiers = {{kLancer, 10}}; });
    Wait(0.2);
    const auto barracks = Cast<BarrackBuild>(On(kPlot));
    barracks->GetNewTroops(/*isFromTips=*/true);
    Wait(1);
    // The first plane is still under way at this moment. The second call may neither replace it
    // nor add another.
    barracks->GetNewTroops(/*isFromTips=*/true);
    Step();
    const auto planes = SceneObject::FindComponents<AirPlaneAnimation>();
    EXPECT_EQ(planes.size(), 1u);
    WaitUntil([&] { return !planes.back(); }, "it to have flown and landed");
    // A collection that had merely been put off would start its plane now, after the first has
    // landed.
    Wait(1);
    EXPECT_TRUE(SceneObject::FindComponents<AirPlaneAnimation>().empty());
}

TEST_F(CitySceneTest, AMenuButtonTellsForWhichBuildingsItStands) {
    Start();
    // The button finds its picture and its text through the names given in its attributes. The
    // building type also comes from the markup, and the click passes it to the callback.
    const auto button = Template::Parse(R"(<object class="ShipMenu" buildingType="17" buttonImg="icon" buttonTxt="name">
                                            <image name="icon"/><text name="name"/></object>)",
                                        "menu.xml")
                            ->Instantiate(UIManager::GetMenuRoot())
                            ->GetComponent<ShipMenu>();
    int chosen = 0;
    button->InitData("Stores", "btn_Details", [&](int type) { chosen = type; });
    button->ClickButton();
    EXPECT_EQ(chosen, BuildType::Warehouse);
}

TEST_F(CitySceneTest, NewLandWaitsForAPlayerWhoReadsSomethingElse) {
    Start();
    // Level id 103 makes the ship level 3, whose new land brings up the notice and then the
    // flight.
    Change([](server::Player& player) { server::City(player).SetLevelId(kShip, 103); });
    WaitForWindow(UIName::UI_BaseLevelUp_fulltips);
    Tap("Mail");
    // The flight may not begin as long as the mail is open, however long the player reads. Going
    // back is what releases it.
    Wait(12);
    EXPECT_FALSE(MainPlainExpandAni::IsFlying());
    Back();
    WaitUntil([] { return MainPlainExpandAni::IsFlying(); }, "the flight over new land");
}

TEST_F(CitySceneTest, TheWayToTheAllianceHallFollowsTheFlightOverItsLand) {
    Start();
    Change([](server::Player& player) { server::City(player).SetLevelId(kShip, 104); });
    WaitForWindow(UIName::UI_BaseLevelUp_fulltips);
    Tap("Alliance");
    EXPECT_FALSE(Sees(Word("Plain.Grows"))) << "behind the question";
    Tap(Word("Tips.UnlockBuilding"));
    WaitForWindow(UIName::UI_ShipLevelUp_fulltips);
    Tap("levelText");
    WaitForWindow(UIName::UI_ExpeditionPlot);  // tells what an alliance is
    Tap("Skip");
    WaitUntil([] { return OvrenTaskManager::IsInGuide(); }, "the guide to the hall");
    // The whole way of the finger as one string. The plot comes twice because the hall is still
    // locked: the first tap opens it, and the second leads to its alliance button.
    EXPECT_EQ(Finger::Follow(*this), "plot plot AllianceBtn") << "opens the hall first";
    WaitForWindow(UIName::UI_AllianceNoJoin);
}

TEST_F(CitySceneTest, TheWayToTheAllianceHallWaitsForTheNoticeAboutItsLand) {
    Start();
    Wait(3);
    Change([](server::Player& player) { server::City(player).SetLevelId(kShip, 104); });
    // Long enough for the new level to arrive but too short for the notice. The tap on Alliance
    // therefore comes first, and the guide still has to let the notice appear.
    Wait(0.1);
    Tap("Alliance");
    Tap(Word("Tips.UnlockBuilding"));
    WaitForWindow(UIName::UI_BaseLevelUp_fulltips);
}

// Returns the plots with a golden cross.
std::vector<int> MarkedPlots() {
    std::vector<int> plots;
    // A sign can stand on a plot without its cross, so only an active "wanted" child counts. Each
    // sign needs that child and a MainPlainLand among its parents, as neither is checked for null.
    for (const auto& sign : SceneObject::FindComponents<PlotSign>())
        if (sign->Owner().FindInside("wanted")->IsActive())
            plots.push_back(sign->GetComponentInParents<MainPlainLand>()->blockId);
    return plots;
}

TEST_F(CitySceneTest, ANewBuildingGrowsUntilItsJobEnds) {
    // Hides the shared constant of the same name within this test, so the check, the request and
    // the waits all mean block 21.
    constexpr int kPlot = 21;
    const auto hasHiddenParts = [] {
        return std::ranges::any_of(CityManager::FindBuilding(kPlot)->Owner().GetComponentsInChildren<MeshRenderer>(),
                                   [](const auto& part) {
                                       // A part may have no material, so this is checked before
                                       // the shader is read.
                                       const auto look = part->GetMaterial();
                                       return look && look->shader == "City/Rising";
                                   });
    };
    Start();
    ASSERT_EQ(Ask("CreateBuilding", Msg::CreateBuilding{.blockId = kPlot, .buildId = 1201}).errorCode, 0);
    // The answer to the request doesn't mean that the job is already in the model, so the test
    // waits for it before looking at the building.
    WaitUntil([] { return bool(Model<JobModel>()->GetJobOperationByBlockId(kPlot)); }, "the job");
    Wait(1);
    EXPECT_TRUE(hasHiddenParts());
    WaitUntil([] { return !Model<JobModel>()->GetJobOperationByBlockId(kPlot); }, "the end of the job");
    Wait(1.5);
    EXPECT_FALSE(hasHiddenParts());
}

TEST_F(CitySceneTest, BuildersCheerOnlyAboutFinishedWork) {
    const auto isCheered = [] {
        const auto confetti = CityManager::FindLand(kMine)->Owner().FindInside("confetti");
        // The confetti may not exist before the first cheer, and that counts as no cheer.
        return confetti && confetti->IsActive();
    };
    GiveRiches();
    GiveBuilding(kShip, BuildType::Ship, 12);
    GiveBuilding(kMine, BuildType::MineralFactory, 9);
    Start();
    StartUpgrade(kMine);
    Choose(kMine, "Details");
    // Cancelling also makes the job vanish, just as finishing does. The builders must tell the two
    // apart and can't cheer merely because the job is gone.
    Tap("cancelUpgradeGo");
    Tap("normalGroup");
    WaitUntil([] { return !JobOn(kMine); }, "the end of the job");
    Wait(0.4);
    EXPECT_FALSE(isCheered());
    BackToMainScreen();
    StartUpgrade(kMine);
    // Skips to one second before the end, so the job finishes while the city is running. The wait
    // of 0.4 seconds afterwards matches the one after the cancelled job.
    Pass(JobOn(kMine)->TimeLeft() - 1);
    WaitUntil([] { return !JobOn(kMine); }, "the new level");
    Wait(0.4);
    EXPECT_TRUE(isCheered());
}

TEST_F(CitySceneTest, TheGoldenCrossMarksThePlotForTheTasksBuilding) {
    Start();
    Wait(1);
    const std::vector<int> marked = MarkedPlots();
    ASSERT_EQ(marked.size(), 1u) << "the first task asks for a mine";
    TapPlot(marked[0]);
    WaitForWindow(UIName::UI_ChooseBuilding_win);
    EXPECT_TRUE(Sees("Metal Mine"));
    BackToMainScreen();
    const Msg::TaskInfo callForHeroes{.TaskId = 3021, .State = 1};
    // Replaces the first task with one that doesn't mark a plot, so the cross of the mine has to
    // disappear and no other may take its place.
    Push(Msg::StoryTasks{.Tasks = {MakeRef<Msg::TaskInfo>(callForHeroes)}, .Chapter = 2});
    Wait(1.5);
    EXPECT_TRUE(MarkedPlots().empty());

    const Msg::TaskInfo tooEarly{.TaskId = 1008, .State = 1};  // asks for a building that needs a larger ship
    Push(Msg::StoryTasks{.Tasks = {MakeRef<Msg::TaskInfo>(tooEarly)}, .Chapter = 2});
    Wait(1.5);
    EXPECT_TRUE(MarkedPlots().empty());
    EXPECT_FALSE(Sees("Main ship level 2 needed")) << "the player hasn't asked for it";
}

// "Go" closes all windows, and with them the notice.
TEST_F(CitySceneTest, ATaskLeadsOnlyAfterTheFlightOverNewLand) {
    Start();
    Change([](server::Player& player) { server::City(player).SetLevelId(kShip, 103); });
    WaitForWindow(UIName::UI_BaseLevelUp_fulltips);
    PlayerPreferenceData::SaveIntToPref("chapter_star_2", 1);  // otherwise the tap would begin that chapter's story
    const Msg::TaskInfo callForHeroes{.TaskId = 3021, .State = 1};
    Push(Msg::StoryTasks{.Tasks = {MakeRef<Msg::TaskInfo>(callForHeroes)}, .Chapter = 2});
    Tap("taskTipsGo");
    WaitForWindow(UIName::UI_ShipLevelUp_fulltips);
    // The window about the new level is still open, so the hand has to wait although the tap on
    // "Go" came long before.
    EXPECT_FALSE(Finger::IsShown());
    Tap("levelText");
    WaitUntil([] { return Finger::IsShown(); }, "the hand on the task's plot");
    EXPECT_TRUE(OvrenTaskManager::IsInGuide());
}

TEST_F(CitySceneTest, TheWayToAMissionFollowsTheFlightOverNewLand) {
    Start();
    Change([](server::Player& player) { server::City(player).SetLevelId(kShip, 103); });
    WaitForWindow(UIName::UI_BaseLevelUp_fulltips);
    PlayerPreferenceData::SaveIntToPref("chapter_star_2", 1);
    const Msg::TaskInfo winMission{.TaskId = 3024, .State = 1};
    Push(Msg::StoryTasks{.Tasks = {MakeRef<Msg::TaskInfo>(winMission)}, .Chapter = 2});
    Tap("taskTipsGo");
    WaitForWindow(UIName::UI_ShipLevelUp_fulltips);
    Tap("levelText");
    // The map opens only after the window about the new level is closed. Opened earlier, it would
    // have covered the flight.
    WaitForWindow(UIName::UI_Expedition);
}

TEST_F(CitySceneTest, ATapOnGoJustBeforeTheFlightWaitsForItsEnd) {
    constexpr int kFirstMission = 101;
    Start();
    Change([](server::Player& player) { server::City(player).SetLevelId(kShip, 103); });
    WaitForWindow(UIName::UI_BaseLevelUp_fulltips);
    // Starts the guide directly, without a tap on the task, so that Escape can close the notice
    // before the guide has taken its first step.
    OvrenTaskManager::Instance()->StarGuideTask({kFirstMission, 1}, TaskKindId::WinMission, 0);
    Press("Escape");  // closes the notice before the first step
    ASSERT_TRUE(MainPlainExpandAni::IsFlying());
    Wait(2);
    EXPECT_EQ(TopWindow(), UIName::UI_City) << "no map covers the new land";
    WaitForWindow(UIName::UI_ShipLevelUp_fulltips);
    Tap("levelText");
    WaitForWindow(UIName::UI_Expedition);
}

TEST_F(CitySceneTest, AFlightShowsNewLandAndThenWhatTheLevelOpens) {
    constexpr int kHeroesHall = 11, kMonument = 14;  // on the land of the first stage, and of the second
    Start();
    Change([](server::Player& player) { server::City(player).SetLevelId(kShip, 103); });
    WaitForWindow(UIName::UI_BaseLevelUp_fulltips);
    Press("Escape");
    EXPECT_TRUE(MainPlainExpandAni::IsFlying()) << "the player has read it";
    Wait(2);
    EXPECT_FALSE(AppState::GameState->TouchEnable()) << "though the main screen has come back below";
    // Pressed in the middle of the flight, Escape must do nothing. In particular it may not bring
    // up a question with two buttons over the new land.
    Press("Escape");
    Wait(0.5);
    EXPECT_FALSE(UIManager::IsHasBaseUi(UIName::UI_ConfirmPopupWithTwoButton));
    EXPECT_FALSE(UIManager::GetHUDRoot()->IsActive());
    WaitFor(Word("Tips.NewBuilding"));
    Tap("levelText");
    WaitForWindow(UIName::UI_City);
    EXPECT_TRUE(UIManager::GetHUDRoot()->IsActive());
    EXPECT_TRUE(On(kHeroesHall));
    // The flight covers the land of the first stage only. The monument belongs to the second, so
    // its plot must stay deaf to taps.
    EXPECT_FALSE(CityManager::FindLand(kMonument)->GetComponent<BoxCollider>()->IsEnabled());
    EXPECT_FALSE(Model<BuildingInfoModel>()->IsUpdateBuilding(BuildType::Ship));
}

TEST_F(CitySceneTest, APlayerWhoLeavesTheCityDuringAFlightKeepsControl) {
    Start();
    const auto reload = [&] {
        UIManager::LoadSceneForName("MainPlain");
        WaitUntil([] { return bool(CityManager::GetInstance()); }, "a new city");
        WaitUntil([] { return Scene().IsFilled(); }, "all of it");
        // Touch and the main display are switched off during a flight and belong to no single
        // city. If the city ends in mid-flight, something still has to switch them on again, or
        // the next city would start without them.
        EXPECT_TRUE(AppState::GameState->TouchEnable());
        EXPECT_TRUE(UIManager::GetHUDRoot()->IsActive());
    };
    // The very small speed keeps this flight going until the city is left, so the reload is sure
    // to interrupt it.
    ZNRtsCameraController::Instance()->FocusAtLocation({20, 0, 20}, 26, {}, true, /*speedMultiplier=*/0.01f);
    EXPECT_FALSE(AppState::GameState->TouchEnable());
    reload();

    Change([](server::Player& player) { server::City(player).SetLevelId(kShip, 103); });
    WaitUntil([] { return MainPlainExpandAni::IsFlying(); }, "the flight over new land");
    // Level 3 is the one that id 103 just set. With its news marked as seen the new city needn't
    // tell it again, so control found missing after the reload can only be left over from the
    // interrupted flight.
    ShiplevelUpUnlockUI::MarkSeen(3);
    reload();
}

}  // namespace
