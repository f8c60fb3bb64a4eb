/*
 * Opens the map's menu for a tapped node, an empty tile, a march or the line of a march, and
 * handles the presses of its buttons. Each way in describes the target as a MenuSituation and
 * proposes button ids; MapBuildTypeBinary then keeps those whose row in the table fits. A press
 * goes to OnMapButtonClick, which checks protections and may ask the player before
 * WorldMapButtonEvent runs the action. A confirmed question enters OnMapButtonClick again with
 * force set. The checks and many actions read worldItem->CurClickGrid, so it must match the target
 * before a menu opens.
 */
#include "alliance/members/AllianceModel.h"
#include "city/screen/EffectModel.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "events/activities/ActivityModel.h"
#include "gds/MapBuildingType.h"
#include "gds/MapButton.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "player/PlayerInfoModel.h"
#include "rules/CastleRules.h"
#include "rules/MapRules.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "world/map/WorldDataManager.h"
#include "world/map/WorldMapManager.h"
#include "world/map/nodes/OvrenComponent.h"
#include "world/menus/MapButtonId.h"
#include "world/menus/MapCityMenuManager.h"
#include "world/menus/MenuSituation.h"
#include "world/menus/WorldMapButtonEvent.h"
#include "world/model/WorldItemModel.h"
#include "world/roads/MarchingQueue.h"

namespace {

// The row of this type supplies the sound for a tapped march. The buttons of a march are listed in
// code instead.
constexpr int kTroopType = 14;
// Results of IsEnable for a button. Callers compare with kNotBarred first and then use the other
// two to choose a text.
constexpr int kNotBarred = -1, kAttackBarred = 1, kScoutingBarred = 2;

// The order of the tests matters: the alliances in the details come first, then the alliance's
// short name, then the user. A node with userId 0 and no short name is kWild.
int RelationTo(const Msg::WorldNodeData& node, const Ref<Msg::S2CWorldGetDetail>& detail) {
    const auto alliance = Model<AllianceModel>()->GetAllianceInfo();
    const GameDataType kind = OvrenUtils::GetGameDataTypeById(node.type);
    const auto allyIf = [](bool isAlly) { return isAlly ? MenuSituation::kAlly : MenuSituation::kOther; };
    if (kind == GameDataType::World_SuperResource && detail && !detail->allianceids.empty())
        return allyIf(std::ranges::count(detail->allianceids, alliance->allianceId) > 0);
    const bool isOwn = Model<PlayerInfoModel>()->IsMe(node.userId);
    // The player's own node can carry the short name of their alliance too. It has to stay kOwn
    // and so skips this test, unless its type belongs to alliances. With the player's alliance
    // named ABC, another player's node with ABC is kAlly and one with XYZ is kOther.
    if (!node.allianceShortName.empty() && (OvrenUtils::IsAllianceGameDataType(node.type) || !isOwn))
        return allyIf(node.allianceShortName == alliance->shortName);
    return node.userId == 0 ? MenuSituation::kWild : isOwn ? MenuSituation::kOwn : MenuSituation::kOther;
}

}  // namespace

// ---- Which menu ----

bool WorldMapManager::IsGetWorldDetail(int nodeType) {
    // These kinds need details before their menu opens: RelationTo reads the alliances of a
    // World_SuperResource, and the actions on a World_State read canBattle.
    const GameDataType kind = OvrenUtils::GetGameDataTypeById(nodeType);
    return kind == GameDataType::Resource || kind == GameDataType::World_SuperResource ||
           kind == GameDataType::World_State;
}

void WorldMapManager::ShowMapButtonWithDetail(const Ref<Msg::WorldNodeData>& node, bool bClickNode) {
    // Closes the open menu first. While the details are being fetched, its buttons would act on the new node.
    MapCityMenuManager::Instance()->HideMenu();
    // Set before the fetch, because the callback below compares it with the node to notice a newer
    // tap.
    worldItem->CurClickGrid = Msg::Clone(*node->point);
    if (!IsGetWorldDetail(node->type)) return ShowMapButton(node, bClickNode);
    const FetchNowOrFail now;
    // Opens the menu only if the player hasn't tapped another tile meanwhile, because the buttons act on the tile that
    // was tapped last.
    const auto show = [this, node, bClickNode] {
        // The grid is null after a tap on the line of a march, hence the first test. The points
        // are compared by value, because CurClickGrid is a clone.
        if (worldItem->CurClickGrid && *worldItem->CurClickGrid == *node->point) ShowMapButton(node, bClickNode);
    };
    worldItem->SetGetWorldDetail(node->point->x, node->point->y, {this, show});
}

