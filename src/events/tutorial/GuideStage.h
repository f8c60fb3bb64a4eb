#pragma once
#include "engine/motion/Tweener.h"

class AnimationLogicForDefence;
class BaseBuilding;
class MainPlainLand;
class PortalLineEntity;
namespace Msg {
struct MarchRoad;
}

// Stages what a guide shows the player instead of pointing at something: a raid on his city, and in its streets fights,
// buildings that awake and sets of animated objects. Of these, buildings and sets send the guide on when they are done.
class GuideStage : public Component {
public:
    // ---- The raid, on the world map

    Handle<PortalLineEntity> InitPortalLine();  // it reaches the city, turns around, and goes all the way back
    void HaltRaid() { _tweener.Pause(); }
    void LetRaidGoOn() { _tweener.Play(); }
    void ProtectiveMagetic();  // the shield stands once the city is in sight
    void RemoveRaid();

    // ---- In the city

    using Order = void (AnimationLogicForDefence::*)();
    void StageFight(const std::string& scene);
    static void TellFighters(const std::string& scene, Order order);
    void WakeBuilding(const Handle<MainPlainLand>& land);  // its enemies fall
    // A row of TaskAnimationShow. Those with a prelude last as long as that.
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
    Handle<SceneObject> Queue, shipMagetic;  // the raiders, and the shield
    Tweener _tweener;

    Handle<AnimationLogicForDefence> _logicForDefence;

    std::map<std::string, Handle<SceneObject>> Animations, Hides;
    std::vector<std::string> _needDestoryNames;
    std::optional<float> longestPrelude_;
};
