#pragma once
#include "world/map/effects/ShipEffectManager.h"
#include "world/map/entities/OvrenEntity.h"

// A player's city on the map. Cities of players outside the alliance appear as holograms, with the ring and the icon of
// an unidentified signal.
class MainShipEntity : public OvrenEntity {
public:
    using OvrenEntity::OvrenEntity;

    bool bFlyIn = false;  // whether the landing is played before the city is shown

    void InitData(const Ref<Msg::WorldNodeData>& node) override;
    void ReLoadModel() override;
    void SetHUDInfo() override;
    void UpdateData(const Ref<Msg::WorldNodeData>& node, bool isUpdate) override;
    void Recycle() override;
    // Plays the take-off of a city that leaves its tile. The animation has its own copy of the model, so this entity
    // can be released at once.
    bool BattleResult() override;

    void UpdateBgEffect();
    // Gives a city's model the size and the parts that the main ship has at this level.
    static void ShowLevel(SceneObject& ship, int level);
    // Gives a city's roofs the colour of the player or of the alliance's flag, and shows the player's banner.
    static void ShowOwner(SceneObject& city, bool isOwn, const std::string& allianceFlag);
    static void PaintRoofs(SceneObject& city, Color color);  // colours all parts named "roofs", and flags
    void ShowShipEffect(EffectModelType effectType);         // shows the effect with its opening animation

private:
    void LoadModel(bool bServerCreate);
    void ShowTown();  // gives the model the look of its level and owner
    // Plays the landing if `flyIn` is true, otherwise the take-off; returns false if the animation can't be loaded.
    bool PlayShipFlyAnimation(bool flyIn);
    // Chooses the ring and the icon by the relation to the owner; returns whether they have changed.
    bool IsSceneFlagChange();
    void ChangeMainCityState(const Msg::WorldNodeData& node, bool isUpdate);
    void HideHud(bool bHide);

    ShipEffectManager ShipEffect;
};
