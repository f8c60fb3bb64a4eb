#include "ContentCheck.h"

#include <filesystem>
#include <pugixml.hpp>
#include <regex>

#include "FilmLook.h"
#include "SoundLook.h"
#include "SupplyCheck.h"
#include "engine/content/Assets.h"
#include "engine/content/SpriteFile.h"
#include "engine/content/Template.h"
#include "engine/content/XmlFile.h"
#include "engine/device/Files.h"
#include "engine/text/Unicode.h"
#include "tables/ConfigTable.h"
#include "tables/TableSource.h"
#include "tables/TableUtil.h"

namespace {

using Names = std::set<std::string, std::less<>>;

std::string FileName(std::string_view path) {
    path = path.substr(path.find_last_of('/') + 1);
    return std::string(path.substr(0, path.find_last_of('.')));
}

std::vector<std::string> Split(const std::string& text, char separator) {
    std::vector<std::string> pieces;
    std::istringstream rest(text);
    for (std::string piece; std::getline(rest, piece, separator);) pieces.push_back(piece);
    return pieces;
}

// Returns the numbers of the parameters in a text: 0 and 1 for "{0}" and "{t:1}".
std::set<std::string> HolesOf(std::string_view text) {
    std::set<std::string> holes;
    for (size_t start = text.find('{'); start != std::string_view::npos; start = text.find('{', start + 1)) {
        const std::string_view hole = text.substr(start + 1, text.find('}', start) - start - 1);
        holes.emplace(hole.substr(hole.find(':') + 1));
    }
    return holes;
}

class ContentCheck {
public:
    ContentCheck(const std::vector<DescribedTable>& tables, const std::string& assets)
        : tables_(tables), assets_(assets) {
        for (const DescribedTable& table : tables)
            for (const DescribedRow& row : table.rows)
                if (!keys_[table.name].insert(row.cells[0]).second)
                    Complain(Weight::Error, "twice", row.cells[0], Place(table, row, 0));
        engine::Assets::Current().AddFolder(assets);
        FindDescriptions();
    }

    std::vector<Complaint> Run() {
        CheckReading();
        CheckLanguages();
        CheckTemplates();
        CheckPlots();
        for (const DescribedTable& table : tables_) {
            if (table.rows.empty()) Complain(Weight::Error, "no rows", table.name, "columns.txt");
            for (const DescribedRow& row : table.rows)
                for (size_t column = 0; column < table.columns.size(); ++column)
                    if (*table.columns[column].references) CheckCell(table, row, column);
        }
        return std::move(complaints_);
    }

private:
    void Complain(Weight weight, std::string kind, std::string name, std::string place) {
        complaints_.push_back({weight, std::move(kind), std::move(name), std::move(place)});
    }
    static std::string Place(const DescribedTable& table, const DescribedRow& row, size_t column) {
        return fmt::format("{}: {} {}, {}", row.place, table.name, row.cells[0], table.columns[column].name);
    }

    // ---- Finding all descriptions ----

    // Collects the names of everything that is described, either in a file of its own or as a named element in a file.
    void FindDescriptions() {
        std::map<std::string, std::string> byKey;
        for (const std::string& file : engine::Files::ListAll(assets_)) {
            CheckFile(file, byKey);
            const std::string folder = file.substr(0, file.find('/'));
            descriptions_[folder].insert(FileName(file));
            if (file.ends_with(".xml") && folder == "sprites") FindSprites(file);
            if (file.ends_with(".xml") && folder == "sounds") FindSounds(file);
            if (file.ends_with(".xml") && folder == "videos") FindFilms(file);
        }
    }

    // Reports files that the game can't load, and files whose names differ only in case: downloaded files are found
    // regardless of case.
    void CheckFile(const std::string& file, std::map<std::string, std::string>& byKey) {
        const bool isScript = file.starts_with("tables/") || file.starts_with("patches/");
        if (!isScript && !engine::Assets::ClassOfFile(file))
            Complain(Weight::Error, "the game can't load such a file", FileName(file), file);
        if (const auto [twin, isNew] = byKey.emplace(engine::ToLower(file), file); !isNew)
            Complain(Weight::Error, "the same name but for its case", twin->second, file);
    }

    // Calls `read` and reports each line that is logged meanwhile as a mistake in the file: "Prefab2/Shop.xml:12:
    // <text> has no colour".
    template <class Read>
    auto Watch(const std::string& file, const Read& read) {
        const engine::LogSink usual = engine::SetLogSink([&](engine::LogLevel, std::string_view line) {
            const size_t end = line.find(": ");
            if (end == line.npos)
                Complain(Weight::Error, "wrong", std::string(line), PlaceOfLastWord(file, line));
            else
                Complain(Weight::Error, "wrong", std::string(line.substr(end + 2)), std::string(line.substr(0, end)));
        });
        auto result = read();
        engine::SetLogSink(usual);
        return result;
    }
    // Returns the line of the file that contains the last word of a mistake such as "there is no sprite axe".
    std::string PlaceOfLastWord(const std::string& file, std::string_view mistake) const {
        const std::string text = engine::Files::ReadText(assets_ + "/" + file);
        const size_t found = text.find(mistake.substr(mistake.rfind(' ') + 1));
        if (found == std::string::npos) return file;
        return fmt::format("{}:{}", file, 1 + std::ranges::count(text.substr(0, found), '\n'));
    }
    template <class Read>
    auto ReadDescriptions(const std::string& file, const Read& read) {
        return Watch(file, [&] { return read(engine::XmlFile(file, engine::Files::ReadText(assets_ + "/" + file))); });
    }

