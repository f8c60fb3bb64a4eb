#pragma once
#include "ui/widgets/BaseItemData.h"
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// Windows for side stories, of which the game has none: they open, and show what their templates hold.

class SubStoryAmbushUi : public BaseUI {
private:
    BOUND(SubStoryAmbushUi)
};

class SubStoryGroundUi : public BaseUI {
private:
    BOUND(SubStoryGroundUi)
};

class SubStroyItemInfo : public BaseItemData {
public:
    void ChangeData(int, const Value&) override {}

private:
    BOUND(SubStroyItemInfo)
};

class StoryReview : public BaseUI {
public:
    void InitUIData(const Values&) override;

private:
    BOUND(StoryReview)
    Handle<LoopScrollRect> scrollView;
};
