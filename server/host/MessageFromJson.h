#pragma once
#include "engine/data/Json.h"
#include "protocol/Message.h"

namespace server {

// For scripts: these two functions build any message from its name and from JSON with the names of its fields. Both
// throw std::invalid_argument for unknown names.
const Msg::MessageType& FindMessageType(std::string_view name);
Msg::AnyMessage MessageFromJson(const Msg::MessageType& type, const Json& json);

}  // namespace server
