#pragma once
#include "ui/widgets/BaseItemData.h"

class LoopScrollRect;

// Names with which a developer tries out a scrolling list.
class TestScrollViewData {
public:
    static constexpr int kCount = 80;
    static TestScrollViewData& GetInstance();
    std::string GetNameForIndex(int index);

private:
    std::vector<std::string> listName;
};

// A component that fills a list with the names of TestScrollViewData.
class TestScrollView : public Component {
public:
    void OnStart() override;

private:
    BOUND(TestScrollView)

    Handle<LoopScrollRect> scrollView;
};

class TestItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& data) override;

private:
    BOUND(TestItem)

    Handle<Text> text;
};
