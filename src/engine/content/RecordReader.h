#pragma once
#include "engine/content/TemplatePart.h"

namespace pugi {
class xml_node;
}

namespace engine {

class XmlFile;

// Reads the fields of a record from XML. Simple fields are attributes. A record within it has an element of its own,
// and so has each record of a list.
class RecordReader {
public:
    explicit RecordReader(const XmlFile& file) : file_(file) {}

    std::vector<TemplateSetting> Read(const pugi::xml_node& node, const ClassInfo& info) const;
    // Reads only the fields that are given as elements inside `node`.
    void ReadElements(const pugi::xml_node& node, const ClassInfo& info, std::vector<TemplateSetting>& settings) const;

private:
    TemplateSetting ReadField(const pugi::xml_node& node, const ClassInfo& info) const;

    const XmlFile& file_;
};

}  // namespace engine
