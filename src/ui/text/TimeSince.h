#pragma once

namespace engine {
class Text;
}

// Says in a text how long ago something was, and follows the clock until something else is written there:
//
//     TimeSince::Show(*lastSeen, member->left);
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
