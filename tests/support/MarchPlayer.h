#pragma once
#include "msg/rader.h"
#include "msg/troop.h"
#include "msg/world.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"
#include "rules/MapRules.h"
#include "server/city/Buffs.h"
#include "server/world/map/Homes.h"
#include "tests/support/MapSetup.h"
#include "tests/support/OnTheMap.h"
#include "ui/windows/UIManager.h"
#include "world/features/RaderModel.h"
#include "world/marches/dispatch/WorldMarchContainer.h"
#include "world/model/WorldItemModel.h"

// What tests and the tour need to send marches: a player with an army on the world map, and targets for it.
class MarchPlayer {
public:
    static constexpr int kRecruit = 11201, kLineLancer = 11202, kOtherRecruit = 11401;
    static constexpr int kFirstHero = 20001, kHeroes = 5;
    static constexpr int kFindMonster = 1, kFindMetal = 3;
    static constexpr int kHaste = 5003001;  // an item
    using Node = Ref<Msg::WorldNodeData>;

    explicit MarchPlayer(Playthrough& game) : game_(game) {}

    void GiveArmy(int ofEachKind = 100) {
        game_.GiveRiches();
        game_.GiveShipLevel(12);
        for (int hero = 0; hero < kHeroes; ++hero) game_.GiveHero(kFirstHero + hero, 1 + hero);
        game_.Change([ofEachKind](server::Player& player) {
            player.Get<Msg::SoldierList>().soldiers = {
                {kRecruit, ofEachKind}, {kLineLancer, ofEachKind}, {kOtherRecruit, ofEachKind}};
        });
    }

    void GoToMap() {
        game_.Start();
        OnTheMap::FlyOut(game_);
    }

    // The nearest one that the server has.
    Node Find(int kind, int level = 1) {
        const auto found =
            game_.Ask<Msg::QuicklyFindResult>(RouteName::QuicklyFind, Msg::QuicklyFind{.level = level, .type = kind});
        const auto view =
            game_.Ask<Msg::S2CWorldGet>(RouteName::WorldGet, Msg::C2SWorldGet{.point = found.point, .viewLv = 1});
        for (const Node& node : view.nodes)
            if (*node->point == *found.point) return node;
        throw PlayError("the search has found a tile where nothing stands");
    }

    static Ref<Msg::WPoint> EastOfHome(int tiles) {
        const Msg::WPoint home = OnTheMap::Home();
        return MakeRef<Msg::WPoint>(Msg::WPoint{.x = home.x + tiles, .y = home.y});
    }

    // One that only the client knows of.
    static Node CityAt(int tiles) {
        return MakeRef<Msg::WorldNodeData>(Msg::WorldNodeData{.point = EastOfHome(tiles),
                                                              .type = MapRules::City,
                                                              .userId = 77,
                                                              .name = "Orla",
                                                              .level = 12,
                                                              .allianceShortName = "ASH"});
    }

    // Lets somebody next door send a march to the player, and opens the radar's window for it.
    void WatchIncoming(Msg::MarchType type, std::string_view window) {
        game_.Change([type](server::Player& player) {
            const bool isGift = type == Msg::MarchType::Transport;
            server::Player sender(player.world,
                                  isGift ? MapSetup::PutAlly(player, 0) : MapSetup::PutStranger(player, 80));
            sender.Get<Msg::ResourceInfo>().resources.assign(5, 10'000);
            server::DropShield(player);
            MapSetup::Send(sender, type, server::HomeOf(player.world, player.uid), isGift ? 0 : 80,
                           isGift ? std::vector<int64_t>{0, 1000, 500, 0, 0} : std::vector<int64_t>{});
        });
        game_.Settle();
        UIManager::OpenMenuUI(window, {std::prev(Model<RaderModel>()->GetRadarModelData().end())->second});
        game_.WaitForWindow(window);
    }

    void Open(const Values& parameters) {
        WorldMarchContainer::OnOpenWorldMarch(parameters);
        game_.WaitForWindow(UIName::UI_March);
    }

    // By taps alone: the search finds one, and the player chooses to attack it.
    void OpenAgainstMonster() {
        game_.Tap("search");
        game_.Tap("items");  // the first kind
        game_.Tap("find");
        game_.Tap("MapButton.Attack");
        game_.WaitForWindow(UIName::UI_March);
    }

    void Send() {
        game_.Tap("march");
        game_.Settle();
        game_.Wait(1);
    }

private:
    Playthrough& game_;
};
