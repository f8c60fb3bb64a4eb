#include "ui/text/LocalizationMgr.h"

#include "content/AppAssetManager.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "engine/content/Assets.h"
#include "engine/content/Template.h"
#include "engine/device/Device.h"
#include "engine/device/Files.h"
#include "engine/device/Preferences.h"
#include "engine/text/Text.h"

namespace {

using Texts = std::unordered_map<std::string, std::string>;

Texts& TextsOfGame() {
    static Texts texts;
    return texts;
}

std::string_view Trimmed(std::string_view text) {
    const size_t first = text.find_first_not_of(" \t\r"), last = text.find_last_not_of(" \t\r");
    return first == std::string_view::npos ? std::string_view() : text.substr(first, last - first + 1);
}

// Cells are separated by bars. One in quotes may hold bars itself; a doubled quote stands for one.
std::vector<std::string> Cells(std::string_view line) {
    std::vector<std::string> cells(1);
    bool isQuoted = false;
    line = Trimmed(line);
    for (size_t i = 0; i < line.size(); ++i) {
        const char c = line[i];
        if (c == '"' && i + 1 < line.size() && line[i + 1] == '"')
            cells.back() += line[++i];
        else if (c == '"' && (isQuoted || Trimmed(cells.back()).empty()))
            isQuoted = !isQuoted;
        else if (c == '|' && !isQuoted)
            cells.emplace_back();
        else
            cells.back() += c;
    }
    for (std::string& cell : cells) cell = Trimmed(cell);
    return cells;
}

// The first line says how many cells the others must have.
void Deserialize(std::string_view data, Texts& texts) {
    size_t columns = 0;
    while (!data.empty()) {
        const size_t end = std::min(data.find('\n'), data.size());
        std::vector<std::string> cells = Cells(data.substr(0, end));
        data.remove_prefix(std::min(end + 1, data.size()));
        if (cells[0].empty()) continue;
        if (columns == 0) columns = cells.size();
        if (columns < 2 || cells.size() != columns) continue;
        std::string& text = texts[cells[0]] = std::move(cells[1]);
        for (size_t at = text.find("\\n"); at != std::string::npos; at = text.find("\\n", at))
            text.replace(at, 2, "\n");
    }
}

bool LoadOwn(const std::string& code) {
    const auto file = Assets::Current().Open("language/lang_" + code + ".txt");
    if (!file) return false;
    TextsOfGame().clear();
    Deserialize(file->Text(), TextsOfGame());
    return true;
}

std::optional<double> NumberOf(const Value& value) {
    if (value.IsNumber()) return value.As<double>();
    const std::string text = value.ToText();
    char* end = nullptr;
    const double number = std::strtod(text.c_str(), &end);
    return text.empty() || *end ? std::nullopt : std::optional(number);
}

std::string Counted(int count, const char* one, const char* several) {
    return std::to_string(count) + LocalizationMgr::GetTextForKey(count > 1 ? several : one);
}

// With thousands separators and so many decimals.
std::string Grouped(double number, int decimals) {
    const double step = std::pow(10, decimals);
    const double rounded = std::round(number * step) / step;
    std::string text = OvrenUtils::GetStrForNumber(static_cast<int64_t>(std::trunc(rounded)));
    if (decimals > 0) text += fmt::format("{:.{}f}", std::abs(rounded - std::trunc(rounded)), decimals).substr(1);
    return text;
}

// What stands for a parameter, by the letters before the colon: t, tt and ts are durations in seconds, td days, th
// hours; ta, tb and tub moments; k, c, c1 and c2 numbers.
std::string Expand(std::string_view type, const Value& parameter) {
    const auto number = NumberOf(parameter);
    if (type.empty() || !number) return type.empty() || type[0] == 't' ? parameter.ToText() : "";
    const auto whole = static_cast<int64_t>(*number);
    const int seconds = static_cast<int>(std::clamp<int64_t>(whole, INT32_MIN, INT32_MAX));
    if (type == "t") return OvrenUtils::GetTime(seconds, -100);
    if (type == "tt") return OvrenUtils::GetShortHoursString(seconds);
    if (type == "ts") return OvrenUtils::GetHoursString(seconds);
    if (type == "td") return Counted(seconds, "Timer.Day", "Timer.DayPlural");
    if (type == "th") return Counted(seconds, "Timer.Hour", "Timer.HourPlural");
    if (type == "ta") return OvrenUtils::GetDataTimeStartFormat(whole);
    if (type == "tb") return OvrenUtils::GetDataTimeEndFormat(whole);
    if (type == "tub") return OvrenUtils::GetDataTimeEnd(whole);
    if (type == "k") return OvrenUtils::GetSymbolForNumber(*number);
    if (type == "c") return Grouped(*number, 0);
    if (type == "c1") return Grouped(*number, 1);
    if (type == "c2") return Grouped(*number, 2);
    return parameter.ToText();
}

}  // namespace

std::string LocalizationMgr::GetCode() { return Preferences::GetText(Ovren_Language, "en"); }
void LocalizationMgr::SetCode(const std::string& code) { Preferences::SetText(Ovren_Language, code); }

void LocalizationMgr::StartLoad() {
    if (!Preferences::Has(Ovren_Language)) SetCode(Device::Current().facts.language.starts_with("ar") ? "ar" : "en");
    if (!LoadOwn(GetCode())) {
        SetCode("en");
        LoadOwn("en");
    }
    LoadHotFixmodify();
    Text::SetUsualDirection(IsRightToLeft() ? TextDirection::RightToLeft : TextDirection::LeftToRight);
    Template::SetTranslator([](const std::string& key) { return GetTextForKey(key); });
}

void LocalizationMgr::LoadHotFixmodify() {
    const std::string path = AppAssetManager::PathLanguagePrivate() + "lang_" + GetCode() + ".txt";
    if (Files::Exists(path)) Deserialize(Files::ReadText(path), TextsOfGame());
}

void LocalizationMgr::SetText(const std::string& key, std::string text) { TextsOfGame()[key] = std::move(text); }

// What a parameter brings is not looked at again, so another player's name cannot contain a placeholder.
std::string LocalizationMgr::GetTextForKey(std::string_view key, const Values& parameters) {
    const auto found = TextsOfGame().find(std::string(key));
    if (found == TextsOfGame().end()) return std::string(key);
    const std::string_view text = found->second;
    std::string result;
    for (size_t at = 0; at < text.size();) {
        const size_t open = std::min(text.find('{', at), text.size()), close = text.find('}', open);
        result += text.substr(at, open - at);
        if (close == std::string_view::npos) {
            result += text.substr(open);
            break;
        }
        const std::string_view token = text.substr(open + 1, close - open - 1);
        const size_t colon = token.find(':');
        const std::string number(colon == std::string_view::npos ? token : token.substr(colon + 1));
        const size_t index = number.empty() || !std::isdigit(static_cast<unsigned char>(number[0]))
                                 ? parameters.size()
                                 : std::strtoul(number.c_str(), nullptr, 10);
        if (index < parameters.size())
            result += Expand(colon == std::string_view::npos ? "" : token.substr(0, colon), parameters[index]);
        at = close + 1;
    }
    return result;
}
