#include "Description.h"

#include <pugixml.hpp>
#include <sstream>

#include "engine/content/TemplateValue.h"
#include "engine/content/XmlFile.h"

void ReadFields(const engine::XmlFile& file, const pugi::xml_node& element, void* record, const engine::ClassInfo& info,
                std::initializer_list<std::string_view> others) {
    for (const pugi::xml_attribute attribute : element.attributes()) {
        const std::string_view name = attribute.name();
        if (std::ranges::find(others, name) != others.end()) continue;
        try {
            engine::FillField(record, info, name, attribute.value());
        } catch (const std::exception& mistake) {
            file.Report(element, mistake.what());
        }
    }
}

std::string TextOf(const pugi::xml_node& element) {
    std::ostringstream text;
    element.print(text, "", pugi::format_raw);
    return text.str();
}
