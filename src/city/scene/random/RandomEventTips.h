#pragma once

namespace engine {
class Image;
}

enum class EventMark : int32_t { Question = 1, Story = 2 };

// The tip over a person in the city who has a question or a story.
class RandomEventTips : public Component {
public:
    void Init(EventMark mark);
    void Click();

private:
    BOUND(RandomEventTips)
    Handle<Image> state1, state2;  // icons of a question and of a story
};
