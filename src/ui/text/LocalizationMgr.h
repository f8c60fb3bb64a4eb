#pragma once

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

    // Loads the texts in the player's language; at first this is Arabic on an Arabic device, otherwise English.
    static void StartLoad();
    static void LoadHotFixmodify();  // reads the texts again, after a download
    // Returns the code of the player's language: "en", "ar" or that of a language that exists only as a download.
    static std::string GetCode();
    static void SetCode(const std::string& code);
    static bool IsRightToLeft() { return GetCode() == "ar"; }

    // Returns the text of the key, or the key itself if there is none. {0} is the first parameter unchanged, {t:0} as a
    // duration, {c:0} with thousands separators: see LocalizationMgr.cpp for all forms.
    static std::string GetTextForKey(std::string_view key, const Values& parameters = {});
    // Does the same as GetTextForKey. `turn` and `text` have no effect: a Text puts right-to-left texts into order
    // itself.
    static std::string GetTextForKeyResult(std::string_view key, bool turn, const Handle<Text>& text,
                                           const Values& parameters);

    static void SetText(const std::string& key, std::string text);
    // Returns a text for a notification of the device. The device puts right-to-left texts into order itself.
    static std::string GetTextForLocalNotifitionKey(std::string_view key, const Values& parameters = {});

    // The default language: Arabic if the device's own is Arabic, otherwise English. A language that the player has
    // chosen takes precedence, see `GetCode`.
    static inline OvrenLanguage LocalizationLanguage = OvrenLanguage::English;
    // Returns Arabic for all codes except "en".
    static OvrenLanguage GetLanguage(std::string_view code);
    static std::string GetLanguage(OvrenLanguage language);

    // ---- Language files: a line for each key, with cells between bars

    using Texts = std::unordered_map<std::string, std::string>;
    static Texts Deserialize(std::string_view data);
    static std::vector<std::string> ParseLine(std::string_view line);

    // ---- Right-to-left texts, broken into lines as on the screen (LocalizationMgrArabic.cpp). A Text expects typed
    // order and converts it itself, but shows the results of these functions unchanged. Other texts are returned
    // unchanged.

    // Breaks the text into the element's lines. `Fix`: also converts it from typed order to display order. `leftDown`:
    // returns the last line first.
    static std::string FixArabicUITextLines(const Handle<Text>& textUIItem, bool useTashkeel, bool hinduNumbers,
                                            const std::string& text, bool Fix = true, bool leftDown = false);
    // Converts a text of the server to display order, line by line as FixArabicUITextLines does. If that has changed
    // the text, repairs its colour tags.
    static std::string FixGMTString(const Handle<Text>& textUIItem, const std::string& text);
    // Changes the colour tags of a text so that opening and closing ones alternate.
    static std::string FixColorSymble(const std::string& preText);
    // Completes the colour tags of a line, if a colour spans several lines. `fillColor` says whether the colour is open
    // before this line, and then whether it is open after it.
    static std::string FixAribiaOneLineColor(const std::string& preText, const std::string& preCol, bool& fillColor);
    static std::string FindColor(const std::string& text);  // returns the first colour tag, or "<>"
    // Turns round and angle brackets the other way; replaces square ones by spaces.
    static std::string ReturnP(std::string text);
    static TextLayout GetTextGenerator(Text& textUI, const std::string& text);
};

// Short form of LocalizationMgr::GetTextForKey.
inline std::string Word(std::string_view key, const Values& parameters = {}) {
    return LocalizationMgr::GetTextForKey(key, parameters);
}
