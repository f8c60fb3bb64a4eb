#pragma once
#include <string>
#include <string_view>

namespace engine {
class Text;
class TextLayout;
}  // namespace engine

enum class OvrenLanguage : int32_t {
    Arabic,
    ChineseSimplified,
    ChineseTraditional,
    English,
    French,
    German,
    Italian,
    Japanese,
    Korean,
    Portuguese,
    Russian,
    Spanish,
};

// The game's texts in the player's language, by key. They come with the game; a downloaded file may change some.
class LocalizationMgr {
public:
    static constexpr const char* Ovren_Language = "ovren_language";  // the setting that holds the language's code

    static void StartLoad();         // in the player's language, or at the first start in the device's
    static void LoadHotFixmodify();  // reads them anew, after a download
    static std::string GetCode();    // "en", "ar" or that of a language that has only been downloaded
    static void SetCode(const std::string& code);
    static bool IsRightToLeft() { return GetCode() == "ar"; }

    // The text of the key; the key itself when it has none. {0} is the first parameter as it is, {t:0} as a duration,
    // {c:0} with thousands separators: see LocalizationMgr.cpp for all forms.
    static std::string GetTextForKey(std::string_view key, const Values& parameters = {});
    // Does the work of all lookups. `turn` and `text` have no effect: a Text puts right-to-left texts into order
    // itself.
    static std::string GetTextForKeyResult(std::string_view key, bool turn, const Handle<Text>& text,
                                           const Values& parameters);

    static void SetText(const std::string& key, std::string text);
    // For the system's notifications, which put right-to-left texts into order by themselves, as a Text does.
    static std::string GetTextForLocalNotifitionKey(std::string_view key, const Values& parameters = {});

    static inline OvrenLanguage LocalizationLanguage = OvrenLanguage::English;  // of the device
    static OvrenLanguage GetLanguage(std::string_view code);                    // all but English counts as Arabic
    static std::string GetLanguage(OvrenLanguage language);

    // ---- Language files: a line for each key, with cells between bars

    using Texts = std::unordered_map<std::string, std::string>;
    static Texts Deserialize(std::string_view data);
    static std::vector<std::string> ParseLine(std::string_view line);

    // ---- Right-to-left texts, line by line as an element breaks them (LocalizationMgrArabic.cpp). A Text orders what
    // it is given as typed, and shows what these return as it stands. Other texts come back unchanged.

    // `Fix`: the text is as typed, and is put into display order. `leftDown`: its lines come out last line first.
    static std::string FixArabicUITextLines(const Handle<Text>& textUIItem, bool useTashkeel, bool hinduNumbers,
                                            const std::string& text, bool Fix = true, bool leftDown = false);
    static std::string FixGMTString(const Handle<Text>& textUIItem, const std::string& text);  // from the server
    static std::string FixColorSymble(const std::string& preText);  // colour tags open and close in turn again
    // A line gets its share of a colour that spans several. `fillColor`: it is open before this line, and after it.
    static std::string FixAribiaOneLineColor(const std::string& preText, const std::string& preCol, bool& fillColor);
    static std::string FindColor(const std::string& text);  // its first colour tag; "<>" without one
    static std::string ReturnP(std::string text);           // turns brackets; square ones become spaces
    static TextLayout GetTextGenerator(Text& textUI, const std::string& text);
};

// The short way to say LocalizationMgr::GetTextForKey.
inline std::string Word(std::string_view key, const Values& parameters = {}) {
    return LocalizationMgr::GetTextForKey(key, parameters);
}
