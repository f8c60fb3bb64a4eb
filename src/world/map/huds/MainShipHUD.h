#pragma once
#include "world/map/huds/BaseHUD.h"

// The label of a city: its owner and its level.
class MainShipHUD : public BaseHUD {
public:
    void InitData(const Ref<Msg::WorldNodeData>& node) override { UpdateData(node); }
    void UpdateData(const Ref<Msg::WorldNodeData>& node) override;
    // From afar, only the cities of the player, of friends and of enemies stand on a disc in the colour of the
    // relation.
    void UpdateColor(Color color) override;
    bool IsOwn() const override { return ownMark->IsActive(); }

    // Returns the colour of the flag's ground, or nothing if `flag` is empty.
    static std::optional<Color> FlagColor(const std::string& flag);
    // Returns this sprite of the map's atlas, with roofs in the colour of the flag.
    static Ref<Sprite> InFlagColor(const std::string& sprite, const std::string& flag, int level = 0);

private:
    BOUND(MainShipHUD)

    Handle<Text> playerNameText, playerLevText;
    Handle<Graphic> levelPlate;   // behind the level
    Handle<SceneObject> ownMark;  // rings round the icon of the player's own city
    Handle<Image> town;           // picture of the city on the icon
    bool isStranger_ = false;     // whether the owner is neither a friend nor an enemy of the player
};
