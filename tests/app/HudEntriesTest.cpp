#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/CityManager.h"
#include "city/scene/MainPlainLand.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "tests/support/GameTest.h"
#include "tests/support/OnTheMap.h"
#include "ui/text/LocalizationMgr.h"

using HudEntriesTest = GameTest;

TEST_F(HudEntriesTest, FromTheMapTheAllianceButtonLeadsToTheClosedHall) {
    GiveShipLevel(8);
    Start();
    const auto buildings = Model<BuildingInfoModel>();
    ASSERT_FALSE(buildings->GetUnlockStateByBuildType(BuildType::WarShip));
    OnTheMap::FlyOut(*this);
    Tap("Alliance");
    Tap(Word("Tips.UnlockBuilding"));
    WaitUntil([] { return CityManager::GetInstance() && CityManager::GetInstance()->IsLoadCityFinish(); }, "the city");
    Wait(3);
    const auto plot =
        CityManager::GetInstance()->GetMainPlainLandByBlockId(buildings->GetBlockIdByType(BuildType::WarShip));
    const Vector2 seenAt(Camera::Main()->WorldToScreen(plot->Owner().Position()));
    EXPECT_LT(glm::distance(seenAt, Screen::Size() / 2.0f), 100);
}
