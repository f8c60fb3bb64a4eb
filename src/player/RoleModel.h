#pragma once
#include "net/BaseModel.h"
#include "tables/RowGroups.h"

namespace Ovren::GDS {
class Effect;
class LanguageSet;
}  // namespace Ovren::GDS

// The portraits of players, the ones that this player may use, and tables for the player's profile.
class RoleModel : public BaseModel {
public:
    static constexpr int DefaultHeadIcon = 100000000;  // stands for nobody, for example in a vacant office
    static constexpr int DefaultNPCHeadIcon = 4001027;

    static Ref<Sprite> GetHeadIconSprite(int id);  // returns the portrait's picture; nothing if the id is below 1
    static Ref<Sprite> GetHeadIconSprite(std::string_view name);
    static void SetHeadImage(const Handle<Image>& image, int id);

    const std::vector<int>& GetPlayerIcon() const { return HeadID; }  // ids of the portraits that the player owns
    bool HasHead(int id) const { return std::find(HeadID.begin(), HeadID.end(), id) != HeadID.end(); }
    static std::vector<int> GetHeadIconID();  // returns the ids of the portraits that are offered to all players
    static int GetSubHeadId();                // returns the id of the portrait for subscribers; -1: none
    void SetSubHead(bool isSub);

    using Effects = std::vector<Ref<Ovren::GDS::Effect>>;
    using Languages = std::vector<Ref<Ovren::GDS::LanguageSet>>;
    // Value of the column `Type` in the table LanguageSet: a language in which the game can be played.
    static constexpr int LanguagesOfGame = 1;

    void InitBuffStateData();  // groups the rows of the table Effect by their EffectType, for GetEuffListForEuffType
    void InitPlayerLanguage();
    Effects GetEuffListForEuffType(int type) const { return effect.Of(type); }
    Languages GetLanguageID(int type) const { return language.Of(type); }
    static std::vector<int> GetSetID();  // returns the ids of the settings menu's entries

    static void GetPlayerTgC2S(Delegate<void(const Ref<Msg::PlayerTgS2C>&)> action);  // fetches the player's statistics

    void OnTables() override {
        InitBuffStateData();
        InitPlayerLanguage();
    }
    void InitAddServerMsgHandler() override;

private:
    void ReceivePlayerHeadIcon(const Msg::HeadInfoS2C& heads);

    std::vector<int> HeadID;
    RowGroups<Ovren::GDS::Effect> effect;
    RowGroups<Ovren::GDS::LanguageSet> language;
};
