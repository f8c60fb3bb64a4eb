#pragma once

class SimpleHUD;
class TroopModelControl;
namespace engine {
class ClipPlayer;
class TextMesh;
}  // namespace engine
namespace Ovren::GDS {
class MarchingUnitNumber;
}

enum MarchingModelState { MarchingModelState_Normal = 0, MarchingModelState_Battle = 1 };

// A troop that marches over the map. Its first place on the road follows from the server's time. From there it moves at
// an even speed, so that it arrives just before the march ends.
class MarchingQueue : public Component, public PointerHandler {
public:
    // ---- The march's way
    void InitQueue(const Ref<Msg::MarchRoad>& road);
    void OnSpeedUp(const Ref<Msg::MarchRoad>& road);             // takes new times for the current part of the way
    void UpdateQueueMarchRoad(const Ref<Msg::MarchRoad>& road);  // starts the next part of the way
    void StarBattle(float time);
    // Returns the troop to its pool. If it hasn't reached its destination yet, shows it there for a moment first.
    void LateRecycle();
    Msg::WPoint GetCurGrid() const;
    bool IsFighting() const { return animationState == MarchingModelState_Battle; }
    Vector3 PlaceOfAction() const;  // returns the troop's place, or that of its enemy while they fight

    // ---- The march's model
    void InitMarchDetail(const Ref<Msg::MarchExterior>& exterior);
    void UpdateMarchDetail(const Ref<Msg::MarchExterior>& exterior);
    void SetGazedByCamera(bool bGaze);
    // Returns a text such as "Marching(00:01:20)"; nothing unless the troop is under way.
    std::optional<std::string> TimeLine() const;

    Ref<Msg::MarchRoad> Road;
    // The march's owner, size, heroes and titan; nothing until the server has sent them.
    Ref<Msg::MarchExterior> Exterior;

    // Handles taps on this object's own collider. The collider of the model has an OvrenEntityClick.
    bool HandlesPress() const override { return true; }
    void OnPointerClick(const PointerEvent& event) override;

    void OnEnable() override { bLateRecycle = false; }
    void OnFrame() override;
    void OnDisable() override;

private:
    BOUND(MarchingQueue)
    void TakeLeg(const Ref<Msg::MarchRoad>& road);
    void PlaceByClock();
    void ChangeSpeed(Vector3 from, int64_t start);
    float HeightOverCity() const;
    bool IsFirstFight() const;
    void EndBattle();
    void ChangeState(MarchingModelState state);

    void LoadModel();
    void MakeModel(std::string_view folder);
    void ChangeModelCount();
    void FaceTheEnd();
    void ShowSpeedEffect();
    void ShowMelee();    // lets soldiers fight on the ground before the target
    void DecideMelee();  // lets one side of a siege beat the other, as the server has decided
    void EndMelee();     // lets the winners of a siege cheer
    void ShowTitan();

    float posdis = 0;  // distance from the target at which an attacking troop stops
    Handle<TextMesh> posText, nameText;

    float marchSpeed = 1;
    Vector3 startPoint{0}, endPoint{0};
    // The troop's place at `lastTime`. Later places are calculated from it, because the sum of many small steps would
    // be inexact on such a large map.
    Vector3 lastPlace{0};
    double lastTime = 0;
    MarchingModelState animationState = MarchingModelState_Normal;
    bool bLateRecycle = false;
    int laterFrame = 0;

    Ref<Ovren::GDS::MarchingUnitNumber> modelData;
    Handle<SceneObject> mModelGo, melee;
    Handle<ClipPlayer> modelAnimation;
    Handle<TroopModelControl> troopControl;
    Handle<SimpleHUD> hud;
};
