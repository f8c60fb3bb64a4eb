/*
 * Fills a main screen for the map with the player's data once, when it opens, and then follows two
 * events: one brings the tile in view, the other hides or shows the bar of tools. The buttons just
 * open other windows, except for the one that leaves for the city.
 */
#include "world/map/WorldMap.h"

#include "app/SceneName.h"
#include "city/troops/TroopModel.h"
#include "core/OvrenUtils.h"
#include "gds/Army.h"
#include "gds/PlayerLevel.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "player/RoleModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/Tween.h"
#include "ui/windows/UIManager.h"
#include "world/map/WorldMapManager.h"

BIND(WorldMap, bottomTweens, PlayerIcon, exp, Limit, PlayerLevel, Fighting, worldPos, ChangeCityScene, OnCollecionList,
     OnJump, OnQuickFind, OpenMiniMap, OpenRoleUI)

namespace {

constexpr int kPowerHundredths = 100;

float FilledPart(int64_t amount, int most) {
    // A limit of 0 or less shows a full bar and avoids a division by zero.
    return most > 0 ? static_cast<float>(amount) / static_cast<float>(most) : 1;
}

}  // namespace

void WorldMap::InitUIData(const Values&) {
    AddEventHandler(EventName::CenterChange, &WorldMap::OnCenterChange);
    AddEventHandler(EventName::WorldMapUI_Bottom, &WorldMap::OnBottomControll);

    const auto model = Model<PlayerInfoModel>();
    const auto player = model->GetPlayerInfo();
    RoleModel::SetHeadImage(PlayerIcon, player->HeadId);
    PlayerLevel->SetText(std::to_string(player->level));
    const auto level = PlayerLevelManager::Instance()->GetDataByID(player->level);
    exp->SetFraction(FilledPart(player->exp, level->GetNeedExp()));
    Limit->SetFraction(
        FilledPart(model->GetStrengthData()->actionPower, ServerConfigManager::Instance()->GetPhysicalLimit()));
    SetPower();
}

void WorldMap::SetPower() {
    int64_t power = 0;
    for (const auto& [id, count] : Model<TroopModel>()->GetTroops())
        if (const auto army = ArmyManager::Instance()->GetDataByID(id); army && count >= 1)
            power += int64_t{count} * army->GetPower();
    // Dividing after the sum keeps the fractions of each kind of soldier: two kinds with 50 each
    // make 1, not 0. The sum has 64 bits because large armies can exceed an int.
    Fighting->SetText(OvrenUtils::GetStrForNumber(power / kPowerHundredths));
}

void WorldMap::OnCenterChange(const Value& tile) {
    // Messages that carry anything but a tile are ignored, as the cast below needs that type.
    if (!tile.Is<Ref<Msg::WPoint>>() || !worldPos) return;
    const auto center = tile.As<Ref<Msg::WPoint>>();
    worldPos->SetText(Word("UI.TileInView", {center->x, center->y}));
}

void WorldMap::OnBottomControll(const Value& hides) {
    hides.As<bool>() ? PlayBottomHideAnimation() : PlayBottomShowAnimation();
}

void WorldMap::PlayBottomHideAnimation() {
    // The exchange sets the flag and returns its old value, so hiding twice plays the animation
    // once. The handle is tested first, so that the flag stays unchanged when there is nothing to
    // animate.
    if (bottomTweens && !std::exchange(isBottomHidden_, true)) bottomTweens->OnLeave();
}

void WorldMap::PlayBottomShowAnimation() {
    // Does nothing unless the bar was hidden before, so the first call after opening plays no
    // animation.
    if (bottomTweens && std::exchange(isBottomHidden_, false)) bottomTweens->OnEnter();
}

// LevelWorld goes along as a callback and gets the model by itself, so it doesn't depend on the
// map's manager, which is disabled with its scene.
void WorldMap::ChangeCityScene() { UIManager::LoadSceneForName(SceneName::MainPlain, &WorldMapManager::LevelWorld); }

void WorldMap::OnCollecionList() { UIManager::OpenMenuUI(UIName::UI_CollectionInfo); }

void WorldMap::OnJump() { UIManager::OpenMenuUI(UIName::UI_InputCoordinate); }

void WorldMap::OnQuickFind() { UIManager::OpenMenuUI(UIName::UI_QuickFind); }

void WorldMap::OpenMiniMap() { UIManager::OpenMenuUI(UIName::UI_MiniMap); }

void WorldMap::OpenRoleUI() { UIManager::OpenMenuUI(UIName::UI_PlayerInfo_win); }
