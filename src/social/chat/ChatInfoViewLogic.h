#pragma once
#include "ui/widgets/BaseItemData.h"

class SliderControl;

// The newest lines of the chat on the main screen, with a page for each channel. A tap opens the chat.
class ChatInfoViewLogic : public Component {
public:
    void RefreshLoopScroll(int index);  // shows the channel with this index
    void RefreshTalk();
    void OpenChatWindow();
    void RefreshCellsStates(int index);  // shows the text of this page and hides the others
    void RefreshCellsStates();
    void ShowRectMask(bool isShow);

    void OnCreate() override;
    void OnLateFrame() override;

private:
    BOUND(ChatInfoViewLogic)
    void ShowLines(bool isShown);
    void HideLines();

    std::vector<Handle<Text>> MsgTexts;
    Handle<SliderControl> SliderCtrl;
    int mIndex = 0;
    std::string shownLines_;  // text of the page for which the strip has opened last
    // Whether lines have changed; the text is updated at the end of the frame, once for all of them.
    bool isStale_ = true;
    bool isQuiet_ = true;  // whether no channel has lines
};

// A list cell that shows a chat line with its sender and time in one text.
class ChatInfoViewItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& data) override;

private:
    BOUND(ChatInfoViewItem)

    Handle<Text> MsgText;
};
