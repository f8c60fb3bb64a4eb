#pragma once
#include <vector>

#include "engine/content/TemplatePart.h"

namespace pugi {
class xml_node;
}

namespace engine {

class XmlFile;

// Reads what XML says of the fields of a record: simple ones are attributes; records and lists of them have an
// element for each.
class RecordReader {
public:
    explicit RecordReader(const XmlFile& file) : file_(file) {}

    std::vector<TemplateSetting> Read(const pugi::xml_node& node, const ClassInfo& info) const;
    // Only the elements inside this one.
    void ReadElements(const pugi::xml_node& node, const ClassInfo& info, std::vector<TemplateSetting>& settings) const;

private:
    TemplateSetting ReadField(const pugi::xml_node& node, const ClassInfo& info) const;

    const XmlFile& file_;
};

}  // namespace engine