    void FindSounds(const std::string& file) {
        for (const DescribedSound& sound : ReadDescriptions(file, ReadSounds))
            descriptions_["sounds"].insert(FileName(sound.file));
    }

    void FindFilms(const std::string& file) {
        for (const DescribedFilm& film : ReadDescriptions(file, ReadFilms)) descriptions_["videos"].insert(film.name);
    }

    void FindSprites(const std::string& file) {
        const engine::SpriteFile sprites = ReadDescriptions(file, engine::SpriteFile::Read);
        const std::string place = std::filesystem::path(sprites.folder).parent_path().filename();
        for (const auto& [name, look] : sprites.looks)
            for (const std::string& key : {std::string("sprites"), "sprites:" + FileName(file), "sprites:" + place})
                descriptions_[key].insert(name);
    }

    bool IsDescribed(const std::string& kind, const std::string& name) {
        if (kind.starts_with("picture:")) return descriptions_["sprites" + kind.substr(kind.find(':'))].contains(name);
        static const std::map<std::string, std::vector<std::string>> folders = {{"sound", {"sounds"}},
                                                                                {"film", {"videos"}},
                                                                                {"picture", {"sprites"}},
                                                                                {"figure", {"Spine"}},
                                                                                {"effect", {"ArtPrefab", "Skill"}},
                                                                                {"model", {"ArtPrefab", "Model"}},
                                                                                {"window", {"Prefab2"}}};
        return std::ranges::any_of(folders.at(kind),
                                   [&](const std::string& folder) { return descriptions_[folder].contains(name); });
    }

    // ---- The game's own reader ----

    // Lets the game read all tables, and reports each line that it logs.
    void CheckReading() {
        std::unordered_map<std::string, std::string> texts;
        for (const DescribedTable& table : tables_) texts[table.name] = TextOf(table);
        SetTableSource([&](const std::string& name) { return std::optional(texts.at(name)); });
        const engine::LogSink usual = engine::SetLogSink([this](engine::LogLevel, std::string_view line) {
            Complain(Weight::Error, "can't be read", std::string(line), "gds");
        });
        for (const TableInfo* table : AllTables()) {
            const engine::Ref<void> record = table->make();
            for (TableRows rows(*table, texts[table->name]); rows.Next(record.Get());) {
            }
        }
        ConfigTable().GetConfigData("");
        engine::SetLogSink(usual);
        SetTableSource(nullptr);
    }

    // ---- Languages ----

    using Texts = std::unordered_map<std::string, std::string>;

    Texts ReadLanguage(const std::string& code) {
        const std::string file = "language/lang_" + code + ".txt";
        Texts texts;
        int number = 0;
        for (const std::string& line : Split(engine::Files::ReadText(assets_ + "/" + file), '\n')) {
            ++number;
            if (line.empty() || line[0] == '|') continue;  // an empty line, or a heading
            const size_t end = line.find('|');
            const std::string place = fmt::format("{}:{}", file, number);
            if (end == std::string::npos || line.find('|', end + 1) != std::string::npos || end + 1 == line.size())
                Complain(Weight::Error, "not KEY|TEXT", line, place);
            else if (!texts.emplace(line.substr(0, end), line.substr(end + 1)).second)
                Complain(Weight::Error, "twice", line.substr(0, end), place);
        }
        return texts;
    }

    // Checks the texts of all languages. Arabic has to be complete. In further languages, the game shows missing texts
    // in English.
    void CheckLanguages() {
        english_ = ReadLanguage("en");
        for (const std::string& name : engine::Files::List(assets_ + "/language"))
            if (name.starts_with("lang_") && name != "lang_en.txt") CheckTranslation(name);
    }

    void CheckTranslation(const std::string& name) {
        const std::string file = "language/" + name;
        const Texts texts = ReadLanguage(name.substr(5, name.find('.') - 5));
        for (const auto& [key, text] : texts) {
            const auto original = english_.find(key);
            if (original == english_.end())
                Complain(Weight::Error, "no English text", key, file);
            else if (HolesOf(text) != HolesOf(original->second))
                Complain(Weight::Error, "other parameters than in English", key, file);
        }
        if (name != "lang_ar.txt") return;
        for (const auto& [key, text] : english_)
            if (!texts.contains(key)) Complain(Weight::Error, "no Arabic text", key, file);
    }

    // ---- Windows and other templates ----

