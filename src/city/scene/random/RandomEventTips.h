#pragma once

namespace engine {
class Image;
}

enum class EventMark : int32_t { Question = 1, Story = 2 };

// Floats over somebody in the city who has something to say.
class RandomEventTips : public Component {
public:
    void Init(EventMark mark);
    void Click();

private:
    BOUND(RandomEventTips)
    Handle<Image> state1, state2;  // by the number of the mark
};
