#pragma once

enum class EventMark : int32_t { Question = 1, Story = 2 };

// The tip over a person or object in the city that has an event for the player.
class RandomEventTips : public Component {
public:
    void Init(EventMark mark);
    void Click();

private:
    BOUND(RandomEventTips)
    Handle<Image> state1, state2;  // state1: icon of a question or an incident; state2: icon of a story
};
