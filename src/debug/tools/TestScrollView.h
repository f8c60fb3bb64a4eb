#pragma once
#include "ui/widgets/BaseItemData.h"

class LoopScrollRect;

// Names to try a list with.
class TestScrollViewData {
public:
    static constexpr int kCount = 80;
    static TestScrollViewData& GetInstance();
    std::string GetNameForIndex(int index);

private:
    std::vector<std::string> listName;
};

// Fills a list with them.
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
