#pragma once

// Shows in a text how long ago something was, and keeps it up to date until the text is changed:
//
//     TimeSince::Show(*lastSeen, member->logoutTime);
class TimeSince : public Component {
public:
    static void Show(Text& text, int64_t serverTime);

private:
    BOUND(TimeSince)
    void Write();
    void Refresh();

    Handle<Text> text_;
    int64_t since_ = 0;
    std::string written_;
};
