#include "tests/support/OnTheMap.h"

#include "app/App.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "player/PlayerInfoModel.h"
#include "rules/MapRules.h"
#include "world/map/MapGridManager.h"
#include "world/map/camera/WorldCameraController.h"
#include "world/map/nodes/OvrenComponent.h"
#include "world/map/nodes/WorldNodeCacheManager.h"

namespace OnTheMap {

static void Travel(Playthrough& player, const char* button, GameMode goal, const char* wayBack) {
    player.Tap(button);
    player.WaitUntil([goal] { return App::GetGameMode() == goal; }, "the other scene");
    player.WaitFor(wayBack);
    player.Settle();
    player.Wait(1.5);
}

void FlyOut(Playthrough& player) { Travel(player, "world button", GameMode::World, "city button"); }

void FlyHome(Playthrough& player) { Travel(player, "city button", GameMode::City, "world button"); }

Msg::WPoint Home() { return *Model<PlayerInfoModel>()->GetPlayerInfo()->point; }

Msg::WPoint Center() { return WorldCameraController::Instance()->GetCurCamerGrid(); }

Vector2 ScreenPointOf(const Msg::WPoint& tile) {
    return Camera::Main()->WorldToScreen(MapGridManager::Grid2Point(tile));
}

Handle<OvrenComponent> ViewAt(const Msg::WPoint& tile) {
    return WorldNodeCacheManager::Instance()->GetOvrenEntity(tile);
}

void LookAt(Playthrough& player, const Msg::WPoint& tile) {
    WorldCameraController::Instance()->MoveCameraDirect(tile);
    player.Step();
    player.Settle();
    player.Wait(1);
}

void TapTile(Playthrough& player, const Msg::WPoint& tile) {
    LookAt(player, tile);
    player.Tap(ScreenPointOf(tile));
    player.Settle();
    player.Wait(0.6);
}

void PinchToHeight(Playthrough& player, float height) {
    const Vector2 middle = Vector2(Screen::Width(), Screen::Height()) / 2.f;
    for (int tries = 0; tries < 20; ++tries) {
        const float factor = height / Camera::Main()->Owner().Position().y;
        if (std::abs(factor - 1) < 0.08f) break;
        player.Pinch(middle, 500, 500 / std::clamp(std::pow(factor, 0.8f), 0.6f, 2.f));
        player.Wait(0.6);
    }
    player.Settle();
    player.Wait(1.5);
}

Ref<Msg::WorldNodeData> Node(int type, const Msg::WPoint& tile, int level) {
    constexpr int kMetalDeposits = 300100, kStranger = 987654;
    const auto node = MakeRef<Msg::WorldNodeData>();
    node->point = Msg::Clone(tile);
    node->type = type;
    node->level = level;
    node->cid = type == MapRules::Deposit ? kMetalDeposits + level : level;
    if (type == MapRules::City) {
        node->userId = kStranger;
        node->name = "Stranger";
    }
    return node;
}

void PushNode(Playthrough& player, const Ref<Msg::WorldNodeData>& node, bool isCityMove) {
    player.Push(Msg::PushWorldNodeUpdate{.node = node, .isCityMove = isCityMove});
    player.Settle();
}

size_t CountObjects() {
    const auto count = [](const auto& self, std::span<SceneObject* const> objects) -> size_t {
        size_t sum = objects.size();
        for (const SceneObject* object : objects) sum += self(self, object->Children());
        return sum;
    };
    return count(count, SceneRoots());
}

}  // namespace OnTheMap