    // Checks the texts and cells that templates name. A text is named as "@Btn.Get"; "@Tab.{n}" is only known when
    // the window opens.
    void CheckTemplates() {
        static const std::regex key("\"@([^\"{]+)\""), cell("\\bcell=\"([A-Za-z]\\w*)\"");
        for (const std::string& file : engine::Files::ListAll(assets_)) {
            if (!file.ends_with(".xml")) continue;
            if (file.starts_with("Prefab2/") || file.starts_with("ArtPrefab/") || file.starts_with("Model/"))
                Watch(file, [&] { return engine::Assets::Current().Find<engine::Template>(file); });
            int number = 0;
            for (const std::string& line : Split(engine::Files::ReadText(assets_ + "/" + file), '\n')) {
                ++number;
                const std::string place = fmt::format("{}:{}", file, number);
                for (std::sregex_iterator found(line.begin(), line.end(), key), end; found != end; ++found) {
                    const auto text = english_.find((*found)[1]);
                    if (text == english_.end())
                        Complain(Weight::Error, "no text", (*found)[1], place);
                    else if (!HolesOf(text->second).empty())
                        Complain(Weight::Error, "a text whose parameters only code can fill", text->first, place);
                }
                for (std::sregex_iterator found(line.begin(), line.end(), cell), end; found != end; ++found)
                    if (!descriptions_["Prefab2"].contains((*found)[1].str()))
                        Complain(Weight::Error, "no cell", (*found)[1], place);
            }
        }
    }

    // ---- Plots ----

    // Reports types of buildings that have too few plots for all the buildings that the ship allows.
    void CheckPlots() {
        struct Kind {
            int first, last, count;
            bool HasRoomFor(const Kind& other) const { return other.first >= first && other.last <= last; }
        };
        std::vector<Kind> kinds;
        const DescribedTable& types = *std::ranges::find(tables_, "BuildingType", &DescribedTable::name);
        const auto numbersIn = [&](const DescribedRow& row, std::string_view column) {
            const size_t place = std::ranges::find(types.columns, column, &TableColumn::name) - types.columns.begin();
            return TableUtil::LoadInts(row.cells.at(place));
        };
        for (const DescribedRow& row : types.rows) {
            const auto plots = numbersIn(row, "BuildPos"), limits = numbersIn(row, "NumLimit");
            if (plots.size() < 2 || limits.empty()) continue;
            const Kind added = kinds.emplace_back(plots[0], plots[1], limits.back());
            for (const Kind& land : kinds) {
                if (!land.HasRoomFor(added)) continue;
                int count = 0;
                for (const Kind& kind : kinds)
                    if (land.HasRoomFor(kind)) count += kind.count;
                if (count <= land.last - land.first + 1) continue;
                Complain(Weight::Error, "too few plots",
                         fmt::format("{} buildings on {} to {}", count, land.first, land.last),
                         fmt::format("{}: BuildingType {}", row.place, row.cells[0]));
                break;
            }
        }
    }

    // ---- References ----

    void CheckCell(const DescribedTable& table, const DescribedRow& row, size_t column) {
        const std::string& cell = row.cells[column];
        const std::string_view type = table.columns[column].type;
        std::vector<std::string> words = Split(table.columns[column].references, ',');
        for (std::string& word : words) word.erase(0, word.find_first_not_of(' '));
        const bool isPaired = type.ends_with("[][]");
        if (isPaired && words.size() == 1) words.emplace_back("-");
        const auto check = [&](const std::vector<std::string>& elements) {
            for (size_t place = 0; place < elements.size(); ++place)
                CheckName(words[std::min(place, words.size() - 1)], elements[place], table, row, column);
        };
        if (isPaired)
            for (const std::string& pair : Split(cell, ',')) check(Split(pair, '@'));
        else
            check(type.ends_with("[]") ? Split(cell, ',') : std::vector{cell});
    }

    void CheckName(const std::string& kind, const std::string& name, const DescribedTable& table,
                   const DescribedRow& row, size_t column) {
        if (kind == "-" || name == "na" || name == "0" || name.starts_with('-')) return;
        if (kind == "words") {
            if (!english_.contains(name)) Complain(Weight::Error, "no text", name, Place(table, row, column));
        } else if (std::isupper(static_cast<unsigned char>(kind[0]))) {
            const std::vector<std::string> choices = Split(kind, '|');
            const auto hasRow = [&](const std::string& choice) { return keys_[choice].contains(name); };
            if (std::ranges::none_of(choices, hasRow))
                Complain(Weight::Error, "no row in " + kind, name, Place(table, row, column));
        } else if (!IsDescribed(kind, name)) {
            Complain(Weight::Error, kind + " without a description", name, Place(table, row, column));
        }
    }

    const std::vector<DescribedTable>& tables_;
    const std::string& assets_;
    std::unordered_map<std::string, Names> keys_;          // keys of the rows, by table
    std::unordered_map<std::string, Names> descriptions_;  // names by folder: "sounds", "sprites", "sprites:item_icon"
    Texts english_;
    std::vector<Complaint> complaints_;
};

}  // namespace

std::vector<Complaint> CheckContent(const std::vector<DescribedTable>& tables, const std::string& assets) {
    auto complaints = ContentCheck(tables, assets).Run();
    std::ranges::move(CheckSupplies(tables), std::back_inserter(complaints));
    return complaints;
}
