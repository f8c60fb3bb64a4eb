#pragma once
#include <string>

#include "engine/OrderedMap.h"
#include "gds/BuffState.h"
#include "net/BaseModel.h"
#include "tables/RowGroups.h"

namespace engine {
class Image;
}

// The groups in which the buffs of the city are listed. Rows of other groups belong to offers and expeditions.
enum class BuffStateType : int32_t { CombatEffect = 1, MilitaryStrategy = 2, ResourceBuff = 3 };

// Something that helps the player just now: a buff, or one of his skills.
struct BuffOrSkillData {
    enum class Kind { Buff, Skill };
    Kind buffType = Kind::Buff;
    int BuffId = 0;                  // the row of its table
    int StartTime = 0, EndTime = 0;  // server time

    std::string GetName() const;
    void SetSprite(const Handle<Image>& image) const;
};

// A line in the list of a city's buffs: a kind of them, or without one the title of a group.
struct BuffResultDate {
    Ref<Ovren::GDS::BuffState> buffstate;
    std::string Title;
};

// A line in the details of an army: what helps it, and how much.
struct buffdetailInfo {
    int EffectID = 0, EffectValue = 0;
};

// What helps the player for a time, such as a shield over his city.
class BuffModel : public BaseModel {
public:
    using Row = Ref<Ovren::GDS::BuffState>;
    using Running = Ref<BuffOrSkillData>;

    Ref<Msg::Buff> GetBuffForId(int buffId) const;  // perhaps it has ended by now; nothing when he does not have it
    bool IsBuffExist(int buffId) const;             // and it works
    std::vector<Running> GetAllOpenBuff() const;    // the latest first
    void InitBuffStateData();                       // sorts them all by their groups
    std::vector<Row> GetBuffListForBuffType(BuffStateType type) const;

    // One of its texts, with how much it changes.
    static std::string TextOf(const Ovren::GDS::BuffState& buff, const std::string& key);
    static std::string TextOfItem(int itemId);  // what the buff does that it begins; empty when it begins none

    void OnTables() override { InitBuffStateData(); }
    void InitAddServerMsgHandler() override;

private:
    void ReceiveBuffDatas(const Msg::BuffList& list);

    OrderedMap<int, Ref<Msg::Buff>> buffDict;
    RowGroups<Ovren::GDS::BuffState> buffStates;
};
