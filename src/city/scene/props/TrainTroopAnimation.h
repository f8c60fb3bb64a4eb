#pragma once

// Soldiers who have finished their training and march out of their barracks. Its template has a squad for each kind.
class TrainTroopAnimation : public Component {
public:
    void ShowTroopByType(int buildType);  // of which barracks they are
    float destoryTime = 2;                // seconds until they are on board

private:
    BOUND(TrainTroopAnimation)
    Handle<SceneObject> assault, wiseMan, shooting, mechanical, auxiliary;
};
