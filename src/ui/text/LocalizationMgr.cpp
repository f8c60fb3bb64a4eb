#include "ui/text/LocalizationMgr.h"

#include "content/AppAssetManager.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "core/extensions/Collections.h"
#include "engine/canvas/LineLayout.h"
#include "engine/content/TextAsset.h"
#include "engine/data/WholeNumber.h"
#include "engine/device/Device.h"
#include "engine/device/Files.h"
#include "engine/device/Preferences.h"
#include "ui/text/KeepEnd.h"

namespace {

using Texts = LocalizationMgr::Texts;

struct LoadedTexts : Module {
    Texts texts;
};

Texts& TextsOfGame() { return Engine::Get<LoadedTexts>().texts; }

std::string_view Trimmed(std::string_view text) {
    const size_t first = text.find_first_not_of(" \t\r"), last = text.find_last_not_of(" \t\r");
    return first == std::string_view::npos ? std::string_view() : text.substr(first, last - first + 1);
}

// Returns where the first cell of the line ends. Cells are separated by "|". A cell that begins with a quote may
// contain this sign up to the closing quote.
size_t EndOfCell(std::string_view line) {
    size_t from = 0;
    if (line.starts_with('"')) {
        size_t quote = line.find('"', 1);
        while (quote != std::string_view::npos && line.substr(quote).starts_with("\"\""))
            quote = line.find('"', quote + 2);
        if (quote != std::string_view::npos) from = quote;
    }
    return std::min(line.find('|', from), line.size());
}

std::string Replaced(std::string text, std::string_view part, std::string_view by) {
    for (size_t at = text.find(part); at != std::string::npos; at = text.find(part, at + by.size()))
        text.replace(at, part.size(), by);
    return text;
}

// Returns the index of a parameter, or nothing if the text is no number or there are fewer parameters.
std::optional<size_t> IndexIn(std::string_view text, const Values& parameters) {
    const auto index = ParseWhole<size_t>(Trimmed(text));
    return index && *index < parameters.size() ? index : std::nullopt;
}

// Removes all carets. "^1^" is replaced by the parameter with the index 1.
std::string WithoutCarets(std::string_view text, const Values& parameters) {
    std::string result;
    for (size_t at = 0; at < text.size();) {
        const size_t end = std::min(text.find('^', at), text.size());
        const std::string_view piece = text.substr(at, end - at);
        const auto index = at > 0 && end < text.size() ? IndexIn(piece, parameters) : std::nullopt;
        result += index ? parameters[*index].ToText() : std::string(piece);
        at = end + 1;
    }
    return result;
}

// Setting that says who chose the language. 1: the player; 0: the game, at its first start.
constexpr const char* kIsChosen = "ovren_language_chosen";

void Lay(std::string_view file) {
    for (auto& [key, text] : LocalizationMgr::Deserialize(file)) LocalizationMgr::SetText(key, std::move(text));
}

// Loads the texts that came with the game, then the downloaded ones, which replace them. A new language may exist only
// as a download. Returns false if there is neither.
bool Load(const std::string& code) {
    const std::string name = "lang_" + code + ".txt", downloaded = AppAssetManager::PathLanguagePrivate() + name;
    const auto own = AssetManager::Instance()->LoadTextAsset(name, "language/");
    if (own) Lay(own->text);
    const std::string changes = Files::Exists(downloaded) ? Files::ReadText(downloaded) : "";
    if (!String_Extension::IsEmptyString(changes)) Lay(changes);
    return own || !changes.empty();
}

// Returns the value as a number, or nothing if it is none. In a text, `unit` may follow the number.
std::optional<double> NumberOf(const Value& value, std::string_view unit = "") {
    if (value.IsNumber()) return value.As<double>();
    const std::string text = value.ToText();
    char* end = nullptr;
    const double number = std::strtod(text.c_str(), &end);
    return end == text.c_str() || (*end && end != unit) ? std::nullopt : std::optional(number);
}

std::string Counted(int count, const char* one, const char* several) {
    return std::to_string(count) + LocalizationMgr::GetTextForKey(count > 1 ? several : one);
}

// Writes a number with thousands separators and this number of decimals. Halves are rounded up as on paper: 1.005
// becomes 1.01, although its nearest floating-point number is a little lower.
std::string Grouped(double number, int decimals) {
    const double step = std::pow(10, decimals);
    const double rounded = std::round(std::nextafter(number * step, std::copysign(HUGE_VAL, number))) / step;
    std::string text = OvrenUtils::GetStrForNumber(static_cast<int64_t>(std::trunc(rounded)));
    if (rounded < 0 && rounded > -1) text.insert(0, "-");
    if (decimals > 0) text += fmt::format("{:.{}f}", std::abs(rounded - std::trunc(rounded)), decimals).substr(1);
    return text;
}

// Prepares a parameter that will be written into a text: keeps the punctuation at its end in place, even if the text
// runs in the other direction. A parameter that ends with a tag has already been prepared.
std::string Part(const std::string& text) { return text.ends_with('>') ? text : KeepEnd(text); }

// Converts a parameter by the letters before the colon: t, tt and ts are durations in seconds, td days, th hours; ta,
// tb and tub times; k, c, c1, c2 and m numbers, where m shortens them from a million on. Without letters the parameter
// is unchanged.
std::string Expand(std::string_view type, const Value& parameter) {
    const bool isDuration = type == "t" || type == "tt" || type == "ts";
    // A duration may end with "s": the waiting time in the login queue is given as "33.6s".
    const auto number = NumberOf(parameter, isDuration ? "s" : "");
    const bool isAmount = type == "k" || type == "c" || type == "c1" || type == "c2" || type == "m";
    if (!number || !std::isfinite(*number)) return isAmount ? "" : Part(parameter.ToText());
    const auto whole = static_cast<int64_t>(*number);
    const int seconds = static_cast<int>(std::clamp<int64_t>(whole, INT32_MIN, INT32_MAX));
    if (type == "t") return OvrenUtils::GetTime(seconds, OvrenUtils::kAllUnits);
    if (type == "tt") return OvrenUtils::GetShortHoursString(seconds);
    if (type == "ts") return OvrenUtils::GetHoursString(seconds);
    if (type == "td") return Counted(seconds, "Timer.Day", "Timer.DayPlural");
    if (type == "th") return Counted(seconds, "Timer.Hour", "Timer.HourPlural");
    if (type == "ta") return OvrenUtils::GetDataTimeStartFormat(whole);
    if (type == "tb") return OvrenUtils::GetDataTimeEndFormat(whole);
    if (type == "tub") return OvrenUtils::GetDataTimeEnd(whole);
    if (type == "k" || (type == "m" && *number >= 1e6)) return OvrenUtils::GetSymbolForNumber(*number);
    if (type == "c" || type == "m") return Grouped(*number, 0);
    if (type == "c1") return Grouped(*number, 1);
    if (type == "c2") return Grouped(*number, 2);
    return parameter.ToText();
}

}  // namespace