void WorldMapManager::ShowMapButton(const Ref<Msg::WorldNodeData>& nodeData, bool bClickNode) {
    const auto kind = WorldDataManager::Instance()->GetMapBuildingTypeByType(nodeData->type);
    // Without a row there are no buttons to propose, so the detail window takes the place of the
    // menu.
    if (!kind) {
        OvrenDebug::LogError(fmt::format("{} not exist in MapBuildingType.xls", nodeData->type));
        return WorldMapButtonEvent::Instance()->ShowNodeDetail();
    }
    if (bClickNode) PlayWorldMapMusic(kind->GetTouchSound());
    const auto alliance = Model<AllianceModel>()->GetAllianceInfo();
    const MenuSituation situation{.relation = RelationTo(*nodeData, worldItem->WorldGetDetail),
                                  .isInAlliance = alliance->allianceId != 0,
                                  .position = nodeData->allianceShortName.empty() ? 0 : alliance->position,
                                  .hasMarch = worldItem->IsSelfMarchInPoint(*nodeData->point),
                                  .isOpen = CastleRules::IsOpen(nodeData->state)};
    MapCityMenuManager& menu = *MapCityMenuManager::Instance();
    menu.setFollowGrid(*nodeData->point, nodeData->type);
    menu.SetCenterTarget(nodeData);
    // False means that no menu was opened. The target has already been set by then, so the menu is
    // hidden before the detail window opens.
    if (ShowMapButton(situation, kind->GetButtonId())) return;
    menu.HideMenu();
    WorldMapButtonEvent::Instance()->ShowNodeDetail();
}

// The caller must have set CurClickGrid, which is the only description of the target here. As
// hasMarch stays false, rows that require a march are left out.
void WorldMapManager::ShowMapButton() {
    const auto kind = WorldDataManager::Instance()->GetMapBuildingTypeByType(MapRules::Empty);
    if (!kind) return;
    PlayWorldMapMusic(kind->GetTouchSound());
    const auto alliance = Model<AllianceModel>()->GetAllianceInfo();
    const bool isMember = alliance->allianceId != 0;
    MapCityMenuManager::Instance()->SetCenterTarget(worldItem->CurClickGrid);
    ShowMapButton(
        {.relation = MenuSituation::kWild, .isInAlliance = isMember, .position = isMember ? alliance->position : 0},
        kind->GetButtonId());
}

void WorldMapManager::ShowMapButton(const Handle<MarchingQueue>& troop, bool bClickDir) {
    const Msg::MarchRoad& road = *troop->Road;
    MenuSituation situation{.isInAlliance = Model<AllianceModel>()->GetAllianceInfo()->allianceId != 0};
    // Recall must stay last, because the branch for rallies removes it with pop_back.
    std::vector<int32_t> buttons{MapButtonId::TroopInfo, MapButtonId::SpeedUp, MapButtonId::Recall};
    if (road.roadType == Msg::MarchRoadType::MarchSelf) {
        situation.relation = MenuSituation::kOwn;
        const auto march = worldItem->GetSelfWorldMarchRecord(road.marchId);
        // A missing record gives false, and so does a march that has already arrived.
        situation.hasMarch = march && march->march_state == Msg::MarchState::March;
        // A rally can't be recalled until it is in state Occupy. Under way it offers Disband
        // instead; in other states neither of the two.
        if (march && march->isRally && march->march_state != Msg::MarchState::Occupy) {
            buttons.pop_back();
            if (situation.hasMarch) buttons.push_back(MapButtonId::Disband);
        }
    } else if (road.roadType != Msg::MarchRoadType::MarchFriend) {
        situation.relation = road.fromType == MapRules::Barrack ? MenuSituation::kWild : MenuSituation::kOther;
    }
    // Comes after the rally branch because it replaces the whole list: these marches have neither
    // TroopInfo nor Disband.
    if (road.marchType == Msg::MarchType::Transport || road.marchType == Msg::MarchType::Scout)
        buttons = {MapButtonId::SpeedUp, MapButtonId::Recall};

    if (const auto kind = WorldDataManager::Instance()->GetMapBuildingTypeByType(kTroopType); kind && bClickDir)
        PlayWorldMapMusic(kind->GetTouchSound());
    MapCityMenuManager::Instance()->SetCenterTarget(troop);
    // A menu of an earlier target may still be open, so it is closed if this march gets none.
    if (!ShowMapButton(situation, buttons)) MapCityMenuManager::Instance()->HideMenu();
}

