#pragma once
#include "msg/all.h"

// Opens the window that sends troops to a rally or a garrison. From the city, it first moves to the world map.
namespace GroupJoining {

void ToRally(const std::string& rallyId);
void ToGarrison(const Ref<Msg::WPoint>& point);

}  // namespace GroupJoining
