#include "tables/TableSource.h"

#include "engine/content/Assets.h"

static std::optional<std::string> ReadOwnFile(const std::string& name) {
    const auto file = Assets::Current().Open("gds/" + name + ".txt");
    if (!file) return std::nullopt;
    return std::string(file->Text());
}

static TableSource& CurrentSource() {
    static TableSource source = ReadOwnFile;
    return source;
}

// Without a source, the own files serve again.
void SetTableSource(TableSource source) { CurrentSource() = source ? std::move(source) : ReadOwnFile; }

void ForgetTables() {
    SetTableSource(nullptr);
    ++tableEdition;
}

std::string ReadTableText(const std::string& name) {
    if (auto text = CurrentSource()(name)) return *std::move(text);
    throw std::runtime_error(fmt::format("there is no table {}", name));
}
