/*
 * Keeps settings, counters and small lists in the device's Preferences, mostly under keys that
 * belong to the current player. Preference handles one typed setting; the static methods of
 * PlayerPreferenceData build their keys with KeyOf and GetPrivateKey. Hints share one text format,
 * numbers joined by "_", which ReadNumbers splits and Showings interprets. A hint's method first
 * checks the stored record and then writes the new one, so asking whether to show it can change
 * the answer to the next call. Days are counted by the server's time, so SyncServerTime affects
 * them.
 */
#include "core/PlayerPreferenceData.h"

#include "core/OvrenUtils.h"
#include "core/extensions/Collections.h"
#include "engine/data/WholeNumber.h"
#include "engine/device/Preferences.h"

// ---- One setting ----

template <class T>
std::string Preference<T>::FullKey() const {
    // The key is built anew at each access, because these settings are static objects that outlive
    // a change of player.
    return owner_ == Owner::Player ? PlayerPreferenceData::GetPrivateKey(key_) : key_;
}

template <class T>
T Preference<T>::Get() const {
    // The branches are chosen at compile time, since each type has its own function in
    // Preferences. A bool is stored as a whole number and is true if that is above 0.
    if constexpr (std::is_same_v<T, std::string>)
        return Preferences::GetText(FullKey(), otherwise_);
    else if constexpr (std::is_same_v<T, float>)
        return Preferences::GetFloat(FullKey(), otherwise_);
    else if constexpr (std::is_same_v<T, bool>)
        return Preferences::GetInt(FullKey(), otherwise_) > 0;
    else
        return Preferences::GetInt(FullKey(), otherwise_);
}

template <class T>
void Preference<T>::Set(const T& value) const {
    if constexpr (std::is_same_v<T, std::string>)
        Preferences::SetText(FullKey(), value);
    else if constexpr (std::is_same_v<T, float>)
        Preferences::SetFloat(FullKey(), value);
    else
        Preferences::SetInt(FullKey(), value);
}

// The members are defined in this file, so other files can link only against the types listed
// here. A setting of a new type needs its own line.
template class Preference<bool>;
template class Preference<int32_t>;
template class Preference<float>;
template class Preference<std::string>;

// ---- The player's own keys ----

int32_t PlayerPreferenceData::GetIntFromPref(std::string_view name) { return Preferences::GetInt(GetPrivateKey(name)); }
void PlayerPreferenceData::SaveIntToPref(std::string_view name, int32_t value) {
    Preferences::SetInt(GetPrivateKey(name), value);
}
std::string PlayerPreferenceData::GetStringFromPref(std::string_view name) {
    return Preferences::GetText(GetPrivateKey(name));
}
void PlayerPreferenceData::SaveStringToPref(std::string_view name, const std::string& value) {
    Preferences::SetText(GetPrivateKey(name), value);
}
bool PlayerPreferenceData::HasKey(std::string_view name) { return Preferences::Has(GetPrivateKey(name)); }

// ---- Hints that the player has already seen ----

namespace {

// These texts are part of keys already stored on devices. Changing one makes the game forget what
// was stored under it.
constexpr const char *kFirstJoin = "UI_AllianceNoJoin", *kHasJoined = "UI_AllianceNoJoinIsFirst";
constexpr const char *kUpStar = "CanShowUpStarTips", *kSkinActivity = "SkinActivity";
constexpr const char *kLockBuild = "lockBuild_", *kTeam = "TeamInfoForFight_";
constexpr const char *kArchaeology = "ShowHeroArchaeologyEffect", *kWarehouse = "AllianceWarehouse";

// The id follows directly, without a separator: "lockBuild_" and 7 give "lockBuild_7".
std::string KeyOf(const char* key, int id) { return key + std::to_string(id); }

// Reads the numbers of a text such as "3_1700000000". A part that is no number becomes nothing.
std::vector<std::optional<int64_t>> ReadNumbers(std::string_view text) {
    std::vector<std::optional<int64_t>> numbers;
    while (!text.empty()) {
        // Without another "_", find returns npos and the part is the whole rest.
        const std::string_view part = text.substr(0, text.find('_'));
        numbers.push_back(ParseWhole<int64_t>(part));
        // Removes the part and its separator. The last part may have none, so min keeps within the
        // text. A final "_" adds no entry: "5_7_" gives two numbers.
        text.remove_prefix(std::min(part.size() + 1, text.size()));
    }
    return numbers;
}

// What the device stores about a hint: how often the player has seen it, when it was last shown and, for some hints, a
// hero and the hero's star.
struct Showings {
    explicit Showings(const std::string& key)
        : key(key), numbers(ReadNumbers(PlayerPreferenceData::GetStringFromPref(key))) {
        // Guarantees the entries 0 to 3: count, time, hero and star. What an older or shorter text
        // lacks is nothing.
        numbers.resize(std::max<size_t>(numbers.size(), 4));
    }