void WorldMapManager::ShowMarchingLineButton(Vector3 point, const Ref<Msg::MarchRoad>& road) {
    CancleFollowTarget();
    // With no tapped tile, the protection checks find no node, and details that are still being
    // fetched can't open their menu over this one.
    worldItem->CurClickGrid = nullptr;
    MapCityMenuManager::Instance()->FollowMarchLine = road;
    MapCityMenuManager::Instance()->SetFollowPos(point);
    // The relation is 2 | 4 | 8 = 14, so a row fits if it allows at least one of the three. A row
    // for kWild alone, 1, doesn't fit.
    ShowMapButton({.relation = MenuSituation::kOther | MenuSituation::kOwn | MenuSituation::kAlly, .hasMarch = true},
                  {MapButtonId::LineStart, MapButtonId::LineMarch, MapButtonId::LineEnd});
}

// ---- Which buttons ----

bool WorldMapManager::ShowMapButton(const MenuSituation& nodeType, const std::vector<int32_t>& buttonIds) {
    MapCityMenuManager& menu = *MapCityMenuManager::Instance();
    for (const int id : buttonIds) {
        const auto row = MapButtonManager::Instance()->GetDataByID(id);
        // The id is captured by value, since the loop variable is gone when the button is pressed.
        if (row && MapBuildTypeBinary(*row, nodeType))
            menu.SetCityMenuButton(row->GetKey(), row->GetIcon(), {this, [this, id] { OnMapButtonClick(id, false); }});
    }
    return menu.OpenMenu();
}

// Every condition has to hold, so each test can reject the button early. The groups of castles and
// states have additional rules at the end.
bool WorldMapManager::MapBuildTypeBinary(const Ovren::GDS::MapButton& row, const MenuSituation& nodeType) {
    const int id = row.GetId();
    // Rows marked as garrison need a march of the player's. Other rows ignore hasMarch, except
    // Gather, which disappears when there is one.
    if (row.GetGarrison() ? !nodeType.hasMarch : id == MapButtonId::Gather && nodeType.hasMarch) return false;
    // Builds a mask from columns that hold 0 or 1. A row for wild and own targets gives 1 | 4 = 5:
    // an own node, 4, shares a bit with it, while an ally's, 8, doesn't.
    const int relations = row.GetWild() * MenuSituation::kWild | row.GetEnemy() * MenuSituation::kOther |
                          row.GetSelf() * MenuSituation::kOwn | row.GetAlly() * MenuSituation::kAlly;
    if ((relations & nodeType.relation) == 0) return false;
    if (!(nodeType.isInAlliance ? row.GetUnion() : row.GetAlone())) return false;
    // A row that requires rank 4 is hidden at position 3. With 0 in the column the rank doesn't
    // matter.
    if (row.GetUnionOfficials() > nodeType.position) return false;
    // The situations built above leave isEditing and isOtherServer false, so GetUnedit and
    // GetServer decide for them.
    if (!(nodeType.isEditing ? row.GetEdit() : row.GetUnedit())) return false;
    if (!(nodeType.isOtherServer ? row.GetOtherServer() : row.GetServer())) return false;
    // Integer division picks the ids 600 to 699. Two of them are shown whether or not fighting is
    // possible; the others need GetCastleOpen to equal isOpen, so a row with false is shown only
    // while the castle is closed.
    if (id / 100 == 6)
        return id == MapButtonId::CastleOffices || id == MapButtonId::CastleInfo ||
               row.GetCastleOpen() == nodeType.isOpen;
    if (id == MapButtonId::StateApply && !Model<ActivityModel>()->IsImperialCity()) return false;
    // Ids from 700 to 799, except StateInfo, must match isOpen in the same way. Ids outside both
    // groups have passed by now.
    return id / 100 != 7 || id == MapButtonId::StateInfo || row.GetTownOpen() == nodeType.isOpen;
}

