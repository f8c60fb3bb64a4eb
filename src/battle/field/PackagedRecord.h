#pragma once
#include "core/OvrenDebug.h"
#include "engine/data/Json.h"
#include "engine/device/Files.h"

// Records that come with the game as JSON files, one for each id, in the folder that their class names as mConfigPath.
// What fails throws.

template <class Record>
std::string PackagedRecordPath(int id) {
    return fmt::format("{}/{}{}.json", Files::PackageFolder(), Record::mConfigPath, id);
}

template <class Record>
Record LoadPackagedRecord(int id) {
    const std::string text = Files::ReadText(PackagedRecordPath<Record>(id));
    OvrenDebug::Log(text);
    return FromJson<Record>(Json::Parse(text));
}

template <class Record>
void SavePackagedRecord(const Record& record, int id) {
    Files::Write(PackagedRecordPath<Record>(id), ToJson(record).ToIndentedText());
}
