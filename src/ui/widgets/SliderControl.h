#pragma once

class NestedScrollRect;
namespace engine {
class Scrollbar;
class ScrollView;
}  // namespace engine

// Two pages side by side that can be swiped, with a tab for each, such as the channels of the chat. The tabs need
// change="OnValueChange0" and change="OnValueChange1".
class SliderControl : public Component {
public:
    Signal<int> onSelect;         // a page was selected; also called when its tab is tapped again
    Delegate<int()> currentPage;  // returns the page to show whenever the control becomes visible

    void Select(int index);         // glides to the page
    void TogglesChange(int index);  // acts like a tap on the page's tab
    void OnValueChange0(bool on);
    void OnValueChange1(bool on);
    void OnPointerDown() { mNeedMove = false; }
    void OnPointerUp();  // glides to the nearer page

    void ShowRectMask(bool isShow);      // switches the mask on or off; it is needed only while the pages move
    void RefreshCellsStates();           // lets all pages take touches
    void RefreshCellsStates(int index);  // lets only this page take touches

    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;

private:
    BOUND(SliderControl)
    Handle<Scrollbar> m_Scrollbar;  // its value is the scroll position: 0 shows the first page, 1 the second
    Handle<ScrollView> m_ScrollRect;
    std::vector<Handle<Toggle>> Toggles;
    std::vector<Handle<NestedScrollRect>> nestedScrolls;
    int mindex = 0;
    bool mNeedMove = false;
    float mMoveSpeed = 0;
};
