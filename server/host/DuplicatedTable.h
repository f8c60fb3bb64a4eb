#pragma once
#include <string>
#include <vector>

#include "engine/data/Database.h"

namespace server {

// A table of the world's file in which every row is stored twice. Damaged rows are restored from their duplicates.
//
// Triggers in the file store the duplicate of a new row, and delete it together with the row. They also work for an
// operator and for earlier versions of the server, so a duplicate never brings back what has been deleted. There is no
// trigger for UPDATE, because an update by another program can be the damage that a duplicate has to repair. So the
// server replaces rows instead of updating them.
class DuplicatedTable {
public:
    struct Layout {
        std::string name, definition, columns;  // as in CREATE TABLE name(definition); the names of all columns
        std::string isSound;                    // SQL condition that a row isn't damaged
        std::string label;                      // SQL expression that names a row in the log
    };
    DuplicatedTable(Database& file, Layout layout) : file_(file), layout_(std::move(layout)) {}

    void Create();  // creates the table if the file lacks it
    // Restores damaged rows from their duplicates. If an operator has changed a row, changes its duplicate, too. Call
    // it in a transaction when another program has written to the file.
    void Check();
    // Returns the sound rows that meet an SQL condition.
    std::vector<DatabaseRow> Find(std::string_view condition, const Values& values = {});

private:
    std::vector<DatabaseRow> Run(std::string_view statement);

    Database& file_;
    const Layout layout_;
};

}  // namespace server
