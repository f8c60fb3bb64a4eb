#pragma once
#include "core/OvrenUtils.h"

class BaseHUD;
class EffectControlManager;
class OvrenComponent;
namespace Ovren::GDS {
class MapModelConfig;
}

// A target of attacks on the world map.
class IOvrenEntity {
public:
    virtual ~IOvrenEntity() = default;
    virtual void Battle() = 0;  // shows that a march has begun to fight the target
    // Shows that the target is beaten. Returns true if the target stays on the map meanwhile; it then calls
    // RecycleAfterBattle at the end.
    virtual bool BattleResult() = 0;
};

// Shows one node of the map: a model, a ring below it in the colour of its owner, and a HUD. Each kind of node derives
// from this class and registers itself with an EntityKind. Overrides call the base function first.
class OvrenEntity : public Object, public IOvrenEntity {
public:
    explicit OvrenEntity(Handle<OvrenComponent> view) : ovren(std::move(view)) {}

    void Init(const Ref<Msg::WorldNodeData>& node, bool IsShowModel);

    // ---- Overridden by the kinds of nodes
    virtual void InitData(const Ref<Msg::WorldNodeData>& node);  // stores the node; overrides also call SetModelConfig
    virtual void ReLoadModel();  // loads the ring if it is missing; overrides also call LoadModel
    virtual void SetHUDInfo();
    virtual void UpdateData(const Ref<Msg::WorldNodeData>& node, bool isUpdate);
    virtual void DestroyModel();
    virtual void Recycle();
    void Battle() override {}
    bool BattleResult() override { return false; }

    void InitHUD();
    void HUDControll(bool active);
    // Moves the model from its OvrenComponent to the layer of cities, where it stays while the node's defeat is shown.
    void ChangeParent();
    void RecycleAfterBattle();
    AllianceRelationState GetRelationState() const;
    Color ChangeLineColor(float alpha) const;
    Handle<SceneObject> GetEntityModel() const { return entityModel; }

    Ref<Msg::WorldNodeData> NodeData;
    Handle<BaseHUD> EntityHUD;

protected:
    static constexpr float kRingAlpha = 0.25f;

    void SetModelConfig(int mapModel);  // `mapModel`: an id in the table MapModelConfig
    bool IsOwnOrAllied() const;
    void LoadModel(std::string assetName, std::string_view path);
    void ShowFront();  // turns the model towards the camera
    void LoadBgEffect();
    void LoadBgEffect(const std::string& name, std::string_view path);
    void UnLoadBgEffect();
    void SetBgEffectColor(Color color);  // sets the colour of the ring and of the HUD's icon

    Handle<OvrenComponent> ovren;
    Handle<SceneObject> entityModel, EffectGo;  // the model, and the ring below it
    Ref<Ovren::GDS::MapModelConfig> modelConfig;
    std::string headIcon, bottomRing;

private:
    void LoadHUD();
    float RingScale() const;

    Handle<EffectControlManager> EffectManager;
    Color relationShipColor;
};
