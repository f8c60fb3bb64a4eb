#pragma once
#include "ui/windows/BaseUI.h"

// The help window with five pages about the world map. Parameter: the page, an id in the table Help.
class WorldHelpUI : public BaseUI {
public:
    enum Page { kMonsters = 45, kGathering = 46, kScouting = 47, kAllianceBuildings = 48, kRallies = 49 };

    void InitUIData(const Values& parameters) override;

    void WarShipHelp(bool Open) { Turn(Open, Tog1, kMonsters); }
    void CollectionHelp(bool Open) { Turn(Open, Tog2, kGathering); }
    void EnemyHelp(bool Open) { Turn(Open, Tog3, kScouting); }
    void UnionHelp(bool Open) { Turn(Open, Tog4, kAllianceBuildings); }
    void AggreGationHelp(bool Open) { Turn(Open, Tog5, kRallies); }
    void HelpDesc(int type);

private:
    BOUND(WorldHelpUI)
    void Turn(bool isOpen, const Handle<Toggle>& tab, Page page);

    Handle<Text> Title, Desc;
    Handle<Image> Icon;
    Handle<Toggle> Tog1, Tog2, Tog3, Tog4, Tog5;
};
