#pragma once
#include "hero/roster/HeroData.h"
#include "ui/windows/BaseUI.h"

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
    void ShowOverView(bool isOn) { ShowPage(isOn, kOverView); }  // the tabs
    void ShowStarup(bool isOn) { ShowPage(isOn, kStars); }
    void ShowAttribute(bool isOn) { ShowPage(isOn, kAttributes); }
    void ShowCombo(bool isOn) { ShowPage(isOn, kCombos); }
    void ShowGrowType(Handle<SceneObject> anchor);  // explains his duty
    void ShowSoldierType(Handle<SceneObject> anchor);
    void ShowOrigin(int type);  // 1: where his shards come from
    void CloseAll();            // the panel with the pages, until it is on top again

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
    std::vector<Handle<SceneObject>> RedTipShows;  // on the tabs: he can put on all pieces, he can win a star

    Handle<Text> heroName, HeroRare, GrowthText, TroopTypeText;
    Handle<Image> GrowthImage, TroopTypeImage;
    std::vector<Handle<Image>> StartObjs, QulityImages;

    Ref<HeroData> mHeroData;
    Page currentType = kOverView;  // for one who has joined
};
