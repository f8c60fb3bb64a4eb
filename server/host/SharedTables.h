#pragma once
#include "engine/Engine.h"

namespace server {

// The tables in the content folder. They replace those in the game, on the server and on clients, so that clients show
// the prices that players pay. The files are read once, when the server starts; later changes to them don't count.
class SharedTables : public Module {
public:
    static SharedTables& Current() { return Engine::Get<SharedTables>(); }
    void Read(const std::string& folder);

    // Returns the text that replaces this table, or nothing if the folder has none. The table Shop has the file
    // Shop.txt.
    std::optional<std::string> TextOf(const std::string& table) const;
    std::optional<std::string> Packed(std::string_view file);
    std::map<std::string, std::string> Digests() const;  // MD5 digests of the tables, by file name

    // A digest that changes with any of the tables. The game server's address contains it. So the server recognises a
    // client that still has old tables when it reconnects.
    const std::string& Edition() const { return edition_; }

private:
    struct Table {
        std::string text, md5, packed;
    };
    std::map<std::string, Table, std::less<>> tables_;  // the tables, by file name
    std::string edition_;
};

}  // namespace server
