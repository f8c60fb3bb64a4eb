#pragma once
#include "core/extensions/JsonFiles.h"

// Loads records that are packaged with the game as JSON files, one for each id. Their class names the folder as
// mConfigPath. Errors throw.

template <class Record>
std::string PackagedRecordPath(int id) {
    return fmt::format("{}{}.json", Record::mConfigPath, id);
}

template <class Record>
Record LoadPackagedRecord(int id) {
    return Utilities::CreateFromJsonFile<Record>(PackagedRecordPath<Record>(id));
}

template <class Record>
void SavePackagedRecord(const Record& record, int id) {
    Utilities::SaveToJsonFile(PackagedRecordPath<Record>(id), record);
}
