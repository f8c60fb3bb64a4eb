#pragma once
#include "ui/windows/BaseUI.h"

class ExpeditionUIChapterMap;
class ReuseGridLayoutGroup;
namespace engine {
class Image;
class Text;
}  // namespace engine

// The map of the campaign. The player travels from chapter to chapter, as far as his main ship allows.
class ExpeditionUI_newC : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [mission to be shown], or nothing
    void OnResume() override;
    void OnDestroy() override;
    void OnLateFrame() override;
    Handle<BaseItemData> GetCellObject(const Value& missionId) override;

    void OpenAddOLDetail();
    void OpenHeroExplore();
    void ClickLock();
    void TurnLeft();
    void TurnRight();

private:
    BOUND(ExpeditionUI_newC)
    int ChooseChapter(int mission) const;
    void LimitScrolling();
    void UpdateChapter(int index, Handle<SceneObject> cell);
    void ShowTipsCallback(Handle<SceneObject> cell);
    Handle<ExpeditionUIChapterMap> GetMap() const;  // the one that is in view
    void RefreshStrength();
    Routine PlayFirstVisit();
    std::vector<Handle<ExpeditionUIChapterMap>> GetMaps() const;

    Handle<ReuseGridLayoutGroup> GridMiddleWithData;
    Handle<SceneObject> ButtonLeft, ButtonRight, ButtonRightLock, HeroExploreObj, HeroExploreRed;
    Handle<Text> strength;
    Handle<Image> BgTween;  // covers the map at the first visit
    int _needShowDetial = -1;
    int firstChapter_ = 1;  // that it shows
    int lastChapter_ = 1;   // that can be reached
    int shipLimit = 0;      // the ship's level for the next one; 0: there is none
};
