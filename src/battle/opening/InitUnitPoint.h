#pragma once

class OvrenRTSManager;
class UnitController;

// A place in a staged battle where a unit appears at a set time. It may cast its skill or leave again.
class InitUnitPoint : public Component {
public:
    void DelayInit(const Handle<OvrenRTSManager>& manager);  // lets the unit appear after delayJoinTime
    // Lets `unit`, which other code has placed on the field, leave after `delayDie` seconds if `isDefender` is set.
    void DelayUnitDie(const Handle<UnitController>& unit);

private:
    BOUND(InitUnitPoint)
    void InitBattleLander();
    void InitData();
    void ShowTransport();
    void InitTransportArmy();
    void DestoryLander();
    void UnitDie();
    void LoseSuitcase();
    void RunAway();
    void InActive();
    void UseSkill();
    Handle<UnitController> Build(bool isPlayers) const;
    void ClimbOut(SceneObject& figure) const;
    Handle<SceneObject> Show(std::string_view effect, std::string_view folder, Vector3 place) const;

    int id = 0;  // id in the table HeroNew or, for troops, in Army
    bool isHero = false;
    bool isAttack = false;    // whether the unit fights for the player; troops that come by transport never do
    bool isDefender = false;  // whether the unit leaves again after delayDie
    // How the unit comes: in a pod; by transport; as a hologram.
    bool isLander = false, isTransport = false, isHolo = false;
    float delayJoinTime = 0, delayDie = 0, delaySkillTime = 0;  // in seconds; the last two count from the arrival
    Vector3 skillPosition{0};  // place where the hero casts the skill; zero: where the hero stands

    Handle<OvrenRTSManager> rtsManager;
    double dueTime = 0;  // when the hero's lesson was due, in game time; 0 before that
    Handle<UnitController> uc;
    Handle<SceneObject> dropPodGo;
};
