#pragma once
#include "core/OvrenUtils.h"
#include "hero/roster/HeroData.h"
#include "ui/windows/BaseUI.h"

class LoopScrollRect;
namespace engine {
class GridLayout;
class ScrollView;
}  // namespace engine

// The window with all heroes. The player's heroes and those who can join now come first, then the others. The first tab
// shows all heroes, each other tab those of one duty.
class HeroListUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnResume() override;
    void OnDestroy() override;
    void Train();
    void OnDbValueChange(int index);  // shows the heroes of a tab when the player opens it

    Handle<BaseItemData> GetCellObject(const Value& heroId) override;
    void ScrollToCell(const Value& heroId) override;

private:
    BOUND(HeroListUI)
    void RefreshHeroListInfo();
    void ShowHeroes(bool areEntering);
    void RefreshHeroItem(const std::vector<Ref<HeroData>>& heroes, GridLayout& grid, OvrenUtils::Cells& cards,
                         bool areEntering);
    void RefreshList();
    // Returns the hero's index among the heroes who have joined or can join now; -1 if the hero isn't among them.
    int FindInList(const Value& heroId) const;
    Handle<BaseItemData> FindCard(int heroId);
    void ScrollTo(const BaseItemData& card);

    std::vector<Handle<Toggle>> db;  // the tabs: one for all heroes, then one for each duty
    int duty = 0;                    // number of the duty that is shown; 0: all
    Handle<ScrollView> Scroll;       // contains the two grids
    Handle<LoopScrollRect> loop;     // replaces the grids if there is only one group of heroes
    Handle<GridLayout> GridOwn, GridUnown;
    Handle<UIRect> UnownHeroTip;  // the separator between the grids
    // The cards in the grids, keyed by the hero's id, so that each hero keeps the same card.
    OvrenUtils::Cells OwnHeroItems, UnownHeroItems;
};
