#include "engine/content/DataAsset.h"

#include <pugixml.hpp>

#include "engine/content/RecordReader.h"
#include "engine/content/XmlFile.h"

namespace engine {

void ReadData(const AssetFile& file, const ClassInfo& info, void* record) {
    const XmlFile source(file.name, file.Text());
    FillRecord(record, RecordReader(source).Read(source.Root(), info));
}

}  // namespace engine
