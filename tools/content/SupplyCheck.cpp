#include "SupplyCheck.h"

#include "rules/EffectId.h"
#include "rules/RecruitRules.h"
#include "tables/TableUtil.h"

namespace {

// What the numbers in a column mean: items, or pairs that begin with an item; rewards, whose second number is an
// item; a group of drops; or a group of drops that has another one for each level of the main ship.
enum class Holds { Items, Rewards, Drops, Calls };

// A table's column with items or groups of drops.
struct Mention {
    std::string_view table, column;
    Holds holds = Holds::Items;
};

// The columns with items that the game requires.
constexpr Mention kNeeds[] = {
    {"ActTask", "ExchangeItems"},
    {"BuildingLevel", "ItemDate"},
    {"HeroNew", "HeroFragment"},
    {"ServerConfig", "AgainExploreID"},
    {"ServerConfig", "CurrencyHeroFragment"},
    {"ServerConfig", "GashaponGoldItemId"},
    {"ServerConfig", "GashaponNormalItemId"},
    {"TitanEquipment", "RefreshDemandMaterials"},
};

// The columns with rewards that every player can get. Offers for money, the season's second row of gifts and the shop
// for crystals are left out.
constexpr Mention kGifts[] = {
    {"ActTask", "Reward"},
    {"ActivityTaskDetail", "Awards"},
    {"AllianceSupply", "Drop", Holds::Drops},
    {"Boss", "DropGroup", Holds::Drops},
    {"DailyTaskBox", "BoxItem"},
    {"EventQA", "Reward"},
    {"EventReward", "RewardA"},
    {"EventReward", "RewardB"},
    {"ExpeditionMission", "DropGroup", Holds::Drops},
    {"ExpeditionMission", "FirstAward"},
    {"HeroArchaeology", "DropGroup", Holds::Drops},
    {"LeagueGift", "DropGroupID", Holds::Drops},
    {"LeagueHelpEvent", "Reward"},
    {"LeagueShop", "ItemId"},
    {"LeagueTask", "Reward"},
    {"MainTask", "RewardShow", Holds::Rewards},
    {"Milepost", "DoneRewardID"},
    {"Monster", "DropGroup", Holds::Drops},
    {"Monster", "FirstDrop", Holds::Drops},
    {"OnlineRewards", "Reward", Holds::Drops},
    {"PlayerLevel", "Reward"},
    {"PlotTask", "ChapterAward", Holds::Rewards},
    {"ServerConfig", "GashaponGoldlDropGroup", Holds::Calls},
    {"ServerConfig", "GashaponNormalDropGroup", Holds::Calls},
    {"ServerConfig", "InitItemId"},
    {"Sign", "SignAward", Holds::Rewards},
    {"WarPassStageReward", "Reward"},
    {"WarshipGrowthReward", "WarshipGrowthContentReward"},
};

// Experience books: it is enough if players can get one item with each of these effects.
constexpr std::pair<int, std::string_view> kBooks[] = {{ItemEffectId::HeroExp, "experience for heroes"},
                                                       {1162, "experience for titans"}};

class SupplyCheck {
public:
    explicit SupplyCheck(const std::vector<DescribedTable>& tables) {
        for (const DescribedTable& table : tables) tables_[table.name] = &table;
    }

    std::vector<Complaint> Run() {
        ReadDrops();
        for (const Mention& place : kGifts)
            ForEach(place, [&](int thing, const std::string&) {
                for (int level = 1; place.holds == Holds::Calls && level < RecruitRules::kLevels; ++level)
                    GiveDrops(RecruitRules::DropsAt(thing, level));
                if (place.holds != Holds::Calls) place.holds == Holds::Drops ? GiveDrops(thing) : Give(thing);
            });
        MakeEquipment();
        for (const Mention& place : kNeeds) ForEach(place, [&](int item, const std::string& by) { Want(item, by); });
        ForEach({"HeroColour", "NextHeroColourItemId"}, [&](int piece, const std::string& by) {
            if (const auto item = itemOf_.find(piece); item != itemOf_.end()) Want(item->second, by);
        });
        CheckBooks();
        return std::move(complaints_);
    }

private:
    using Lists = std::vector<std::vector<int>>;

