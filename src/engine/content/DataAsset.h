#pragma once
#include "engine/content/Assets.h"

namespace engine {

// Fills a record from an XML file whose attributes and elements are its fields.
void ReadData(const AssetFile& file, const ClassInfo& info, void* record);

// Registers a class of data, so that it is loaded by name like other assets. The class must derive from Asset and
// contain BOUND_RECORD; its files end in ".asset".
template <class T>
bool TeachData(const std::string& word) {
    return Assets::Teach<T>({.word = word, .suffixes = {".asset"}, .read = [](const AssetFile& file) -> Ref<Asset> {
                                 auto data = MakeRef<T>();
                                 ReadData(file, T::StaticClass(), data.Get());
                                 return data;
                             }});
}

}  // namespace engine
