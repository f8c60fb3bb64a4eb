#pragma once
#include "hero/roster/HeroData.h"
#include "ui/windows/BaseUI.h"

class AttributeTipsMask;
class InfoUiBase;
namespace engine {
class Image;
class Text;
class Toggle;
}  // namespace engine

// One hero, large and alive, with the pages on which he grows. One who has not joined yet is shown as he could become.
class HeroInfoController : public BaseUI {
public:
    static void Welcome(int heroId);  // lets one who has just joined step forward

    void InitUIData(const Values& parameters) override;  // [Ref<HeroData>]
    void OnResume() override;
    void OnDestroy() override;

    void ClickLeftBtn() { ShowBeside(-1); }  // the hero who stands beside him in the list
    void ClickRightBtn() { ShowBeside(1); }
    void ShowPage(bool isOn);   // another tab
    void ShowOrigin(int type);  // 1: where his shards come from
    void CloseAll();            // the panel with the pages, until it is on top again

private:
    BOUND(HeroInfoController)
    enum Page { kNotHad = 4 };  // the last one, without a tab; the others are in the order of the tabs

    void OnHeroesChanged();
    void ShowBeside(int offset);
    void RefreshUI();
    void ShowHeader();
    void ShowTabs();
    void ShowCurrentPage();

    std::vector<Handle<InfoUiBase>> InfoUis;
    std::vector<Handle<Toggle>> TabObj;
    Handle<SceneObject> TabBar, BottomObj;
    Handle<Image> HeroBackImage;
    std::vector<Handle<SceneObject>> RareTipShows;
    std::vector<Handle<SceneObject>> RedTipShows;  // on the tabs: he can put on all pieces, he can win a star

    Handle<Text> heroName, HeroRare, GrowthText, TroopTypeText;
    Handle<Image> GrowthImage, TroopTypeImage;
    Handle<AttributeTipsMask> GrowthTips, TroopTypeTips;
    std::vector<Handle<Image>> StartObjs, QulityImages;

    Ref<HeroData> mHeroData;
};
