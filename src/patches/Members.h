#pragma once

// Access to fields and operations by name, for patches. An operation is returned as a LooseFunction whose first
// argument is the object. On components and models, everything with a patch slot or in BIND is available; on messages
// and bound records, the fields.
//
// Unknown names and unsuitable values throw WrongValue.
Value GetMember(const Value& owner, std::string_view name);
void SetMember(const Value& owner, std::string_view name, const Value& value);

// Returns the model with this name, or the first component of that class in the scene.
Value FindInstance(const std::string& name);
