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
    // Places the menu near `position`, which is relative to the middle of the canvas. The menu doesn't reach below
    // `lowest`, so that a tap into the chat's input field never hits an entry.
    void SetPos(Vector3 position, float lowest = -std::numeric_limits<float>::max());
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
