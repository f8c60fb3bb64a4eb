// The kinds of area effects in which a hero moves or throws something first. The XML files of the skills' effects refer
// to these classes by name.

#include "battle/field/looks/FigureLook.h"
#include "battle/field/looks/HpController.h"
#include "battle/field/units/UnitController.h"
#include "battle/field/weapons/Aoe.h"
#include "engine/Dice.h"
#include "engine/render/Renderer.h"

// The hero leaps to the target, and hits the area on landing. The visible effect appears only then.
class Jump : public Aoe {
protected:
    void PlayEffect() override {
        SceneObject& hero = controller->Owner();
        targetPosition.y = hero.Position().y;
        const float seconds = glm::distance(hero.Position(), targetPosition) / ShotSpeed;
        Tweener::Jump(&hero, targetPosition, kHeight, 1, seconds).SetEase(Ease::Linear).OnComplete(this, [this] {
            ShowAtTarget();
            InitPsArray();
            AoeEffectFinishHandler();
        });
    }

private:
    BOUND(Jump)
    static constexpr float kHeight = 3;
    float ShotSpeed = 20;
};

// The hero leaps out of sight, comes down on the target, and hits the area.
class AOE_Skill_Dumalo : public Aoe {
protected:
    void PlayEffect() override {
        shadow = controller->Owner().FindInside("Shadow_Character", /*inactiveToo=*/false);
        ShowMarks(false);
        CallAfter(kRises, &AOE_Skill_Dumalo::MoveTarget);
    }

private:
    BOUND(AOE_Skill_Dumalo)
    static constexpr double kRises = 0.8, kFalls = 0.3;

    void MoveTarget() {
        if (controller)
            controller->Owner().SetPosition({targetPosition.x, controller->Owner().Position().y, targetPosition.z});
        CallAfter(kFalls, &AOE_Skill_Dumalo::Fall);
    }
    void Fall() {
        if (controller) ShowMarks(true);
        ps->SetActive(true);
        AoeEffectFinishHandler();
    }
    void ShowMarks(bool isShown) {
        if (controller->heroFlag) controller->heroFlag->Owner().SetActive(isShown);
        controller->hpController->Owner().SetActive(isShown);
        if (shadow) shadow->SetActive(isShown);
    }

    Handle<SceneObject> ps, shadow;  // effect of the landing; the hero's shadow
};

// The hero vanishes, and hits the area on reappearing.
class SkillTransfer : public Aoe {
protected:
    void PlayEffect() override {
        controller->PauseBattle();
        Owner().SetPosition(controller->Owner().Position());
        startPs->SetActive(true);
        CallAfter(kLeaves, &SkillTransfer::HideSelf);
    }

private:
    BOUND(SkillTransfer)
    static constexpr double kLeaves = 0.5, kAway = 0.7;

    void HideSelf() {
        if (!controller) return Finish();
        disguise_.PutOn(controller->Owner(), "EF_Invisible_Vardane");
        controller->Owner().SetPosition(targetPosition);
        Owner().SetPosition(targetPosition);
        startPs->SetActive(false);
        endPs->SetActive(true);
        CallAfter(kAway, &SkillTransfer::ShowSelf);
    }
    void ShowSelf() {
        if (const auto hero = Cast<UnitController>(controller)) hero->ResumeBattleFindTarget();
        disguise_.TakeOff();
        endPs->SetActive(false);
        burst->SetActive(true);
        AoeEffectFinishHandler();
    }

    Handle<SceneObject> startPs, endPs, burst;  // effects at the start, at the destination, and on reappearing
    Disguise disguise_;
};

// The hero throws several grenades one after the other. The last one hits the whole area.
class AOE_Skill_MulitiGrenade : public Aoe {
protected:
    void PlayEffect() override {
        for (const auto* things : {&grenadeArray, &exposionArray})
            for (const auto& thing : *things) thing->SetActive(false);
        CallEvery(kPause, &AOE_Skill_MulitiGrenade::PlayGrenadeEffect);
    }

private:
    BOUND(AOE_Skill_MulitiGrenade)
    static constexpr double kPause = 0.3;
    static constexpr float kFlight = 0.3f, kHeight = 8, kScatterX = 5, kScatterZ = 4;

    void PlayGrenadeEffect() {
        const size_t index = rootIndex++;
        if (rootIndex == grenadeArray.size()) CancelCall(&AOE_Skill_MulitiGrenade::PlayGrenadeEffect);
        if (!controller) return Finish();
        const float side = index % 2 == 0 ? -1.f : 1.f;
        const Vector3 aside{Dice::Pick(0, kScatterX), 0, Dice::Pick(0, kScatterZ)};
        SceneObject& grenade = *grenadeArray[index];
        grenade.SetPosition(controller->GetAttackPointGoForName(rootNames.at(index))->Position());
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
    std::vector<std::string> rootNames;  // the part of the hero's model from which each grenade starts
    size_t rootIndex = 0;                // index of the next grenade
};

BIND(Jump, ShotSpeed)
BIND(AOE_Skill_Dumalo, ps)
BIND(SkillTransfer, startPs, endPs, burst)
BIND(AOE_Skill_MulitiGrenade, grenadeArray, exposionArray, rootNames)
