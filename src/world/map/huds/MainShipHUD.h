#pragma once
#include "world/map/huds/BaseHUD.h"

// The label of a city: its owner and its level.
class MainShipHUD : public BaseHUD {
public:
    void InitData(const Ref<Msg::WorldNodeData>& node) override { UpdateData(node); }
    void UpdateData(const Ref<Msg::WorldNodeData>& node) override;
    // From afar, cities of other alliances have the colour of their flag, unless they are friends or enemies.
    void UpdateColor(Color color) override { BaseHUD::UpdateColor(flagColor_.value_or(color)); }
    bool IsOwn() const override { return ownMark->IsActive(); }

    // Returns the colour of the flag's ground, or nothing if `flag` is empty.
    static std::optional<Color> FlagColor(const std::string& flag);

private:
    BOUND(MainShipHUD)

    Handle<Text> playerNameText, playerLevText;
    Handle<Graphic> levelPlate;   // behind the level
    Handle<SceneObject> ownMark;  // rings round the icon of the player's own city
    Handle<Image> town;           // picture of the city on the icon
    std::optional<Color> flagColor_;
};