// ---- A button is pressed ----

void WorldMapManager::OnMapButtonClick(int id, bool force) {
    // While a march is followed, its menu stays open after a press. Otherwise the menu closes even
    // if a check below stops the action.
    if (!MapCityMenuManager::Instance()->FollowQueueTarget()) {
        MapCityMenuManager::Instance()->HideMenu();
        CancleFollowTarget();
    }
    OvrenDebug::LogWarning(std::to_string(id));
    // The target's protection is checked on forced calls too, because it may have changed while
    // the player was confirming. Force skips just the two questions. IsSelfEnable comes first, and
    // if it asks, IsXXXTips isn't called yet, so two questions don't appear at once.
    if (!IsEnable(id) || (!force && !(IsSelfEnable(id) && IsXXXTips(id)))) return;
    WorldMapButtonEvent::Instance()->InvokeButtonEvent(id);
    MapButtonClick(id);
    // Must come after InvokeButtonEvent, because the actions for a line read it. The early return
    // above leaves it in place for a confirmed call.
    MapCityMenuManager::Instance()->FollowMarchLine = nullptr;
}

// If several states bar the button, the last one in the list wins. For a row with both decisions,
// Veiled followed by Shielded gives kAttackBarred. An unknown id isn't barred.
int WorldMapManager::IsEnable(int id, const std::vector<int32_t>& kinds) {
    const auto row = MapButtonManager::Instance()->GetDataByID(id);
    int barred = kNotBarred;
    if (!row) return barred;
    for (const int kind : kinds) {
        if (kind == MapRules::Veiled && row->GetInvestigationDecision()) barred = kScoutingBarred;
        if (kind == MapRules::Shielded && row->GetAttackDecision()) barred = kAttackBarred;
    }
    return barred;
}

// Looks at the states of the target. A barred button gets a notice and can't be confirmed, unlike
// in IsSelfEnable. Without a node on the tile nothing is barred.
bool WorldMapManager::IsEnable(int id) const {
    const auto entity = worldItem->GetMapNodeDataByCurGrid();
    const int barred = entity && entity->NodeData() ? IsEnable(id, entity->NodeData()->shipStates) : kNotBarred;
    if (barred == kNotBarred) return true;
    UIManager::ShowNoticeByLangueKey(barred == kScoutingBarred ? "Tips.InvestigationProtection"
                                                               : "Tips.AttackProtection");
    return false;
}

// Applies the same rules to the player's own effects. Here the player may go on after a question,
// and no question is asked if the target is a beast. False ends the current press; a confirmation
// starts a new one.
bool WorldMapManager::IsSelfEnable(int id) {
    const int barred = IsEnable(id, Model<EffectModel>()->GetShipEffect());
    const auto target = worldItem->GetMapNodeDataByCurGrid();
    const bool isHunt = target && target->NodeData() && MapRules::IsBeast(target->NodeData()->type);
    if (barred == kNotBarred || isHunt) return true;
    // Called if the player confirms. If the target slows attackers, IsXXXTips asks for a second confirmation.
    const auto goOn = [this, id] {
        // Force is needed because an ordinary press would come back to this question again.
        if (IsXXXTips(id)) OnMapButtonClick(id, /*force=*/true);
    };
    UIManager::OpenConfirmPopupUI({Word(barred == kScoutingBarred ? "March.RemindSpy" : "March.protectBrokenTips"), 0},
                                  {this, goOn});
    return false;
}

// True means that the press can go on without a question. It asks only if the target changes the
// march time of attackers and the button is for attacking and not for scouting.
bool WorldMapManager::IsXXXTips(int id) {
    const auto entity = worldItem->GetMapNodeDataByCurGrid();
    if (!entity || entity->NodeData()->attackMarchTimeAddRatio == 0) return true;
    const auto row = MapButtonManager::Instance()->GetDataByID(id);
    if (!row || !row->GetAttackDecision() || row->GetInvestigationDecision()) return true;
    UIManager::OpenConfirmPopupUI({Word("Tips.PsionicSkills"), 0},
                                  {this, [this, id] { OnMapButtonClick(id, /*force=*/true); }});
    return false;
}
