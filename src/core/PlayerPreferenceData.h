#pragma once

// A setting that stays on the device, of type bool, int32_t, float or std::string.
template <class T>
class Preference {
public:
    // Whether a setting belongs to a player or to the device. Each player on a device has separate settings.
    enum class Owner { Player, Device };
    Preference(Owner owner, const char* key, T otherwise = {}) : owner_(owner), key_(key), otherwise_(otherwise) {}

    T Get() const;
    void Set(const T& value) const;

private:
    std::string FullKey() const;

    Owner owner_;
    const char* key_;
    T otherwise_;
};

// Settings and notes that the game stores on the device: PlayerPreferenceData::IsSystemMusic.Set(false). They are kept
// even if the game is killed right afterwards.
class PlayerPreferenceData {
    using Switch = Preference<bool>;
    using Number = Preference<int32_t>;
    using Volume = Preference<float>;  // a volume from 0 to 100
    using Text = Preference<std::string>;

public:
    // If true, diamonds are spent without asking the player.
    static inline const Switch IsOpenPaymentTips{Switch::Owner::Player, "OpenPaymentTipsKey"};
    static inline const Switch IsSystemMusic{Switch::Owner::Player, "IsSystemMusic", true};
    static inline const Switch IsSystemSoundEffect{Switch::Owner::Player, "IsSystemSoundEffect", true};
    static inline const Volume SystemMusic{Volume::Owner::Player, "SystemMusic", 50};
    static inline const Volume SystemSoundEffect{Volume::Owner::Player, "SystemSoundEffect", 50};
    // The layers that the mini map shows: the sum of their LayerBits, see MiniMapUI.
    static inline const Number MiniMapBtnSwitch{Number::Owner::Player, "MiniMapBtnSwitch"};
    // Volume of the film with the game's name, which is shown before the login: that of the last player's music.
    static inline const Volume LogoVolume{Volume::Owner::Device, "LogoVolume", 50};
    // Number of the chosen picture quality; -1: none yet.
    static inline const Number GetImageQuality{Number::Owner::Device, "SystemGameQuality", -1};
    static inline const Text LastRoleAccount{Text::Owner::Device, "originUid"};
    static inline const Text LastServerURL{Text::Owner::Device, "originUrl"};
    static inline const Text OriginServerId{Text::Owner::Device, "originServerId", "OriginServerId_-1"};

    // ---- Other settings of the player, by their keys

    // Adds the player's id to a key. Until the player's record has arrived, the key stays as it is.
    static std::string GetPrivateKey(std::string_view key);
    static int32_t GetIntFromPref(std::string_view name);
    static void SaveIntToPref(std::string_view name, int32_t value);
    static std::string GetStringFromPref(std::string_view name);
    static void SaveStringToPref(std::string_view name, const std::string& value);
    static bool HasKey(std::string_view name);
    static std::vector<int> GetLlitInt(std::string_view key);
    static void SaveLlitInt(const std::vector<int>& ints, std::string_view key);
    // Reads a text such as "5_7_"; leaves out parts that are no number.
    static std::vector<int> GetIntsFromStr(std::string_view text);
    static std::string SetIntsToString(const std::vector<int>& ints);

    // Returns the ids of the heroes in the team with this number; -1 stands for an empty place.
    static std::array<int, 5> GetTeamInfo(int id);
    static void SetTeamInfoList(const std::vector<int>& heroIds, int id);

    static constexpr const char *BattlHeroKey = "BattleHero_",  // start of a key; the hero's place in the team follows
        *SaveBuildingLevel = "BuildingTypeLevel_",              // start of a key; the building's type follows
            *MainPlainExpand = "MainPlainExpand", *SavePlayerLevel = "SavePlayerLevel", *UserPower = "userPower";

    // ---- Keys for Preferences. The callers add the player's id to most of them.

    static constexpr const char *SaveWarPassScore = "WarPassScore", *SaveActivityUpdate = "Activity",
                                *SaveDamageGift = "DamageGift", *SaveExchangeData = "ExchangeData",
                                *BattlePlot = "BattlePlot_", *BattleEndPlot = "BattleEndPlot_",
                                *keyRateNotice = "RateNotice";
    static constexpr const char *SaveSafeHeightCustom = "SafeHeightCustom", *keyRescueAnimSwitch = "RescueAnimSwitch",
                                *Adjust_ShipLev = "Adjust_ShipLev", *AihelpVipLevel = "AihelpVipLevel",
                                *OvrenKarnveldeCid = "OvrenKarnveldeCid";

    // ---- Hints that the player has already seen

    // Returns how much the value has grown since the last call with this key; 0 at the first call.
    static int64_t CheckNeedShowValueUp(int64_t now, std::string_view key);
    // Returns how much the value has grown since the last call with this key; all of `now` at the first call.
    static int32_t CheckNeedShowValueUp(int32_t now, std::string_view key);

    // Returns whether to tell the player now that a hero can get this star: at most once a day for each hero, and only
    // for a higher star than the last time. Returning true counts as showing the hint.
    static bool CanShowUpStarTips(int heroId, int star);
    // Returns whether to suggest joining an alliance now: three times, then once a day, until the player has joined
    // one. Returning true counts as showing the suggestion.
    static bool IsOpenFirstJoinAlliance();
    static void RemoveFirstJoin(bool isHad);

    // Returns false if SaveSkinActivity has been called today for this activity.
    static bool IsOpenKeySkinActivity(int activityId);
    static void SaveSkinActivity(int activityId);

    static bool HasSkinActivityKey(int activityId);
    // Returns 1 if SetUnlockBuildByBuildType has been called for this type, otherwise 0.
    static int GetUnlockBuildByBuildType(int type);
    static void SetUnlockBuildByBuildType(int type);
    // Returns whether the effect for this newly reached exploration still has to be shown: true until
    // SetShowHeroArchaeologyEffect has been called for its id.
    static bool IsShowHeroArchaeologyEffect(int id);
    static void SetShowHeroArchaeologyEffect(int id);

    // Returns the ranks of the members to whom the alliance's depot gives resources; all five if the player has chosen
    // none.
    static std::vector<int> GetAllianceWarehousePosInts();
    static void SetAllianceWarehousePosInts(const std::vector<int>& positions);
};
