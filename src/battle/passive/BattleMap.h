#pragma once

class BattleBuildingController;

// The places of a battlefield, for RTSManager.
class BattleMap : public Component {
public:
    Handle<SceneObject> attackWalkPosition, defendWalkPosition, enemyPosition;
    Handle<BattleBuildingController> selfBase, enemyBase;
    std::vector<Handle<SceneObject>> towersGo;

private:
    BOUND(BattleMap)
};
