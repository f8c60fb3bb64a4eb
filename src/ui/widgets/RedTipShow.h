#pragma once

namespace engine {
class Text;
}

// A badge with the number of things that wait; it hides when there are none.
class RedTipShow : public Component {
public:
    void ShowTips(int count);

private:
    BOUND(RedTipShow)
    Handle<Text> tipText;
};
