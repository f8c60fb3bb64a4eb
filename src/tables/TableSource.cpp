#include "tables/TableSource.h"

#include "engine/content/Assets.h"

std::optional<std::string> ReadOwnTable(const std::string& name) {
    const auto file = Assets::Current().Open("gds/" + name + ".txt");
    if (!file) return std::nullopt;
    return std::string(file->Text());
}

static TableSource& CurrentSource() {
    static TableSource source = ReadOwnTable;
    return source;
}

// An empty function stands for the default: the tables are read from the game's own files.
void SetTableSource(TableSource source) { CurrentSource() = source ? std::move(source) : ReadOwnTable; }

void ForgetTables() {
    SetTableSource(nullptr);
    ++tableEdition;
}

std::string ReadTableText(const std::string& name) {
    if (auto text = CurrentSource()(name)) return *std::move(text);
    throw std::runtime_error(fmt::format("there is no table {}", name));
}
