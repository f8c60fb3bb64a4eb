#pragma once

// A dialog with one or two buttons that works without windows and tables, so that it can report that these are missing.
class OvrenUIDlcTipController : public Component {
public:
    struct Choice {
        std::string label;
        // Called when the player taps the button. Unless `isAside` is set, the dialog has been closed by then; the
        // function may open it again.
        Delegate<void()> action;
        bool isAside = false;  // true: the button leaves the dialog open
    };
    void OpenOneButton(const std::string& title, const std::string& content, Choice center);
    void OpenTwoButton(const std::string& title, const std::string& content, Choice left, Choice right);
    void Close() { Choose({}); }
    bool IsActive() const { return isActive_; }

    void OnLeftBtn() { Choose(left_); }
    void OnRightBtn() { Choose(right_); }
    void OnCenterBtn() { Choose(center_); }

private:
    BOUND(OvrenUIDlcTipController)
    void Open(const std::string& title, const std::string& content);
    void Choose(const Choice& choice);

    Handle<Text> title, content;
    Handle<SceneObject> leftButton, rightButton, centerButton;
    Handle<Text> leftLabel, rightLabel, centerLabel;
    Choice left_, right_, center_;
    bool isActive_ = false;
};