    bool IsKnown() const { return numbers[0] && numbers[1]; }
    // Returns whether the hint was last shown today and has been shown more than `moreThan` times
    // in total. An unreadable record counts as not shown.
    bool IsToday(int moreThan) const {
        constexpr int64_t kDay = 86400;
        // Whole division numbers the days since 1970, so a new day starts at midnight UTC of the
        // server's time.
        return IsKnown() && *numbers[0] > moreThan && *numbers[1] / kDay == OvrenUtils::GetCurrentSeverTime() / kDay;
    }
    // Writes the record with the count raised by one and the current time. `about` has to bring
    // its own leading "_": after two showings, "_12_5" gives a text such as "3_1700000000_12_5".
    // `numbers` keeps the state from before.
    void Add(const std::string& about = "") const {
        const int64_t count = numbers[0].value_or(0) + 1;
        const int64_t now = OvrenUtils::GetCurrentSeverTime();
        PlayerPreferenceData::SaveStringToPref(key, fmt::format("{}_{}{}", count, now, about));
    }

    std::string key;
    std::vector<std::optional<int64_t>> numbers;
};

}  // namespace

// The new value is stored in any case, even a lower one. So 100, 130, 120, 130 return 0, 30, 0 and
// 10.
int64_t PlayerPreferenceData::CheckNeedShowValueUp(int64_t now, std::string_view key) {
    const auto before = ReadNumbers(GetStringFromPref(key));
    SaveStringToPref(key, std::to_string(now));
    return before.empty() || !before[0] ? 0 : std::max<int64_t>(now - *before[0], 0);
}

int32_t PlayerPreferenceData::CheckNeedShowValueUp(int32_t now, std::string_view key) {
    // Must be read before the next line overwrites it.
    const int32_t before = GetIntFromPref(key);
    SaveIntToPref(key, now);
    return now > before ? now - before : 0;
}

bool PlayerPreferenceData::CanShowUpStarTips(int heroId, int star) {
    const Showings showings(KeyOf(kUpStar, heroId));
    const auto lastStar = showings.numbers[3];
    // Even a higher star waits for the next day: after star 3 was shown today, star 4 is refused
    // today and allowed tomorrow. An incomplete record doesn't hold the hint back.
    if (showings.IsKnown() && lastStar && (showings.IsToday(0) || *lastStar >= star)) return false;
    showings.Add(fmt::format("_{}_{}", heroId, star));
    return true;
}

bool PlayerPreferenceData::IsOpenFirstJoinAlliance() {
    if (GetIntFromPref(kHasJoined) > 0) return false;
    const Showings showings(kFirstJoin);
    // The count is never reset by a new day. The first three showings may fall on one day, since
    // counts 0, 1 and 2 pass; from then on the date decides.
    if (showings.IsToday(2)) return false;
    showings.Add();
    return true;
}

void PlayerPreferenceData::RemoveFirstJoin(bool isHad) {
    // Once the mark is 1 it stays, even if a later call passes false. The showings are deleted
    // either way, so while the mark is 0 the suggestion starts over with three showings.
    if (GetIntFromPref(kHasJoined) < 1) SaveIntToPref(kHasJoined, isHad);
    Preferences::Delete(GetPrivateKey(kFirstJoin));
}

