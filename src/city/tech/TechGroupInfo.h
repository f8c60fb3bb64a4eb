#pragma once
#include "city/tech/TechRecommendInfo.h"
#include "ui/widgets/BaseItemData.h"

// A group of technologies on the laboratory's first page.
class TechGroupInfo : public BaseItemData {
public:
    void Init(int group, int index, int libraryLevel, TechRecommendInfo::Action action);
    void ChangeData(int, const Value&) override {}  // not used, because the tile isn't part of a list
    void Research();                                // opens the group's tree, or says when it will be unlocked
    void SetLock(bool isUnlocked);
    static int GetOpenLevel(int group);  // the laboratory's level that unlocks the group

private:
    BOUND(TechGroupInfo)
    bool IsClosed() const;  // whether this server has closed the group
    void ShowLock(bool isLocked);
    void ShowProgress();

    Handle<Image> icon;
    Handle<Text> groupName, levels;
    Handle<Slider> progress;
    Handle<SceneObject> lockGo, researchingGo;
    int type = 0;
    TechRecommendInfo::Action mAction;
};
