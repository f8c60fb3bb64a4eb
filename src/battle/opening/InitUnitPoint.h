#pragma once

class OvrenRTSManager;
class UnitController;

// A place in a staged battle where somebody comes at a set time, and perhaps casts his skill or leaves again.
class InitUnitPoint : public Component {
public:
    void DelayInit(const Handle<OvrenRTSManager>& manager);  // its time begins
    void DelayUnitDie(const Handle<UnitController>& unit);   // one who has come in another way leaves at its time

private:
    BOUND(InitUnitPoint)
    void InitBattleLander();
    void InitData();
    void ShowTransport();
    void InitTransportArmy();
    void DestoryLander();
    void UnitDie();
    void InActive();
    void UseSkill();
    Handle<UnitController> Build(bool isPlayers) const;
    Handle<SceneObject> Show(std::string_view effect, std::string_view folder, Vector3 place) const;

    int id = 0;  // in HeroNew or Army
    bool isHero = false;
    bool isAttack = false;                                       // on the player's side
    bool isDefender = false;                                     // it may leave
    bool isLander = false, isTransport = false, isHolo = false;  // how it comes
    float delayJoinTime = 0, delayDie = 0, delaySkillTime = 0;   // seconds; the last two from its coming
    Vector3 skillPosition{0};                                    // zero: where the hero stands

    Handle<OvrenRTSManager> rtsManager;
    Handle<UnitController> uc;
    Handle<SceneObject> dropPodGo;
};
