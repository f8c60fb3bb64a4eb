#pragma once
#include "city/tech/TechModel.h"
#include "core/Singleton.h"

class City;

// Takes the player to where something happens, in the city or on the world map. It stays while scenes come and go.
class OvrenTaskManager : public Singleton<OvrenTaskManager> {
public:
    static Handle<City> GetCity();  // the main screen, of whichever scene

    void SetSceneChangedAction(Delegate<void()> action) { afterSceneChanged_ = std::move(action); }
    void DoAfterSceneChanged() { std::exchange(afterSceneChanged_, nullptr)(); }
    void OpenExpedition();  // the map of the campaign, once the windows that close have gone

    // ---- Showing what a skill does that he has called for (OvrenTaskManagerSkills.cpp). Touches are off until its
    // end.

    using Skill = TechModel::Skill;
    using UseResult = TechModel::UseResult;
    void UseActiveSkillSuccess(const Skill& skill, const UseResult& result);
    // For those that are used only once he sees his city on the map. `action` is called when the way begins.
    void UseSkillAfterEffect(const Skill& skill, const Delegate<void()>& action);

private:
    BOUND(OvrenTaskManager)
    using Step = std::function<void()>;
    void InCity(Step step);
    void OnWorldMap(Step step);

    void PlayLibraryEffect(const Skill& skill);
    void PlayHospoitalEffect(const Skill& skill);
    void PlaySendTroopsEffect(const UseResult& result);
    void PlayResourceEffect(const UseResult& result);
    void Focus(int buildType, std::function<void(int block)> arrived);
    static void ShowGetResourceTips(const UseResult& result);

    Routine PlayProtectEffect(Skill skill);
    Routine PlayDefenceEffect();
    Routine PlayCallTroopsEffect(Skill skill);

    float waitEffectTime = 1.2f;
    Delegate<void()> afterSceneChanged_;
};
