#include "server/host/SharedTables.h"

#include "engine/data/Crypto.h"
#include "engine/data/Zip.h"
#include "engine/device/Files.h"

namespace server {

void SharedTables::Read(const std::string& folder) {
    tables_.clear();
    std::string digests;
    for (const std::string& file : Files::FolderExists(folder) ? Files::List(folder) : std::vector<std::string>()) {
        if (!file.ends_with(".txt")) continue;
        Table& table = tables_[file];
        table.text = AsText(Files::Read(folder + "/" + file));
        table.md5 = ToHex(Md5(AsBytes(table.text)));
        digests += file + table.md5;
    }
    edition_ = ToHex(Md5(AsBytes(digests)));
}

std::optional<std::string> SharedTables::TextOf(const std::string& table) const {
    const auto found = tables_.find(table + ".txt");
    return found == tables_.end() ? std::nullopt : std::optional(found->second.text);
}

std::optional<std::string> SharedTables::Packed(std::string_view file) {
    const auto found = tables_.find(file);
    if (found == tables_.end()) return std::nullopt;
    auto& [text, md5, packed] = found->second;
    if (packed.empty()) packed = AsText(Zip({{found->first, {text.begin(), text.end()}}}));
    return packed;
}

std::map<std::string, std::string> SharedTables::Digests() const {
    std::map<std::string, std::string> digests;
    for (const auto& [file, table] : tables_) digests[file] = table.md5;
    return digests;
}

}  // namespace server