std::string LocalizationMgr::GetCode() {
    return Preferences::GetText(Ovren_Language, GetLanguage(LocalizationLanguage));
}

void LocalizationMgr::SetCode(const std::string& code) {
    Preferences::SetText(Ovren_Language, code);
    Preferences::SetInt(kIsChosen, 1);
}

void LocalizationMgr::StartLoad() {
    const std::string& device = Device::Current().facts.language;
    const std::string code = device.substr(0, device.find('_'));
    LocalizationLanguage = code == "ar" ? OvrenLanguage::Arabic : OvrenLanguage::English;
    // Corrects a mistake of earlier versions. They began in Arabic on every device that isn't English, and did not
    // store whether the player chose it.
    const bool isMistaken = !Preferences::Has(kIsChosen) && GetCode() == "ar" && code != "ar" && code != "en";
    if (isMistaken || Preferences::GetText(Ovren_Language).empty())
        Preferences::SetText(Ovren_Language, GetLanguage(LocalizationLanguage));
    if (!Preferences::Has(kIsChosen)) Preferences::SetInt(kIsChosen, 0);
    LoadHotFixmodify();
    Text::SetUsualDirection(IsRightToLeft() ? TextDirection::RightToLeft : TextDirection::LeftToRight);
    HorizontalLayout::SetReadFromRight(IsRightToLeft());
    Template::SetTranslator([](const std::string& key) { return GetTextForKey(key); });
}

