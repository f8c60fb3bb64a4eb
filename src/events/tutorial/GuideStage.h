#pragma once

class AnimationLogicForDefence;
class BaseBuilding;
class MainPlainLand;
class PortalLineEntity;

// Plays the staged scenes of guides. On the world map, that is a raid on the player's city; in the city, these are
// fights, buildings that are unlocked, and sets of animated objects. When a building or a set is done, GuideStage
// continues the guide.
class GuideStage : public Component {
public:
    // ---- The staged raid, on the world map

    // Starts the raid: the raiders reach the city, turn around, and go all the way back.
    Handle<PortalLineEntity> InitPortalLine();
    void HaltRaid() { _tweener.Pause(); }
    void LetRaidGoOn() { _tweener.Play(); }
    void ProtectiveMagetic();  // moves the camera to the player's city, and shows the shield around it
    void RemoveRaid();

    // ---- Staged scenes in the city

    using Order = void (AnimationLogicForDefence::*)();
    void StageFight(const std::string& scene);
    static void TellFighters(const std::string& scene, Order order);
    // Plays the animation that unlocks the building, and lets the enemies in the staged fight die.
    void WakeBuilding(const Handle<MainPlainLand>& land);
    // Plays the animations of a row of TaskAnimationShow, then continues the guide. With `isPlayPrepare` it also plays
    // their preludes, and continues when the longest prelude has ended.
    void CreateAnimation(int id, bool isPlayPrepare);

private:
    BOUND(GuideStage)
    Ref<Msg::MarchRoad> Road();
    Routine GetDelayOvrenEntity();
    static Routine StopUnlock(Handle<BaseBuilding> building);
    Routine CreateAnimationNow(std::string name, double delay, std::string folder, Handle<SceneObject> parent);
    Routine CreateAnimationInPlayPrepare(std::string name, double delay, std::string folder,
                                         Handle<SceneObject> parent);
    void PlayPrepare(const SceneObject& object);
    Routine HideOtherNow(std::string name, double delay);
    void WaitToEnd();
    void StopAnimation();

    Ref<Msg::MarchRoad> _road;
    Handle<PortalLineEntity> PortalLine;
    Handle<SceneObject> Queue, shipMagetic;  // the raiders; the shield of the city
    Tweener _tweener;

    Handle<AnimationLogicForDefence> _logicForDefence;

    std::map<std::string, Handle<SceneObject>> Animations, Hides;
    std::vector<std::string> _needDestoryNames;
    std::optional<float> longestPrelude_;
};
