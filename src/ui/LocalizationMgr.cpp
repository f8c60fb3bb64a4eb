/*
 * Holds one table of texts for the whole program, filled from lines of the form key|text.
 * StartLoad reads the packaged file first and the downloaded one after it; a later text replaces
 * an earlier one with the same key, so the download wins. Loading again doesn't empty the table.
 */
#include "ui/LocalizationMgr.h"

#include <sstream>

#include "content/AppAssetManager.h"
#include "engine/content/Assets.h"
#include "engine/content/Template.h"
#include "engine/device/Files.h"

namespace {

// Made at the first call, so it is ready however early a text is set. The transparent std::less<>
// lets find take a string_view without building a string.
std::map<std::string, std::string, std::less<>>& Texts() {
    static std::map<std::string, std::string, std::less<>> texts;
    return texts;
}

}  // namespace

// Splits at the first bar, so "a|b|c" gives the key "a" and the text "b|c". Lines without a bar
// are skipped.
static void ReadTexts(const std::string& file) {
    std::istringstream lines(file);
    for (std::string line; std::getline(lines, line);)
        if (const size_t bar = line.find('|'); bar != std::string::npos)
            LocalizationMgr::SetText(line.substr(0, bar), line.substr(bar + 1));
}

void LocalizationMgr::StartLoad() {
    if (const auto file = Assets::Current().Open("language/lang_en.txt")) ReadTexts(std::string(file->Text()));
    LoadHotFixmodify();
    Template::SetTranslator([](const std::string& key) { return GetTextForKey(key); });
}

void LocalizationMgr::LoadHotFixmodify() {
    const std::string downloaded = AppAssetManager::PathLanguagePrivate() + "lang_en.txt";
    if (Files::Exists(downloaded)) ReadTexts(Files::ReadText(downloaded));
}

void LocalizationMgr::SetText(const std::string& key, std::string text) { Texts()[key] = std::move(text); }

std::string LocalizationMgr::GetTextForKey(std::string_view key, const Values& parameters) {
    const auto found = Texts().find(key);
    if (found == Texts().end()) return std::string(key);
    std::string text = found->second;
    for (size_t i = 0; i < parameters.size(); ++i) {
        // Doubled braces stand for single ones, so this gives "{0}" for the first parameter. The
        // search goes on behind the filling, so a filling that contains its own placeholder can't
        // cause an endless loop.
        const std::string hole = fmt::format("{{{}}}", i), filling = parameters[i].ToText();
        for (size_t at = text.find(hole); at != std::string::npos; at = text.find(hole, at + filling.size()))
            text.replace(at, hole.size(), filling);
    }
    return text;
}
