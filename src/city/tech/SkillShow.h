#pragma once
#include "city/tech/TechModel.h"
#include "core/Singleton.h"
#include "core/TouchHold.h"

// Shows what an active skill does that the player has called for: it takes him to where the skill acts, in the city or
// on the world map. On the map, touches are off until its end.
class SkillShow : public Singleton<SkillShow> {
public:
    using Skill = TechModel::Skill;
    using UseResult = TechModel::UseResult;

    void UseActiveSkillSuccess(const Skill& skill, const UseResult& result);
    // For those that are used only once he sees his city on the map. `action` is called when the way begins.
    void UseSkillAfterEffect(const Skill& skill, const Delegate<void()>& action);
    static void Stop();  // he is led elsewhere

    void OnCreate() override;

private:
    BOUND(SkillShow)
    using Step = std::function<void()>;

    void PlayLibraryEffect(const Skill& skill);
    void PlayHospoitalEffect(const Skill& skill);
    void PlaySendTroopsEffect(const UseResult& result);
    void PlayResourceEffect(const UseResult& result);
    void Focus(int buildType, std::function<void(int block)> arrived);
    static Routine WaitOnBlock(int block, std::function<void(int block)> show);
    static void ShowGetResourceTips(const UseResult& result);

    void OnWorldMap(Step step);
    Routine WaitForMap(Step play);
    Routine PlayProtectEffect(Skill skill);
    Routine PlayDefenceEffect();
    Routine PlayCallTroopsEffect(Skill skill);

    float waitEffectTime = 1.2f;
    std::optional<TouchHold> hold_;
};
