#pragma once
#include "core/extensions/JsonFiles.h"

// Functions for records that are packaged with the game as JSON files, one file for each id. `Record::mConfigPath` is
// the folder. The functions throw if a file can't be read or written.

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
