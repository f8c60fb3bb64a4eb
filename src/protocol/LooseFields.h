#pragma once
#include "protocol/Message.h"

// Access to the fields of messages by name, for code that knows only at run time which field it needs.
namespace Msg {

struct Field;

// Returns the field with this name; nothing if the record is no message or lacks the field.
const Field* FindField(const engine::Value::Record& message, std::string_view name);
// Returns the field's value; a map becomes a list of [key, value].
engine::Value GetField(const Field& field, const void* message);
// Sets a field that contains a number, a text or a boolean. Throws WrongValue for all other fields.
void SetField(const Field& field, void* message, const engine::Value& value);

// Calls `change` for each text in the message and in the messages inside it.
using TextChange = std::function<void(const MessageType& owner, std::string_view field, std::string& text)>;
void ForEachText(AnyMessage message, const TextChange& change);

}  // namespace Msg
