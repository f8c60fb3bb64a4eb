#pragma once
#include "hero/roster/HeroModel.h"
#include "protocol/RouteName.h"
#include "server/hero/Heroes.h"
#include "tests/support/GameTest.h"

// A player with the first three heroes.
class HeroGame : public GameTest {
protected:
    static constexpr int kMaren = 20001, kJoric = 20007, kWenna = 20008, kEdo = 20016;

    HeroGame() { Start(); }

    static Ref<HeroModel> Heroes() { return Model<HeroModel>(); }
    static Ref<HeroData> Own(int id) { return Heroes()->GetOwnHeroDataForId(id); }
    void ChangeHero(int heroId, const std::function<void(Msg::Hero& hero)>& change) {
        Change([&](server::Player& player) { change(server::Heroes(player).Get(heroId)); });
    }
    int Teach(int heroId, int item, int count) {
        Msg::HeroUseExpItems request{.heroId = heroId};
        request.useItems.push_back(MakeRef<Msg::UseItem>(Msg::UseItem{.id = item, .count = count}));
        return Ask<Msg::DataUpdates>(RouteName::HeroUseExpItems, request).errorCode;
    }
    static Ref<HeroData> Some(const Msg::Hero& hero) { return MakeRef<HeroData>(MakeRef<Msg::Hero>(hero)); }
};
