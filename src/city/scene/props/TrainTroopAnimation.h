#pragma once

// Soldiers who have finished their training and march out of their barracks. The XML file has a squad for each type of
// barracks.
class TrainTroopAnimation : public Component {
public:
    void ShowTroopByType(int buildType);  // shows the squad of this type of barracks
    float destoryTime = 2;                // seconds until the soldiers have boarded the transport

private:
    BOUND(TrainTroopAnimation)
    Handle<SceneObject> assault, wiseMan, shooting, mechanical, auxiliary;
};
