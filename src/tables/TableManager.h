#pragma once
#include "tables/TableRows.h"
#include "tables/TableSource.h"

// Finds the rows of one table. The table is read when it is first needed, and again each time the loading screen has
// checked the server for newer tables. Hold a row by a Ref, so that it stays valid then.
template <class Record, auto GetKey>
class TableManager {
public:
    using Key = std::remove_cvref_t<decltype((std::declval<const Record&>().*GetKey)())>;
    using Rows = engine::OrderedMap<Key, engine::Ref<Record>>;

    static TableManager* Instance() {
        static TableManager manager;
        return &manager;
    }

    // Returns the row with this id, or nothing.
    engine::Ref<Record> GetDataByID(const Key& id) {
        const auto* row = GetAllDataDict().Find(id);
        return row ? *row : nullptr;
    }
    // Returns all rows in the order of the file.
    const Rows& GetAllDataDict() {
        if (edition_ != tableEdition) InitTable();
        return rows_;
    }

private:
    void InitTable() {
        // Set even if reading fails: the table then stays empty, and isn't read again at each access.
        edition_ = tableEdition;
        rows_ = {};
        const std::string text = ReadTableText(Record::kTable.name);
        TableRows rows(Record::kTable, text);
        for (auto row = engine::MakeRef<Record>(); rows.Next(row.Get()); row = engine::MakeRef<Record>()) {
            const Key& key = ((*row).*GetKey)();
            if (rows_.Contains(key))
                rows.Complain(0, "an earlier row has the same key");
            else
                rows_.Set(key, std::move(row));
        }
    }

    Rows rows_;
    int edition_ = 0;
};
