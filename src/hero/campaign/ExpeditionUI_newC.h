#pragma once
#include "ui/windows/BaseUI.h"

class CityTask;
class ExpeditionUIChapterMap;
class RedTipShow;
class ReuseGridLayoutGroup;

// The window with the map of the campaign. The player scrolls from chapter to chapter, as far as the main ship's level
// allows.
class ExpeditionUI_newC : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [id of the mission to be opened], or nothing
    void OnResume() override;
    void OnExit() override;
    void OnDestroy() override;
    void OnLateFrame() override;
    Handle<BaseItemData> GetCellObject(const Value& missionId) override;
    void ScrollToCell(const Value& missionId) override;  // turns to the mission's land

    void OpenAddOLDetail();
    void OpenHeroExplore();
    void ClickLock();
    void TurnLeft();
    void TurnRight();

private:
    BOUND(ExpeditionUI_newC)
    using FillCell = void (ExpeditionUI_newC::*)(int index, Handle<SceneObject> cell);
    void PlayMusic();
    void ShowReward();
    void CheckFirstVisit();
    Routine PlayFirstVisit();
    void LimitScrolling();
    int ChooseStartIndex() const;
    static int CurrentIndex();

    void InitLayer(ReuseGridLayoutGroup& grid, size_t count, FillCell fill);
    size_t ChapterIndexOf(int page) const;
    Handle<SceneObject> FillPage(const Handle<SceneObject>& cell, const std::string& name) const;
    void UpdateChildrenCallback_back(int index, Handle<SceneObject> cell);
    void UpdateChildrenCallback_middle(int index, Handle<SceneObject> cell);
    void UpdateChildrenCallback_front(int index, Handle<SceneObject> cell);
    void UpdateChildrenCallback_top(int index, Handle<SceneObject> cell);
    void InitChapter(ExpeditionUIChapterMap& map);
    void ShowTipsCallback(Handle<SceneObject> cell);
    std::vector<Handle<ExpeditionUIChapterMap>> GetMaps() const;

    void RefreehHeroExploreBtnState();
    void RefreshStrength();

    // ---- Four layers: the background colour, the land with its missions, the haze above it, and the chapter's name

    // For each of the map's three layers, the names of the sprites or templates that it shows, one for each chapter.
    std::vector<std::string> ChapterMapsBack, ChapterMapsMiddle, ChapterMapsFront;
    Handle<ReuseGridLayoutGroup> GridBack;  // the layer that the player scrolls; the other layers follow it
    Handle<ReuseGridLayoutGroup> GridMiddleWithData, GridFront, GridTop;
    Handle<UIRect> Scroll;
    float StartFactor = 1;
    bool WithStartAnimation = true;

    Handle<SceneObject> ButtonLeft, ButtonRight, ButtonRightLock, HeroExploreObj;
    Handle<RedTipShow> HeroExploreRed;  // red dot for explorations that can be begun or collected
    Handle<Text> strength;
    Handle<CityTask> task;  // exists only if the current task's reward waited when the map opened
    Handle<Image> BgTween;  // picture that covers the map at the first visit

    std::vector<Handle<ExpeditionUIChapterMap>> ChapterMaps;  // indexed by chapter; only those near the view exist
    int _needShowDetial = -1;
    int firstVisit_ = 0;             // id of the routine PlayFirstVisit
    int StartIndex = 1;              // index of the chapter that is shown first
    int currentIndex_ = 0;           // index of the current mission's chapter when the window opened
    float BackMin = 0, BackMax = 0;  // how far the map can be scrolled to each side of StartIndex
    int shipLimit = 0;               // level of the main ship that unlocks the first chapter beyond the end of the map
};
