#pragma once
#include <initializer_list>

namespace engine {
class XmlFile;
}  // namespace engine
namespace pugi {
class xml_node;
}

// For readers of descriptions, such as those of sounds and films.

// Sets a record's fields from an element's attributes, except `others`, which the caller reads itself. Mistakes are
// logged with their lines.
void ReadFields(const engine::XmlFile& file, const pugi::xml_node& element, void* record, const engine::ClassInfo& info,
                std::initializer_list<std::string_view> others = {});

std::string TextOf(const pugi::xml_node& element);
