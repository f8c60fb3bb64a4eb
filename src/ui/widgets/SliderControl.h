#pragma once
#include <vector>

class NestedScrollRect;
namespace engine {
class Scrollbar;
class ScrollView;
class Toggle;
}  // namespace engine

// Two pages side by side that are swiped, with a tab for each, such as the channels of the chat. Its tabs say
// change="OnValueChange0" and change="OnValueChange1".
class SliderControl : public Component {
public:
    Signal<int> onSelect;         // a page has been chosen; also once more when its tab is tapped again
    Delegate<int()> currentPage;  // asked whenever it comes into view

    void Select(int index);         // glides there
    void TogglesChange(int index);  // the same as a tap on its tab
    void OnValueChange0(bool on);
    void OnValueChange1(bool on);
    void OnPointerDown() { mNeedMove = false; }
    void OnPointerUp();  // it goes on to the nearer page

    void ShowRectMask(bool isShow);      // needed only while the pages move
    void RefreshCellsStates();           // all pages take touches
    void RefreshCellsStates(int index);  // only this one

    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;

private:
    BOUND(SliderControl)
    Handle<Scrollbar> m_Scrollbar;  // its value is the page
    Handle<ScrollView> m_ScrollRect;
    std::vector<Handle<Toggle>> Toggles;
    std::vector<Handle<NestedScrollRect>> nestedScrolls;
    int mindex = 0;
    bool mNeedMove = false;
    float mMoveSpeed = 0;
};
