/*
 * Draws one side of a war and moves the camera to its place on the map. InitData keeps the team
 * and shows its position, while setIcon chooses the picture and name by the kind of target;
 * InitDataGroup adds the numbers of players and soldiers. OnMoveTo reads the kept team, so one of
 * the two must have run before a tap.
 */
#include "alliance/war/list/AllianceBattleHead.h"

#include "alliance/war/rally/RallyTarget.h"
#include "app/App.h"
#include "city/scene/CityManager.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "gds/Boss.h"
#include "gds/CastleDefense.h"
#include "gds/LeagueBuilding.h"
#include "player/RoleModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "world/map/WorldDataManager.h"
#include "world/map/camera/WorldCameraController.h"

BIND(AllianceBattleHead, headImage, nameText, posText, playerCount, soldierCount, soldierGo, OnMoveTo)

void AllianceBattleHead::InitData(const Ref<Msg::AllianceBattleTeam>& team) {
    // Stored first, because setIcon reads the team from this field.
    battleTeam = team;
    setIcon();
    posText->SetText(OvrenUtils::GetPos({std::to_string(team->point->x), std::to_string(team->point->y)}));
}

void AllianceBattleHead::InitDataGroup(const Ref<Msg::AllianceBattleTeam>& team, int64_t allianceId) {
    InitData(team);
    playerCount->SetText(std::to_string(team->userCount));
    soldierGo->SetActive(allianceId == team->allianceId);
    soldierCount->SetText(OvrenUtils::GetStrForNumber(team->soliderScore));
}

void AllianceBattleHead::setIcon() {
    const Msg::AllianceBattleTeam& team = *battleTeam;
    const auto tagged = [&](const std::string& name) { return OvrenUtils::CovrtToALlName(team.allianceName, name); };
    // The kind decides in which table cid is looked up. If the row isn't found, picture and name
    // stay unchanged. Buildings, castles and players get the alliance's tag before their name; a
    // boss belongs to no alliance and is shown without one.
    switch (RallyTarget::KindOf(team.Type)) {
        case RallyTarget::AllianceBuilding:
            if (const auto row = LeagueBuildingManager::Instance()->GetDataByID(team.cid))
                Show(row->GetIcon(), AssetManager::Atlas_Alliance_Building, tagged(Word(row->GetLeagueBuildingName())));
            return;
        case RallyTarget::Castle:
            if (const auto row = WorldDataManager::Instance()->GetCastleDefense(team.cid))
                Show(row->GetIcon(), AssetManager::Atlas_Alliance_Building, tagged(Word(row->GetName())));
            return;
        case RallyTarget::Boss:
            if (const auto row = BossManager::Instance()->GetDataByID(team.cid))
                Show(row->GetHead(), AssetManager::Atlas_UI, Word(row->GetName()));
            return;
        case RallyTarget::Other:
            RoleModel::SetHeadImage(headImage, team.userHead);
            return nameText->SetText(tagged(team.userName));
    }
}

void AllianceBattleHead::Show(const std::string& icon, std::string_view atlas, const std::string& name) {
    headImage->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(icon, atlas));
    nameText->SetText(name);
}

void AllianceBattleHead::OnMoveTo() {
    // Copied before the windows close, since this component may go away with them. The lambda
    // below holds a copy too, because it runs after this method has returned.
    const Msg::WPoint point = *battleTeam->point;
    UIManager::CloseAllUi();
    // In the world the camera can move right away. From elsewhere the map has to be opened first,
    // and the camera is placed once that is done.
    if (App::GetGameMode() == GameMode::World) return WorldCameraController::Instance()->MoveCameraWithFocus(point);
    CityManager::GetInstance()->ChangeWorldMap(
        Delegate<void()>([point] { WorldCameraController::Instance()->MoveCameraDirect(point); }));
}
