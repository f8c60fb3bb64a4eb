#include "debug/tools/TestScrollView.h"

#include "ui/widgets/LoopScrollRect.h"

BIND(TestScrollView, scrollView)
BIND(TestItem, text)

TestScrollViewData& TestScrollViewData::GetInstance() {
    static TestScrollViewData data;
    return data;
}

std::string TestScrollViewData::GetNameForIndex(int index) {
    for (size_t i = listName.size(); i < kCount; ++i) listName.push_back(fmt::format("name:{}", i));
    return static_cast<size_t>(index) < listName.size() ? listName[index] : "none";
}

void TestScrollView::OnStart() {
    scrollView->totalCount = TestScrollViewData::kCount;
    scrollView->RefillCells();
}

void TestItem::ChangeData(int index, const Value&) {
    text->SetText(TestScrollViewData::GetInstance().GetNameForIndex(index));
}
