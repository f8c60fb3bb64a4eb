#pragma once
#include "core/OvrenUtils.h"
#include "hero/roster/HeroData.h"
#include "ui/windows/BaseUI.h"

class LoopScrollRect;
namespace engine {
class GridLayout;
class ScrollView;
class Toggle;
}  // namespace engine

// All heroes: those who can be called now and the player's own, then those who are still to come. Tabs show only the
// heroes of one duty.
class HeroListUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnResume() override;
    void OnDestroy() override;
    void Train();
    void OnDbValueChange(int index);  // another tab

    Handle<BaseItemData> GetCellObject(const Value& heroId) override;
    void ScrollToCell(const Value& heroId) override;

private:
    BOUND(HeroListUI)
    void RefreshHeroListInfo();
    void ShowHeroes(bool areEntering);
    void RefreshHeroItem(const std::vector<Ref<HeroData>>& heroes, GridLayout& grid, OvrenUtils::Cells& cards,
                         bool areEntering);
    void RefreshList();
    int FindInList(const Value& heroId) const;  // -1: he is not in it
    Handle<BaseItemData> FindCard(int heroId);
    void ScrollTo(const BaseItemData& card);

    std::vector<Handle<Toggle>> db;  // all, then a duty each
    int duty = 0;                    // the one that is shown
    Handle<ScrollView> Scroll;       // two grids
    Handle<LoopScrollRect> loop;     // or one list, when nobody is still to come
    Handle<GridLayout> GridOwn, GridUnown;
    Handle<UIRect> UnownHeroTip;                     // between them
    OvrenUtils::Cells OwnHeroItems, UnownHeroItems;  // by hero: each keeps his card
};
