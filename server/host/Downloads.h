#pragma once
#include "engine/data/Json.h"

namespace server {

// The files that clients download, all from one folder:
//
//     prod/master/Android-12/   the bundles of content version 12, and their manifest
//     tables/Shop.txt           a table that replaces the one in the game (SharedTables)
//     languages/lang_en.txt     texts that replace those in the game
//     videos/NewPlayerGuide_CG_01.mp4
//
// Clients can load every file in the folder. They get a changed file at once, but a changed table only after the server
// has been started again.
class Downloads {
public:
    // `address` is where clients find the folder, without a "/" at its end.
    Downloads(std::string folder, std::string address) : folder_(std::move(folder)), address_(std::move(address)) {}

    const std::string& Address() const { return address_; }
    int64_t NewestVersion() const;  // version of the newest bundles; 0 if there are none

    // Lists of the tables, languages and videos, in the formats that clients expect.
    Json Tables();
    Json Languages();
    Json VideoDigests();
    Json VideoSizes();

    // Returns a file by its path below the address, or nothing if there is no such file. With ".zip" after the path,
    // such as "tables/Shop.txt.zip", returns the file packed.
    std::optional<std::string> Read(std::string_view path);

private:
    struct Known {  // a file's checksum and packed content, valid until the file changes
        int64_t size = 0, changedAt = 0;
        std::string md5, packed;
    };
    Known& Look(const std::string& path);
    std::vector<std::string> List(const std::string& kind, std::string_view suffix) const;
    const std::string& Md5Of(const std::string& file);

    std::string folder_, address_;
    std::map<std::string, Known> known_;  // cached checksums and packed contents, by the file's path
};

}  // namespace server
