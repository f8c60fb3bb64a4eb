#pragma once
#include "core/OvrenUtils.h"

class BaseHUD;
class OvrenEntity;

// Base class of the objects that show nodes of the world map.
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

// The object that shows one node of the world map. It is reused for other nodes. Its OvrenEntity defines what the node
// looks like.
class OvrenComponent : public OvrenBaseEntity {
public:
    static constexpr int kFliesIn = 1;  // value of InitData's `initState`: the city has just moved to this tile

    void InitData(const Ref<Msg::WorldNodeData>& node, int initState);
    void UpdateData(const Ref<Msg::WorldNodeData>& node, bool isUpdate);  // `isUpdate`: the node has changed just now
    void Recycle();  // returns the model and the HUD to their pools, but not this object itself

    GameDataType GetGameDataType() const { return gameDataType; }
    // Returns the entity that defines the node's looks; nothing if the game can't show this kind of node.
    const Ref<OvrenEntity>& Entity() const { return ovrenEntity; }
    Ref<Msg::WorldNodeData> NodeData() const;
    Handle<BaseHUD> GetSimpleHud() const;

    // ---- Level of detail
    void Show();        // shows the model and the HUD
    void ShowSimple();  // shows only the HUD with its icon
    void Hide();
    void HudControl(bool active);
    bool IsInRectRange = false;  // whether the node is close enough to the camera to have a HUD
    void ResetInRectRangeState(bool inRect);

    // ---- Events of the node
    void Battle();
    bool BattleDefeat();  // shows that the node was beaten; returns true if this object stays for a while to do so
    void ChangeParent();
    // Updates the HUD to the player's relation to the node's owner; call it when that may have changed.
    void UpdateHudColor();
    void UpdateBgEffect();

    void OnDestroy() override;

private:
    BOUND(OvrenComponent)

    Ref<OvrenEntity> ovrenEntity;
    GameDataType gameDataType = GameDataType::None;
};
