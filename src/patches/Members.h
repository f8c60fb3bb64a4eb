#pragma once
#include <string_view>

// What patches reach by name: fields, and operations as a LooseFunction that takes its object first. Of components and
// models these are all that have a slot or a BIND; of messages and bound records the fields.
//
// Unknown names and wrong values throw WrongValue.
Value GetMember(const Value& owner, std::string_view name);
void SetMember(const Value& owner, std::string_view name, const Value& value);

// The model of that name, or the first component of that class in the scene.
Value FindInstance(const std::string& name);
