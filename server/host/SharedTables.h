#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "engine/Engine.h"

namespace server {

// The tables by which the server's program plays. Clients are offered the same, or else they would show other prices
// than they pay. So they are read once, when the server begins, whatever becomes of the files.
class SharedTables : public Module {
public:
    static SharedTables& Current() { return Engine::Get<SharedTables>(); }
    void Read(const std::string& folder);

    // The table Shop has the file Shop.txt.
    std::optional<std::string> TextOf(const std::string& table) const;
    std::optional<std::string> Packed(std::string_view file);
    std::map<std::string, std::string> Digests() const;  // by the files

    // Changes with any of the tables. The game server's address names it, so a client that only comes back after a
    // pause still connects with the edition that it has.
    const std::string& Edition() const { return edition_; }

private:
    struct Table {
        std::string text, md5, packed;
    };
    std::map<std::string, Table, std::less<>> tables_;  // by their files
    std::string edition_;
};

}  // namespace server
