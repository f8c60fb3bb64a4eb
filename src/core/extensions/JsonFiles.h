#pragma once
#include "engine/data/Json.h"
#include "engine/device/Files.h"

// Converts lists to JSON and back. Their elements are numbers, texts or records with BOUND_RECORD.
namespace JsonHelper {

template <class T>
std::vector<T> GetJsonArray(std::string_view json) {  // reads a JSON list that isn't inside an object
    return FromJson<std::vector<T>>(Json::Parse(json));
}

template <class T>
std::string ArrayToJson(const std::vector<T>& array) {  // writes the list as the member "array" of an object
    Json wrapper;
    wrapper.Set("array", ToJson(array));
    return wrapper.ToText();
}

}  // namespace JsonHelper

// Saves and loads records as JSON files in the folder of the installed game. Only the developers' tools can write
// there.
namespace Utilities {

template <class T>
void SaveToJsonFile(const std::string& path, const T& record) {
    Files::Write(Files::PackageFolder() + "/" + path, ToJson(record).ToIndentedText());
}

template <class T>
T CreateFromJsonFile(const std::string& path) {
    const std::string text = Files::ReadText(Files::PackageFolder() + "/" + path);
    WriteLog(LogLevel::Info, text);
    return FromJson<T>(Json::Parse(text));
}

}  // namespace Utilities
