#pragma once
#include "ui/windows/BaseUI.h"

// Something that the player gets with a new level of the main ship: a building, an area of the plain, a mine, a hero,
// or a new look of the city.
struct UnclockType {
    enum Kind : int32_t { Building = 1, Land = 2, Mine = 3, Hero = 4, Look = 5 };
    Kind Type = Building;
    int BuildID = 0;  // type of the building; the level allows the first one of this type, or one more
    int ShipID = 0;   // id of the area if Type is Land
    int heroId = 0;   // the hero whom calls can bring from this level on if Type is Hero
    int level = 0;    // the level that allows the building or brings the look

    // Returns what kind of thing this is, such as "New mines". For land, this is the whole text.
    std::string GetTitle() const;
    std::string GetName() const;  // returns its name, such as "Aether Well"; empty for land
};

// The window that celebrates a new level of the main ship and shows what the level unlocks.
class ShiplevelUpUnlockUI : public BaseUI {
public:
    static std::vector<UnclockType> OpenedBy(int level);
    static void MarkSeen(int level);  // remembers that the player has been told about this level of the main ship

    void InitUIData(const Values& parameters) override;  // `parameters`: [new level of the main ship]
    void CityUpgradeShow(int shipLevel);
    void DestroyGame();  // closes the window, and lets a light fly to the resource that the level introduces, if any
    void CloseGame();
    void CloseUI() override { DestroyGame(); }
    void OnExit() override;

private:
    BOUND(ShiplevelUpUnlockUI)
    void ShowShip() const;
    void FlyToNewResource() const;
    Handle<Text> levelText;
    Handle<SceneObject> Upgrade;  // parent of the cells that show what the level unlocks
    int level = 0;
};
