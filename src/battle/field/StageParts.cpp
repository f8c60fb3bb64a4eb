// Small components for the scenes of battles. Only the files of these scenes name them.
#include "battle/passive/RTSManager.h"
#include "core/OvrenEventManager.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"

// Replaces the material of the ground when the scene starts.
class TerrainMatReplace : public Component {
public:
    void OnStart() override { GetComponent<Renderer>()->SetMaterial(mat); }

private:
    BOUND(TerrainMatReplace)
    Ref<Material> mat;
};

// A place for units that turns red or yellow when Plane_Red or Plane_Yellow is sent with its name. The game doesn't
// send these events so far.
class ClosePlacementPlane : public Component {
public:
    void OnCreate() override {
        OvrenEventManager::RegisterMessage(EventName::Plane_Red, this, &ClosePlacementPlane::ClosePlaneRed);
        OvrenEventManager::RegisterMessage(EventName::Plane_Yellow, this, &ClosePlacementPlane::ClosePlaneYellow);
    }

private:
    BOUND(ClosePlacementPlane)
    void ClosePlaneRed(const Value& plane) { Turn(plane, true); }
    void ClosePlaneYellow(const Value& plane) { Turn(plane, false); }
    void Turn(const Value& plane, bool toRed) {
        if (plane.ToText() != planeName) return;
        red->SetActive(toRed);
        yellow->SetActive(!toRed);
        if (std::exchange(isRed, toRed) != toRed) RTSManager::GetInstance()->RedNum += toRed ? 1 : -1;
    }

    std::string planeName;
    bool isRed = false;
    Handle<SceneObject> red, yellow;
};

enum class PlayableIndex { StartGame, GetThirdTeam };

// A cutscene that plays when its object is activated.
class HeroPlayable : public Component {
public:
    PlayableIndex index = PlayableIndex::StartGame;
    bool startShow = true;  // whether the cutscene is still playing

    void OnFrame() override { startShow = startShow && playable && playable->IsPlaying(); }

private:
    BOUND(HeroPlayable)
    Handle<ClipPlayer> playable;
};

// When an object with the tag "gethero" touches this component's object, starts the cutscene in which the third team
// joins.
class GetHeroEvent : public Component {
public:
    void OnTriggerEnter(Collider& other) override {
        if (other.Owner().Tag() != "gethero") return;
        other.Owner().Destroy();
        const auto map = SceneObject::Find("MAP_DEMO(Clone)");
        if (const auto scenes = map ? map->FindChild("AnimClip") : nullptr)
            for (const auto& scene : scenes->GetComponentsInChildren<HeroPlayable>(/*inactiveToo=*/true))
                if (scene->index == PlayableIndex::GetThirdTeam) scene->Owner().SetActive(true);
    }

private:
    BOUND(GetHeroEvent)
};

// A marker for the authors of scenes: the enemies of the stage file `fileName` stand here. The game doesn't read it.
class EnemyPosition : public Component {
    BOUND(EnemyPosition)
    std::string fileName;
};

namespace RTS {

// Refers to the portrait and the health bar of a team's hero. The game doesn't read it.
class Hero : public Component {
    BOUND(Hero)
    int group = 0, team = 0;
    Handle<Image> healthbar, heroImage;
};

BIND(Hero, group, team, healthbar, heroImage)

}  // namespace RTS

BIND(EnemyPosition, fileName)
BIND(TerrainMatReplace, mat)
BIND(ClosePlacementPlane, planeName, isRed, red, yellow)
BIND(HeroPlayable, index, playable)
BIND(GetHeroEvent)
