#pragma once
#include "core/OvrenUtils.h"

class BaseHUD;
class OvrenEntity;

// Something that stands on the world map.
class OvrenBaseEntity : public Component {
public:
    void OnCreate() final { AwakeEntity(); }
    void OnStart() final { StartEntity(); }

protected:
    virtual void AwakeEntity() {}
    virtual void StartEntity() {}

private:
    BOUND(OvrenBaseEntity)
};

// The view of one node. It is used again and again; what the node looks like is up to the entity of its kind.
class OvrenComponent : public OvrenBaseEntity {
public:
    static constexpr int kFliesIn = 1;  // value of initState: the city has just moved here

    void InitData(const Ref<Msg::WorldNodeData>& node, int initState);
    void UpdateData(const Ref<Msg::WorldNodeData>& node, bool isUpdate);  // `isUpdate`: it has changed just now
    void Recycle();  // returns everything borrowed; the caller keeps the view itself

    GameDataType GetGameDataType() const { return gameDataType; }
    // Returns the looks of the node; nothing if the game can't show this kind.
    const Ref<OvrenEntity>& Entity() const { return ovrenEntity; }
    Ref<Msg::WorldNodeData> NodeData() const;
    Handle<BaseHUD> GetSimpleHud() const;

    // ---- Level of detail
    void Show();        // shows the model and the HUD
    void ShowSimple();  // shows only the HUD with its icon
    void Hide();
    void HudControl(bool active);
    bool IsInRectRange = false;  // close enough to the camera to have a HUD
    void ResetInRectRangeState(bool inRect);

    // ---- Events of the node
    void Battle();
    bool BattleDefeat();  // true: the view stays for a while to show the defeat
    void ChangeParent();
    void UpdateHudColor();  // call this when friends or enemies have changed
    void UpdateBgEffect();

    void OnDestroy() override;

private:
    BOUND(OvrenComponent)

    Ref<OvrenEntity> ovrenEntity;
    GameDataType gameDataType = GameDataType::None;
};
