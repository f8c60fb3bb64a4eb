/*
 * Turns one XML element into settings for the fields of a class: those from attributes come first,
 * then one for each child element that can be read. A child whose field is a record goes through
 * `Read` again, so records can nest. A mistake is reported where it occurs and costs only that
 * attribute or child.
 */
#include "engine/content/RecordReader.h"

#include <pugixml.hpp>

#include "engine/content/TemplateValue.h"
#include "engine/content/XmlFile.h"

namespace engine {

std::vector<TemplateSetting> RecordReader::Read(const pugi::xml_node& node, const ClassInfo& info) const {
    TemplateComponent record{.info = &info};
    for (const pugi::xml_attribute attribute : node.attributes()) {
        try {
            if (!AddSetting(record, attribute.name(), attribute.value(), node.offset_debug()))
                throw Mistake(fmt::format("{} has no field {}", info.Name(), attribute.name()));
        } catch (const std::exception& mistake) {
            file_.Report(node, mistake.what());
        }
    }
    ReadElements(node, info, record.settings);
    // A member of a local variable isn't moved by a plain return, so the explicit move saves a
    // copy of the list.
    return std::move(record.settings);
}

void RecordReader::ReadElements(const pugi::xml_node& node, const ClassInfo& info,
                                std::vector<TemplateSetting>& settings) const {
    for (const pugi::xml_node child : node.children()) {
        if (child.type() != pugi::node_element) continue;
        try {
            settings.push_back(ReadField(child, info));
        } catch (const std::exception& mistake) {
            file_.Report(child, mistake.what());
        }
    }
}

TemplateSetting RecordReader::ReadField(const pugi::xml_node& node, const ClassInfo& info) const {
    const FieldPlace place = FindField(info, node.name());
    if (!place.type) throw Mistake(fmt::format("{} has no field {}", info.Name(), node.name()));
    const bool isList = place.type->kind == FieldType::Kind::List;
    // A list is written as repeated elements: three of them give three settings with the same
    // offset, each read as the element type.
    const FieldType& type = isList ? *place.type->element : *place.type;
    TemplateSetting setting;
    if (type.kind == FieldType::Kind::Record) {
        setting.kind = TemplateSetting::Kind::Record;
        setting.type = &type;
        setting.inner = Read(node, type.boundClass());
    } else {
        setting = ReadSetting(type, Trim(node.child_value()));
    }
    // These follow the branch because the assignment from `ReadSetting` replaces the whole
    // setting.
    setting.offset = place.offset;
    setting.source = node.offset_debug();
    if (isList) setting.list = place.type;
    return setting;
}

}  // namespace engine
