#pragma once
#include "hero/roster/HeroData.h"
#include "ui/windows/BaseUI.h"

class InfoUiBase;
struct ItemInfoEntity;

// The window of a single hero, with an animated model and pages to develop the hero. A hero who hasn't joined yet is
// shown fully developed.
class HeroInfoController : public BaseUI {
public:
    // Lets the hero join for the player's shards, and introduces the hero. Calls `joined` once the hero is in the list.
    static void CallAndWelcome(int heroId, const Delegate<void()>& joined = {});
    // Returns the id of a hero who can join for the shards among these items; 0 if there is none.
    static int FindHeroFor(const std::vector<Ref<ItemInfoEntity>>& items);

    void InitUIData(const Values& parameters) override;  // `parameters`: [Ref<HeroData>]
    void OnResume() override;
    void OnDestroy() override;

    void ClickLeftBtn() { ShowBeside(-1); }  // shows the previous hero of the list
    void ClickRightBtn() { ShowBeside(1); }
    void ShowOverView(bool isOn) { ShowPage(isOn, kOverView); }  // shows the first page; called by its tab
    void ShowStarup(bool isOn) { ShowPage(isOn, kStars); }
    void ShowAttribute(bool isOn) { ShowPage(isOn, kAttributes); }
    void ShowCombo(bool isOn) { ShowPage(isOn, kCombos); }
    void ShowGrowType(Handle<SceneObject> anchor);  // explains the hero's duty
    void ShowSoldierType(Handle<SceneObject> anchor);
    void ShowOrigin(int type);  // type 1 opens the sources of the hero's shards; other types do nothing
    void CloseAll();            // hides the panel with the pages until this window is on top again

private:
    BOUND(HeroInfoController)
    enum Page { kOverView, kStars, kAttributes, kCombos, kNotHad };

    void ShowPage(bool isOn, Page page);
    void OnHeroesChanged();
    void ShowBeside(int offset);
    void RefreshUI();
    void ShowHeader();
    void ShowTabs();
    void ShowCurrentPage();

    std::vector<Handle<InfoUiBase>> InfoUis;
    Handle<Toggle> btnOverView, btnCombo;
    Handle<SceneObject> TabObj, BottomObj;
    Handle<Image> HeroBackImage;
    std::vector<Handle<SceneObject>> RareTipShows;
    // Red points on the tabs. The first means that all six equipment slots are empty and can be filled; the second,
    // that the hero can gain a star.
    std::vector<Handle<SceneObject>> RedTipShows;

    Handle<Text> heroName, HeroRare, GrowthText, TroopTypeText;
    Handle<Image> GrowthImage, TroopTypeImage;
    std::vector<Handle<Image>> StartObjs, QulityImages;

    Ref<HeroData> mHeroData;
    // The page that the player has chosen; a hero who hasn't joined has only the page kNotHad.
    Page currentType = kOverView;
};
