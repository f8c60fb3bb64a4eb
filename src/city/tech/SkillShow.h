#pragma once
#include "city/tech/TechModel.h"
#include "core/Singleton.h"
#include "engine/input/TouchHold.h"

// Shows the effect of an active skill that the player has used. The camera moves to the place where the skill acts, in
// the city or on the world map. On the map, touches are blocked until the show has ended.
class SkillShow : public Singleton<SkillShow> {
public:
    using Skill = TechModel::Skill;
    using UseResult = TechModel::UseResult;

    void UseActiveSkillSuccess(const Skill& skill, const UseResult& result);
    // Uses a skill that takes effect on the world map: the map opens first, and then the request is sent. `action` is
    // called before the map opens.
    void UseSkillAfterEffect(const Skill& skill, const Delegate<void()>& action);
    static void Stop();  // ends the show and allows touches again; called when the player is led elsewhere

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
