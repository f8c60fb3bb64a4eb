#pragma once
#include "city/tech/TechRecommendInfo.h"
#include "ui/widgets/BaseItemData.h"

// A group of technologies on the laboratory's first page.
class TechGroupInfo : public BaseItemData {
public:
    void Init(int group, int index, int libraryLevel, TechRecommendInfo::Action action);
    void ChangeData(int, const Value&) override {}  // it stands in no list
    void Research();                                // opens its tree, or says when it opens
    void SetLock(bool isUnlocked);
    static int GetOpenLevel(int group);  // of the laboratory

private:
    BOUND(TechGroupInfo)
    bool IsClosed() const;  // on this server
    void ShowLock(bool isLocked);

    Handle<Image> icon;
    Handle<Text> groupName;
    Handle<SceneObject> lockGo, researchingGo;
    int type = 0;
    TechRecommendInfo::Action mAction;
};
