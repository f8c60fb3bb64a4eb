#include "tests/support/Disagreements.h"

#include "city/bag/BagModel.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/screen/ResourceModel.h"
#include "city/troops/TroopModel.h"
#include "hero/roster/HeroModel.h"
#include "server/city/City.h"
#include "tests/support/Playthrough.h"

std::vector<std::string> FindDisagreements(Playthrough& game) {
    game.Change([](server::Player& player) { server::City(player).Resources(); });  // tells what the army has eaten
    game.Settle();
    std::vector<std::string> found;
    const auto compare = [&](const char* what, int which, int64_t onClient, int64_t onServer) {
        if (onClient != onServer)
            found.push_back(fmt::format("{} {}: {} on the client, {} on the server", what, which, onClient, onServer));
    };
    const auto purse = game.OnServer<Msg::ResourceInfo>();
    compare("diamonds", 0, Model<ResourceModel>()->GameMoney, purse.money);
    for (int kind = 1; kind < std::ssize(purse.resources); ++kind) {
        const int64_t shown = Model<ResourceModel>()->GetResourceForType(kind), held = purse.resources[kind];
        const bool isJustEaten =
            kind == ResourcesType::Energy && std::abs(shown - held) <= 1 + purse.consumeSpeed / 1800;
        if (!isJustEaten) compare("resource", kind, shown, held);
    }

    const auto bag = game.OnServer<Msg::BagList>();
    std::map<int, int> held;
    for (const auto& item : bag.bagInfo) held[item->id] = item->count;
    for (const auto& item : Model<BagModel>()->GetAllBagCount()) held.try_emplace(item->id, 0);
    for (const auto& [id, count] : held) compare("item", id, Model<BagModel>()->GetBagInfoForId(id)->count, count);

    const auto army = game.OnServer<Msg::SoldierList>();
    for (const auto& [kind, count] : army.soldiers)
        compare("troops", kind, Model<TroopModel>()->GetOwnTroopCountById(kind), count);

    const auto heroes = game.OnServer<Msg::HeroInfo>();
    for (const auto& hero : heroes.heros) {
        const auto known = Model<HeroModel>()->GetOwnHeroDataForId(hero->heroId);
        compare("level of hero", hero->heroId, known ? known->level : 0, hero->level);
    }
    const auto city = game.OnServer<Msg::BuildingList>();
    for (const auto& plot : city.buildings) {
        const auto row = Model<BuildingInfoModel>()->GetBuildingDataForBlockId(plot->blockId);
        compare("building on plot", plot->blockId, row ? row->GetID() : 0, plot->buildLevelId);
    }
    return found;
}