    // Calls `visit` with each row of the table, and with the lists in its cell of this column.
    template <class Visit>
    void ReadColumn(std::string_view name, std::string_view column, const Visit& visit) const {
        const DescribedTable& table = *tables_.at(name);
        const size_t place = std::ranges::find(table.columns, column, &TableColumn::name) - table.columns.begin();
        for (const DescribedRow& row : table.rows) visit(row, TableUtil::LoadIntsArray(row.cells.at(place)));
    }
    // Calls `visit` with each thing that the column names, and with the place of the row.
    template <class Visit>
    void ForEach(const Mention& place, const Visit& visit) const {
        ReadColumn(place.table, place.column, [&](const DescribedRow& row, const Lists& entries) {
            for (const auto& entry : entries)
                if (const size_t at = place.holds == Holds::Rewards; entry.size() > at && entry[at] > 0)
                    visit(entry[at], fmt::format("{}: {} {}, {}", row.place, place.table, row.cells[0], place.column));
        });
    }

    void ReadDrops() {
        std::unordered_map<std::string, int> groups;  // id of each row's group, by the row's id
        ReadColumn("Drop", "DropGroup",
                   [&](const DescribedRow& row, const Lists& group) { groups[row.cells[0]] = group.at(0).at(0); });
        ReadColumn("Drop", "DropIds", [&](const DescribedRow& row, const Lists& things) {
            for (const auto& thing : things)
                if (!thing.empty()) drops_[groups[row.cells[0]]].push_back(thing[0]);
        });
        ReadColumn("ItemNew", "Effect", [&](const DescribedRow& row, const Lists& effects) {
            if (!effects.at(0).empty()) effects_[std::stoi(row.cells[0])] = effects[0];
        });
    }

    void Give(int item) {
        if (!given_.insert(item).second) return;
        const auto effect = effects_.find(item);
        if (effect != effects_.end() && effect->second.size() > 1 && effect->second[0] == ItemEffectId::Chest)
            GiveDrops(effect->second[1]);
    }
    void GiveDrops(int group) {
        for (const int item : drops_[group]) Give(item);
    }

    // Adds the equipment that can be made of parts that players can get. Parts that have to be made themselves don't
    // count, because players can only make what a hero puts on next.
    void MakeEquipment() {
        std::unordered_map<int, Lists> parts;
        ReadColumn("HeroColourItem", "ToItemID", [&](const DescribedRow& row, const Lists& item) {
            itemOf_[std::stoi(row.cells[0])] = item.at(0).at(0);
        });
        ReadColumn("HeroColourItem", "NeedItemId",
                   [&](const DescribedRow& row, const Lists& needed) { parts[std::stoi(row.cells[0])] = needed; });
        const auto isThere = [&](const std::vector<int>& part) {
            return !part.empty() && itemOf_.contains(part[0]) && given_.contains(itemOf_[part[0]]);
        };
        std::vector<int> made;
        for (const auto& [piece, needed] : parts)
            if (std::ranges::all_of(needed, isThere)) made.push_back(itemOf_[piece]);
        for (const int item : made) Give(item);
    }

    void Want(int item, const std::string& by) {
        if (!given_.contains(item) && missing_.insert(item).second)
            complaints_.push_back({Weight::Error, "nobody gives it but for money", std::to_string(item), by});
    }
    void CheckBooks() {
        for (const auto& [effect, name] : kBooks) {
            const auto teaches = [&](const auto& item) { return item.second.at(0) == effect; };
            const auto isGiven = [&](const auto& item) { return teaches(item) && given_.contains(item.first); };
            if (std::ranges::any_of(effects_, teaches) && std::ranges::none_of(effects_, isGiven))
                complaints_.push_back({Weight::Error, "nobody gives it but for money", std::string(name), "ItemNew"});
        }
    }

    std::unordered_map<std::string_view, const DescribedTable*> tables_;
    std::unordered_map<int, std::vector<int>> drops_;    // the items of each group
    std::unordered_map<int, std::vector<int>> effects_;  // each item's first effect: its id, then its values
    std::unordered_map<int, int> itemOf_;                // the item of each piece of equipment
    std::set<int> given_, missing_;
    std::vector<Complaint> complaints_;
};

}  // namespace

std::vector<Complaint> CheckSupplies(const std::vector<DescribedTable>& tables) { return SupplyCheck(tables).Run(); }
