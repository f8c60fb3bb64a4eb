#pragma once

namespace server {

// Returns the key of the phrases for one of the things that players often tell of their lives, such as
// "Chat.BrokeUp{}" for the end of a love. Returns nothing for other texts.
std::string_view LifeEventIn(const std::string& text);

// The keys that LifeEventIn returns, and whether the event is a sad one.
struct LifeEvent {
    std::string_view key;
    bool isSad;
};
std::span<const LifeEvent> LifeEvents();

}  // namespace server
