#pragma once
#include "engine/motion/Tweener.h"

class AnimationLogicForDefence;
class BaseBuilding;
class MainPlainLand;
class PortalLineEntity;
namespace Msg {
struct MarchRoad;
}

// Plays staged scenes for guides: a raid on the player's city, and in the city fights, awaking buildings and sets of
// animated objects. When a building or a set is done, it continues the guide.
class GuideStage : public Component {
public:
    // ---- The raid, on the world map

    Handle<PortalLineEntity>
    InitPortalLine();  // starts the raid: the raiders reach the city, turn around, and go all the way back
    void HaltRaid() { _tweener.Pause(); }
    void LetRaidGoOn() { _tweener.Play(); }
    void ProtectiveMagetic();  // shows the city's shield once the city is in view
    void RemoveRaid();

    // ---- In the city

    using Order = void (AnimationLogicForDefence::*)();
    void StageFight(const std::string& scene);
    static void TellFighters(const std::string& scene, Order order);
    void WakeBuilding(const Handle<MainPlainLand>& land);  // also plays the death of the building's enemies
    // Plays the animations of a row of TaskAnimationShow. With `isPlayPrepare` it also plays their preludes, and ends
    // with the longest of them.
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
    Handle<SceneObject> Queue, shipMagetic;  // the raiders; the shield
    Tweener _tweener;

    Handle<AnimationLogicForDefence> _logicForDefence;

    std::map<std::string, Handle<SceneObject>> Animations, Hides;
    std::vector<std::string> _needDestoryNames;
    std::optional<float> longestPrelude_;
};
