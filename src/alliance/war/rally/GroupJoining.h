#pragma once

// Functions that open the window for sending troops to a rally or a garrison. If the player is in the city, the world
// map is opened first.
namespace GroupJoining {

void ToRally(const std::string& rallyId);
void ToGarrison(const Ref<Msg::WPoint>& point);

}  // namespace GroupJoining