bool PlayerPreferenceData::IsOpenKeySkinActivity(int activityId) {
    return !Showings(KeyOf(kSkinActivity, activityId)).IsToday(0);
}
void PlayerPreferenceData::SaveSkinActivity(int activityId) {
    // The count is fixed at 1, which is enough for IsToday(0). The key remains after the day has
    // passed, so HasSkinActivityKey still returns true then.
    SaveStringToPref(KeyOf(kSkinActivity, activityId), fmt::format("1_{}", OvrenUtils::GetCurrentSeverTime()));
}

bool PlayerPreferenceData::IsShowHeroArchaeologyEffect(int id) { return GetIntFromPref(KeyOf(kArchaeology, id)) < 1; }
void PlayerPreferenceData::SetShowHeroArchaeologyEffect(int id) { SaveIntToPref(KeyOf(kArchaeology, id), 1); }

bool PlayerPreferenceData::HasSkinActivityKey(int activityId) { return HasKey(KeyOf(kSkinActivity, activityId)); }

int PlayerPreferenceData::GetUnlockBuildByBuildType(int type) { return GetIntFromPref(KeyOf(kLockBuild, type)); }

void PlayerPreferenceData::SetUnlockBuildByBuildType(int type) { SaveIntToPref(KeyOf(kLockBuild, type), 1); }

// ---- Lists ----

std::vector<int> PlayerPreferenceData::GetIntsFromStr(std::string_view text) {
    // Numbers beyond the range of int are dropped like parts that are no number, so later entries
    // move up. Use this only where the position has no meaning; GetTeamInfo keeps positions.
    std::vector<int> ints;
    for (const auto& number : ReadNumbers(text))
        if (number && std::in_range<int>(*number)) ints.push_back(static_cast<int>(*number));
    return ints;
}

std::string PlayerPreferenceData::SetIntsToString(const std::vector<int>& ints) {
    // The closing "_" is harmless to ReadNumbers. An empty list becomes an empty text, which is
    // read back as an empty list.
    return ints.empty() ? "" : List_Extension::JoinToString(ints, "_") + "_";
}

std::vector<int> PlayerPreferenceData::GetLlitInt(std::string_view key) {
    return GetIntsFromStr(GetStringFromPref(key));
}

void PlayerPreferenceData::SaveLlitInt(const std::vector<int>& ints, std::string_view key) {
    SaveStringToPref(key, SetIntsToString(ints));
}

std::array<int, 5> PlayerPreferenceData::GetTeamInfo(int id) {
    std::array team{-1, -1, -1, -1, -1};
    const auto stored = ReadNumbers(GetStringFromPref(KeyOf(kTeam, id)));
    // A record with more than five entries can't be a team, so it is deleted and the team counts
    // as empty.
    if (stored.size() > team.size()) {
        Preferences::Delete(GetPrivateKey(KeyOf(kTeam, id)));
        return team;
    }
    // The index is the hero's place, so an unreadable part becomes -1 instead of moving the others
    // up: "12_x_15" gives 12, -1, 15, -1, -1.
    for (size_t i = 0; i < stored.size(); ++i) team[i] = static_cast<int>(stored[i].value_or(-1));
    return team;
}

void PlayerPreferenceData::SetTeamInfoList(const std::vector<int>& heroIds, int id) {
    SaveStringToPref(KeyOf(kTeam, id), List_Extension::JoinToString(heroIds, "_"));
}

// Used for both reading and saving, so an empty choice is stored as all five positions.
static std::vector<int> OrAllPositions(const std::vector<int>& positions) {
    return positions.empty() ? std::vector{0, 1, 2, 3, 4} : positions;
}

std::vector<int> PlayerPreferenceData::GetAllianceWarehousePosInts() { return OrAllPositions(GetLlitInt(kWarehouse)); }

void PlayerPreferenceData::SetAllianceWarehousePosInts(const std::vector<int>& positions) {
    SaveLlitInt(OrAllPositions(positions), kWarehouse);
}