// Reads the English texts first, then those of the player's language over them. So texts without a translation appear
// in English.
void LocalizationMgr::LoadHotFixmodify() {
    TextsOfGame().clear();
    Load("en");
    if (GetCode() != "en" && !Load(GetCode())) Preferences::SetText(Ovren_Language, "en");
}

OvrenLanguage LocalizationMgr::GetLanguage(std::string_view code) {
    return code == "en" ? OvrenLanguage::English : OvrenLanguage::Arabic;
}

std::string LocalizationMgr::GetLanguage(OvrenLanguage language) {
    return language == OvrenLanguage::English ? "en" : "ar";
}

std::vector<std::string> LocalizationMgr::ParseLine(std::string_view line) {
    std::vector<std::string> cells;
    for (;;) {
        const size_t end = EndOfCell(line);
        std::string_view cell = Trimmed(line.substr(0, end));
        if (cell.size() >= 2 && cell.front() == '"' && cell.back() == '"') cell = cell.substr(1, cell.size() - 2);
        cells.push_back(Replaced(std::string(cell), "\"\"", "\""));
        if (end == line.size()) return cells;
        line.remove_prefix(end + 1);
    }
}

// Reads a language file. Lines with more or fewer cells than the first one are ignored.
LocalizationMgr::Texts LocalizationMgr::Deserialize(std::string_view data) {
    Texts texts;
    size_t columns = 0;
    if (constexpr std::string_view kByteOrderMark = "\xEF\xBB\xBF"; data.starts_with(kByteOrderMark))
        data.remove_prefix(kByteOrderMark.size());
    while (!data.empty()) {
        const size_t end = std::min(data.find_first_of("\r\n"), data.size());
        std::vector<std::string> cells = ParseLine(data.substr(0, end));
        data.remove_prefix(std::min(end + 1, data.size()));
        if (cells[0].empty()) continue;
        if (columns == 0) columns = cells.size();
        if (columns >= 2 && cells.size() == columns) texts[cells[0]] = Replaced(std::move(cells[1]), "\\n", "\n");
    }
    return texts;
}

std::string LocalizationMgr::GetTextForLocalNotifitionKey(std::string_view key, const Values& parameters) {
    return GetTextForKeyResult(key, /*turn=*/false, {}, parameters);
}

void LocalizationMgr::SetText(const std::string& key, std::string text) { TextsOfGame()[key] = std::move(text); }

std::string LocalizationMgr::GetTextForKey(std::string_view key, const Values& parameters) {
    return GetTextForKeyResult(key, /*turn=*/true, {}, parameters);
}

// Returns the text with its parameters. A parameter's own text isn't searched for placeholders, because it may be
// another player's name.
std::string LocalizationMgr::GetTextForKeyResult(std::string_view key, bool, const Handle<Text>&,
                                                 const Values& parameters) {
    const auto found = TextsOfGame().find(std::string(key));
    if (found == TextsOfGame().end()) return std::string(key);
    const std::string_view text = found->second;
    std::string result;
    for (size_t at = 0; at < text.size();) {
        const size_t open = std::min(text.find('{', at), text.size()), close = text.find('}', open);
        result += WithoutCarets(text.substr(at, open - at), parameters);
        if (close == std::string_view::npos) {
            result += WithoutCarets(text.substr(open), parameters);
            break;
        }
        const std::string_view token = text.substr(open + 1, close - open - 1);
        const size_t colon = token.find(':');
        const std::string_view number = colon == std::string_view::npos ? token : token.substr(colon + 1);
        if (const auto index = IndexIn(number.substr(0, number.find(':')), parameters))
            result += Expand(colon == std::string_view::npos ? "" : token.substr(0, colon), parameters[*index]);
        at = close + 1;
    }
    return result;
}
