#pragma once
#include "world/map/effects/ShipEffectManager.h"
#include "world/map/entities/OvrenEntity.h"

// A player's city. Those outside the player's alliance are no more than a signal to him.
class MainShipEntity : public OvrenEntity {
public:
    using OvrenEntity::OvrenEntity;

    bool bFlyIn = false;  // it lands before it is shown

    void InitData(const Ref<Msg::WorldNodeData>& node) override;
    void ReLoadModel() override;
    void SetHUDInfo() override;
    void UpdateData(const Ref<Msg::WorldNodeData>& node, bool isUpdate) override;
    void Recycle() override;
    bool BattleResult() override;  // it flies away

    void UpdateBgEffect();
    void ShowShipEffect(EffectModelType effectType);  // at once, for a skill that the player has used

private:
    void LoadModel(bool bServerCreate);
    bool PlayShipFlyAnimation(bool flyIn);  // false when there is nothing to show it with
    bool IsSceneFlagChange();               // brings ring and icon in line with whose it is; true when they were not
    void ChangeMainCityState(const Msg::WorldNodeData& node, bool isUpdate);
    void HideHud(bool bHide);

    ShipEffectManager ShipEffect;
};
