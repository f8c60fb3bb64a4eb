#pragma once
#include "gds/BuffState.h"
#include "net/BaseModel.h"
#include "tables/RowGroups.h"

// The groups in the list of the city's buffs. Each value is a BuffType of the table BuffState. The list leaves out
// buffs of other types, which belong to offers and expeditions.
enum class BuffStateType : int32_t { CombatEffect = 1, MilitaryStrategy = 2, ResourceBuff = 3 };

// A running buff or skill of the player.
struct BuffOrSkillData {
    enum class Kind { Buff, Skill };
    Kind buffType = Kind::Buff;
    int BuffId = 0;                  // id of a row of BuffState or PlayerActiveSkill, as buffType says
    int StartTime = 0, EndTime = 0;  // start and end in server time

    std::string GetName() const;
    void SetSprite(const Handle<Image>& image) const;
};

// A row in the list of a city's buffs: a kind of buff, or the title of a group if `buffstate` is empty.
struct BuffResultDate {
    Ref<Ovren::GDS::BuffState> buffstate;
    std::string Title;
};

// A row in the details of an army: an effect and its strength.
struct buffdetailInfo {
    int EffectID = 0, EffectValue = 0;
};

// The player's buffs, which help for a limited time, such as a shield over the city.
class BuffModel : public BaseModel {
public:
    using Row = Ref<Ovren::GDS::BuffState>;
    using Running = Ref<BuffOrSkillData>;

    // Returns the buff with this id from the server's latest list, even if it has ended meanwhile. Returns nothing if
    // the list lacks it.
    Ref<Msg::Buff> GetBuffForId(int buffId) const;
    bool IsBuffExist(int buffId) const;           // whether the buff is running
    std::vector<Running> GetAllOpenBuff() const;  // running buffs and skills, the most recently started one first
    void InitBuffStateData();                     // groups the rows of the table BuffState for GetBuffListForBuffType
    std::vector<Row> GetBuffListForBuffType(BuffStateType type) const;

    // Returns the text with the language key `key`, in which the values of the buff's effects are filled in.
    static std::string TextOf(const Ovren::GDS::BuffState& buff, const std::string& key);
    static std::string TextOfItem(int itemId);  // describes the buff that the item starts; empty if it starts none

    void OnTables() override { InitBuffStateData(); }
    void InitAddServerMsgHandler() override;

private:
    void ReceiveBuffDatas(const Msg::BuffList& list);

    OrderedMap<int, Ref<Msg::Buff>> buffDict;
    RowGroups<Ovren::GDS::BuffState> buffStates;
};
