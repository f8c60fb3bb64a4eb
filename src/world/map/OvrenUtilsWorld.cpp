/*
 * Works out how long marches take, how the player stands towards the owner of a node, and how to
 * bring a place into view. The relation also decides the colour of a line. A tapped link and a
 * direct call end in the same jump, which loads the map's scene first if the player is elsewhere.
 */
#include "alliance/members/AllianceModel.h"
#include "app/App.h"
#include "app/SceneName.h"
#include "city/screen/EffectModel.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/text/InlineText.h"
#include "ui/windows/UIManager.h"
#include "world/map/MapGridManager.h"
#include "world/map/WorldMapManager.h"

namespace {

constexpr int kShortestMarch = 10;  // shortest duration of a march, in seconds

// Shows a place on the map when a link in the text of the same object is tapped.
class MapLink : public Component {
public:
    Msg::WPoint dest;

    void OnCreate() override { GetComponent<InlineText>()->OnHrefClick.Add(this, &MapLink::Follow); }

private:
    BOUND(MapLink)
    void Follow(const std::string&) { OvrenUtils::CheckPointOfWorldMap(dest); }
};
BIND(MapLink)

}  // namespace

int OvrenUtils::GetDefaultTimeInTwoPoint(const Msg::WPoint& start, const Msg::WPoint& end, int speed) {
    const float black = MapGridManager::GetBlackNode(start, end);
    // The distance already counts each tile of black land once, so only the extra ratio - 1 is
    // added. With 110 tiles, 20 of them black, and a ratio of 3, the way is 110 + 20 * 2 = 150; at
    // speed 200 the result is 150 / 200 * 100 = 75.
    const float way = WPoint_Extension::Distance(start, end) +
                      black * static_cast<float>(std::max(MapGridManager::GetBlackRatio(), 1) - 1);
    return static_cast<int>(way / static_cast<float>(std::max(speed, 1)) * 100);
}

int OvrenUtils::GetTimeInTwoPoint(const Msg::WPoint& start, const Msg::WPoint& end, int speed, int speedType) {
    const auto time = static_cast<float>(GetDefaultTimeInTwoPoint(start, end, speed));
    return Model<EffectModel>()->GetMarchTime(time, kShortestMarch, speedType);
}

AllianceRelationState OvrenUtils::GetRelationState(const Ref<Msg::WorldNodeData>& node) {
    const auto model = Model<PlayerInfoModel>();
    const auto player = model ? model->GetPlayerInfo() : nullptr;
    if (!node || !player) return AllianceRelationState::None;
    if (node->userId == player->uid) return AllianceRelationState::Self;
    const auto alliances = Model<AllianceModel>();
    // An empty tag must be caught before the comparison below. Otherwise a node without an
    // alliance would match a player whose own tag is empty.
    if (node->allianceShortName.empty()) return AllianceRelationState::None;
    if (node->allianceShortName == alliances->GetAllianceInfo()->shortName) return AllianceRelationState::Ally;
    switch (alliances->GetAllianceRelationShip(node->allianceId)) {
        case AllianceRelationType::FriendlyCoord: return AllianceRelationState::Union;
        case AllianceRelationType::EnemyCoord: return AllianceRelationState::Enemy;
        default: return AllianceRelationState::None;
    }
}

Color OvrenUtils::ChangeLineColor(const Ref<Msg::WorldNodeData>& node, float alpha) {
    return ChangeLineColor(GetRelationState(node), alpha);
}

void OvrenUtils::CheckPointOfWorldMap(const Msg::WPoint& point) {
    // Holds a copy of the point, because the callback may run after the caller's reference is
    // gone.
    const auto show = [point] { WorldMapManager::Instance()->ShowMapButtonByPoint(point, /*justMoveTo=*/false); };
    if (App::GetGameMode() == GameMode::World) {
        UIManager::CloseAllUi();
        return show();
    }
    UIManager::LoadSceneForName(SceneName::StarMap, [show] { WorldMapManager::Instance()->EnterWorld(show); });
}

void OvrenUtils::QuickMoveLinke(const Handle<InlineText>& text, const Msg::WPoint& dest) {
    // Calling this again for the same text reuses its MapLink and only replaces the destination,
    // which is read at the tap.
    if (text) text->Owner().GetOrAddComponent<MapLink>()->dest = dest;
}
