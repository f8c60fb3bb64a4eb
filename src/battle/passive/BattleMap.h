#pragma once

class BattleBuildingController;

// Provides RTSManager with the places, bases and towers of a battlefield.
class BattleMap : public Component {
public:
    Handle<SceneObject> attackWalkPosition, defendWalkPosition, enemyPosition;
    Handle<BattleBuildingController> selfBase, enemyBase;
    std::vector<Handle<SceneObject>> towersGo;

private:
    BOUND(BattleMap)
};
