#pragma once
#include "core/extensions/JsonFiles.h"

// Records that come with the game as JSON files, one for each id, in the folder that their class names as mConfigPath.
// What fails throws.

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
