#include "debug/tools/TestHUD.h"

#include "content/AssetManager.h"
#include "ui/windows/UIManager.h"
#include "world/map/TaggedName.h"
#include "world/map/huds/SimpleHUD.h"

BIND(TestHUD, alliaceName, cityName, color, gameDataType, lev, hud, OnApply)

void TestHUD::OnStart() {
    if (const auto label = AssetManager::Instance()->LoadPrefab("OvrenHUD", AssetManager::Model_ParentPrefab_Path))
        hud = label->Instantiate(UIManager::GetHUDRoot())->GetComponent<SimpleHUD>();
    if (!hud) return;
    hud->target = &Owner();
    SetHUDInfo();
}

void TestHUD::OnApply() { SetHUDInfo(); }

void TestHUD::SetHUDInfo() {
    if (!hud) return;
    hud->Owner().SetActive(false);
    hud->Owner().SetActive(true);
    if (gameDataType == GameDataType::Chapter_Main_City) hud->SetPlayerInfo(TaggedName(alliaceName, cityName), lev);
    if (gameDataType == GameDataType::Resource || gameDataType == GameDataType::World_Monster) hud->SetLevel(lev);
    if (gameDataType == GameDataType::Resource && color != Color()) hud->SetFlag(color);
}
