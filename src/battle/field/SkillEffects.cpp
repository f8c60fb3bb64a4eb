// The kinds of area effects in which a hero does more than to stand there. The templates of skills name them.
#include <glm/geometric.hpp>

#include "battle/field/Aoe.h"
#include "battle/field/BaseUnitController.h"
#include "engine/Dice.h"
#include "engine/motion/Tweener.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"

// He leaps to the place, and it is hit where he lands. The rest of the effect is seen only then.
class Jump : public Aoe {
protected:
    void PlayEffect() override {
        SceneObject& hero = controller->Owner();
        targetPosition.y = hero.Position().y;
        const float seconds = std::max(glm::distance(hero.Position(), targetPosition) / ShotSpeed, kShortest);
        Tweener::Jump(&hero, targetPosition, kHeight, 1, seconds).SetEase(Ease::Linear).OnComplete(this, [this] {
            Owner().SetPosition(targetPosition);
            Owner().SetActive(true);
            AoeEffectFinishHandler();
        });
    }

private:
    BOUND(Jump)
    static constexpr float kHeight = 3, kShortest = 0.4f;
    float ShotSpeed = 20;
};

// He vanishes, and hits the place when he appears there.
class SkillTransfer : public Aoe {
protected:
    void PlayEffect() override {
        Owner().SetPosition(controller->Owner().Position());
        Owner().SetActive(true);
        startPs->SetActive(true);
        CallAfter(kLeaves, &SkillTransfer::HideSelf);
    }

private:
    BOUND(SkillTransfer)
    static constexpr double kLeaves = 0.5, kAway = 0.7;

    void HideSelf() {
        if (!controller) return Finish();
        for (const auto& part : controller->Owner().GetComponentsInChildren<Renderer>()) {
            if (!part->IsEnabled()) continue;
            part->SetEnabled(false);
            hidden_.push_back(part);
        }
        targetPosition = FindRoom();
        controller->Owner().SetPosition(targetPosition);
        Owner().SetPosition(targetPosition);
        startPs->SetActive(false);
        endPs->SetActive(true);
        CallAfter(kAway, &SkillTransfer::ShowSelf);
    }
    void ShowSelf() {
        for (const auto& part : hidden_)
            if (part) part->SetEnabled(true);
        endPs->SetActive(false);
        burst->SetActive(true);
        AoeEffectFinishHandler();
    }

    // Beside whoever stands there, on the side from which he comes.
    Vector3 FindRoom() const {
        const Vector3 from = controller->Owner().Position();
        Vector3 place(targetPosition.x, from.y, targetPosition.z);
        for (const auto& body : Physics::OverlapSphere(place, controller->GetModelRadius(), Layers::Mask("Unit"))) {
            const auto unit = body->GetComponent<BaseUnitController>();
            if (!unit || unit == controller) continue;
            const Vector3 middle(unit->Owner().Position().x, from.y, unit->Owner().Position().z);
            if (const float way = glm::distance(from, middle); way > 0)
                place = middle + (from - middle) * ((unit->GetModelRadius() + controller->GetModelRadius()) / way);
        }
        return place;
    }

    Handle<SceneObject> startPs, endPs, burst;  // where he leaves, where he will appear, and when he does
    std::vector<Handle<Renderer>> hidden_;
};

// He throws one thing after another. With the last one, the whole area is hit.
class AOE_Skill_MulitiGrenade : public Aoe {
protected:
    void PlayEffect() override {
        Owner().SetPosition(targetPosition);
        Owner().SetActive(true);
        CallEvery(kPause, &AOE_Skill_MulitiGrenade::PlayGrenadeEffect);
    }

private:
    BOUND(AOE_Skill_MulitiGrenade)
    static constexpr double kPause = 0.3;
    static constexpr float kFlight = 0.45f, kHeight = 5, kScatter = 3;

    void PlayGrenadeEffect() {
        const size_t index = rootIndex++;
        if (rootIndex == grenadeArray.size()) CancelCall(&AOE_Skill_MulitiGrenade::PlayGrenadeEffect);
        if (!controller) return Finish();
        const float side = index % 2 == 0 ? -1.f : 1.f;
        const Vector3 aside(Dice::Pick(0, kScatter), 0, Dice::Pick(0, kScatter));
        SceneObject& grenade = *grenadeArray[index];
        grenade.SetPosition(controller->GetDamagePoint().Position());
        grenade.SetActive(true);
        Tweener::Jump(&grenade, targetPosition + aside * side, kHeight, 1, kFlight)
            .SetEase(Ease::Linear)
            .OnComplete(this, [this, index] { Explode(index); });
    }
    void Explode(size_t index) {
        grenadeArray[index]->SetActive(false);
        exposionArray[index]->SetPosition(grenadeArray[index]->Position());
        exposionArray[index]->SetActive(true);
        if (index + 1 == grenadeArray.size()) AoeEffectFinishHandler();
    }

    std::vector<Handle<SceneObject>> grenadeArray, exposionArray;
    size_t rootIndex = 0;  // of the next one
};

BIND(Jump, ShotSpeed)
BIND(SkillTransfer, startPs, endPs, burst)
BIND(AOE_Skill_MulitiGrenade, grenadeArray, exposionArray)
