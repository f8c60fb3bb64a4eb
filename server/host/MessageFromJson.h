#pragma once
#include <string>
#include <string_view>

#include "engine/data/Json.h"
#include "protocol/Message.h"

namespace server {

// For scripts: any message, written as JSON with the names of its fields. These throw std::invalid_argument for
// names that do not exist.
const Msg::MessageType& FindMessageType(std::string_view name);
Msg::AnyMessage MessageFromJson(const Msg::MessageType& type, const Json& json);

}  // namespace server
