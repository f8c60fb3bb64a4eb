#pragma once
#include <string_view>

#include "engine/Value.h"

// The fields of messages by their names, for those who learn only at run time which one they want.
namespace Msg {

struct Field;

// Nothing when the record is no message, or has no such field.
const Field* FindField(const engine::Value::Record& message, std::string_view name);
engine::Value GetField(const Field& field, const void* message);               // a map is a list of pairs
void SetField(const Field& field, void* message, const engine::Value& value);  // a number or text

}  // namespace Msg
