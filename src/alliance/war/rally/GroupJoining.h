#pragma once
#include "msg/all.h"

// Leads to the window that sends troops to a rally or a garrison; from the city by way of the world map.
namespace GroupJoining {

void ToRally(const std::string& rallyId);
void ToGarrison(const Ref<Msg::WPoint>& point);

}  // namespace GroupJoining
