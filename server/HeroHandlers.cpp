#include "msg/hero.h"
#include "server/Handler.h"

namespace server {

static constexpr int kFirstHeroes[] = {20001, 20007};  // they have landed with the player
static constexpr int kEquipmentSlots = 6;

static const Mirror<Msg::HeroInfo> heroes([](Player&, Msg::HeroInfo& first) {
    for (const int id : kFirstHeroes) {
        Msg::Hero hero{.heroId = id, .level = 1, .star = 1, .qualityLevel = 1};
        hero.equipments.assign(kEquipmentSlots, 0);
        first.heros.push_back(MakeRef<Msg::Hero>(std::move(hero)));
    }
});

}  // namespace server
