#pragma once

// The menu of a line, in the chat or in a private mail.
class ChatTouchTips : public Component {
public:
    enum Entry { Copy, Translate, Block, Report, ShowSource };

    static Handle<ChatTouchTips> Create(SceneObject& parent);

    // Shows the menu for a line of the chat or of a private mail. The type `Line` must have the members IsMine and
    // IsTransLate. `callback` gets the entry that the player taps.
    template <class Line>
    void ShowHud(const Line& info, Delegate<void(int entry)> callback) {
        ShowEntries(info.IsMine, info.IsTransLate);
        actionOnClick = std::move(callback);
        ShowHud();
    }
    void ShowHud();
    void HideHud();
    void SetPos(Vector3 position);  // `position` is relative to the middle of the canvas
    void OnClick(int id);
    // Offers to open the page with the helplines of all countries, if this text of the line names it. Whoever needs it
    // shouldn't have to type its address.
    void OfferHelplines(const std::string& text);
    void OpenHelplines();

private:
    BOUND(ChatTouchTips)
    void ShowEntries(bool isMine, bool isTranslated);

    std::vector<Handle<Button>> Buttons;
    Handle<SceneObject> ButtonsTransform, Helplines;
    Delegate<void(int)> actionOnClick;
};
