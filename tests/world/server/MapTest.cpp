/*
 * Tests the server's side of the world map: what grows on the land, who is told of changes, how
 * cities move and how the neighbours behave. Requests go through Ask, Do and Look as a client
 * would send them, while With reaches straight into the stored world to prepare or inspect it.
 * Pushes gather in Heard, so tests clear it before a step whose pushes they count. A player is
 * told of changes only where they look, and a WorldLevel request ends that look, so the order of
 * looking, acting and checking matters throughout.
 */
#include "gds/Boss.h"
#include "rules/ItemId.h"
#include "rules/MarchRules.h"
#include "rules/Terrain.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/alliance/kingdom/Kingdom.h"
#include "server/social/BotPhrases.h"
#include "tests/world/server/RealmTest.h"

using ServerMapTest = RealmTest;

// LengthIn measures how much of a way lies inside a square, here 550 to 650 on both axes. The
// straight way crosses its full width of 100, the diagonal inside it is 80 times the root of 2, or
// 113.137, and the one that ends in the middle has 50 times the root of 2 inside, or 70.71.
TEST_F(ServerMapTest, AWayThroughTheBlackLandCountsMore) {
    const MapRules::Square land{550, 550, 650, 650};
    const auto length = [&](int x1, int y1, int x2, int y2) {
        return MapRules::LengthIn(land, {.x = x1, .y = y1}, {.x = x2, .y = y2});
    };
    EXPECT_FLOAT_EQ(length(500, 600, 700, 600), 100);
    EXPECT_NEAR(length(560, 560, 640, 640), 113.137, 0.01);
    EXPECT_NEAR(length(500, 500, 600, 600), 70.71, 0.01);
    // This way passes x = 510 at y = 650 and is above the square before it reaches x = 550. The
    // boxes around the two do overlap, so comparing those would not be enough.
    EXPECT_EQ(length(500, 640, 560, 700), 0);
    EXPECT_EQ(MarchRules::PlainSeconds(1200, {.x = 400, .y = 600}, {.x = 500, .y = 600}, 10), 1440);
}

TEST_F(ServerMapTest, NodesNeverOverlapAndGrowStrongerTowardsTheMiddle) {
    // Does two jobs for each place: it checks that no tile is covered twice, and it gives back the
    // usual monster level. Some calls below use it for the first job alone and drop the result.
    const auto usualAround = [&](MapTile tile) {  // the median of the monsters' levels
        std::set<std::pair<int, int>> covered;
        // The 0 keeps the list from being empty where no monster lives. The levels 3, 4 and 6
        // become 0, 3, 4, 6, and index 4 / 2 picks 4.
        std::vector<int> levels{0};
        for (const auto& node : Look(tile, 2).nodes) {
            const auto square =
                MapRules::Footprint(node->point->x, node->point->y, server::MapNode::Make(node->type, 0, 0).width);
            // The edges of a footprint belong to it, hence <=. The second member of what emplace
            // returns is false for a tile that an earlier node has taken.
            for (int x = square.left; x <= square.right; ++x)
                for (int y = square.bottom; y <= square.top; ++y) EXPECT_TRUE(covered.emplace(x, y).second);
            if (node->type == MapRules::Monster) levels.push_back(node->level);
        }
        // Shows that there was enough on the land for the overlap check to mean something.
        EXPECT_GT(covered.size(), 100u);
        std::ranges::sort(levels);
        return levels[levels.size() / 2];
    };
    EXPECT_LE(usualAround({20, 420}), 5);
    EXPECT_GE(usualAround({520, 600}), 25);
    usualAround(Home(uid));
    usualAround({1199, 1199});
    EXPECT_EQ(NodeAt({600, 600})->type, MapRules::KingsCity);
    EXPECT_EQ(NodeAt(Home(uid))->userId, uid);
    for (const auto& node : Look(Home(uid), 4).nodes) EXPECT_NE(node->type, MapRules::Monster);
}

TEST_F(ServerMapTest, TheLandAroundACityGrowsWithThePlayer) {
    constexpr int kBeaten = 24, kNear = 10;
    With([](Player& player) { player.Get<Msg::PlayerInfo>().monsterLv = kBeaten; });
    std::map<int, int> weakest;  // by the type of the node
    for (const auto& node : Look(Home(uid), 2).nodes)
        if (MapTile::Of(node->point).DistanceTo(Home(uid)) <= kNear) {
            // try_emplace keeps the level already stored for a type, and the next line lowers it
            // if this node is weaker.
            const auto known = weakest.try_emplace(node->type, node->level).first;
            known->second = std::min(known->second, node->level);
        }
    // With 24 beaten, no monster within 10 tiles may be below 24 * 3 / 4 = 18. If there were none
    // at all, the map would yield 0 here and the check would fail as well.
    EXPECT_GE(weakest[MapRules::Monster], kBeaten * 3 / 4);
    EXPECT_GE(weakest[MapRules::Deposit], 6);
}

// The two players differ in strength, and so would the land each of them makes. If both could
// shape the same tiles, the monsters would change each time the other one opens the map.
TEST_F(ServerMapTest, TheLandBetweenTwoPlayersBelongsToOneOfThem) {
    const int64_t neighbour = Stranger(10);
    With([](Player& player) { player.Get<Msg::PlayerInfo>().monsterLv = 30; });
    LookInPeace();
    // The neighbour is put to the side, above and diagonally, so that the border between the two
    // runs in different directions. FreeNear may shift the city a little if the place isn't free.
    for (const MapTile aside : {MapTile{8, 0}, MapTile{0, 8}, MapTile{7, 5}}) {
        With(neighbour, [&](Player& player) {
            const MapTile home = server::HomeOf(player.world, uid);
            server::MoveCity(player, server::Atlas(player.world).FreeNear({home.x + aside.x, home.y + aside.y}, 2));
        });
        // WorldLevel comes first to end any earlier look, so that each WorldGet opens the map
        // anew.
        const auto openMap = [&](int64_t who) {
            Do(who, RouteName::WorldLevel, Msg::C2SWorldLevel{});
            Do(who, RouteName::WorldGet, Msg::C2SWorldGet{.point = At(Home(uid)), .viewLv = 2});
        };
        // The first round may still change the land, because the city has just moved. Only the
        // second round, after the list is cleared, has to leave the monsters alone.
        openMap(uid);
        openMap(neighbour);
        Look(Home(uid), 2);
        Heard<Msg::PushWorldNodeUpdate>().clear();
        openMap(uid);
        openMap(neighbour);
        for (const auto& change : Heard<Msg::PushWorldNodeUpdate>()) EXPECT_NE(change->node->type, MapRules::Monster);
    }
}

TEST_F(ServerMapTest, APlayerCanAttackTheBossesThatGrowAroundTheCity) {
    With([](Player& player) {
        const Wilds& wilds = player.world.Unsaved<Wilds>();
        int bosses = 0;
        // Steps by the side of a patch, so each step lands in another patch, and tries four
        // strengths in each.
        for (int x = 0; x < 200; x += Wilds::kPatchSide)
            for (int y = 400; y < 600; y += Wilds::kPatchSide)
                for (const int strength : {6, 9, 18, 30}) {
                    const auto usual = wilds.Grow({x, y}, 0), grown = wilds.Grow({x, y}, 0, strength);
                    // Bosses whose level is the same without a strength are left out, as they
                    // don't show that the land has adapted. The test for null has to come before
                    // the type is read.
                    if (!grown || grown->type != MapRules::Boss || grown->level == usual->level) continue;
                    ++bosses;
                    EXPECT_LE(BossManager::Instance()->GetDataByID(grown->cid)->GetMonsterLv(), strength);
                }
        // Without this the test would also pass if no boss ever adapted.
        EXPECT_GT(bosses, 10);
    });
}

TEST_F(ServerMapTest, ABeatenMonsterIsGoneAlsoAfterARestartAndAnotherComes) {
    LookInPeace();
    const auto found = Ask<Msg::QuicklyFindResult>(RouteName::QuicklyFind, Msg::QuicklyFind{.level = 1, .type = 1});
    const MapTile tile = MapTile::Of(found.point);
    ASSERT_EQ(Send(MarchType::Battle, tile, 100), "");
    FinishLeg();
    ASSERT_EQ(Heard<Msg::WorldNodeDel>().size(), 1u);
    EXPECT_EQ(Heard<Msg::WorldNodeDel>()[0]->Reason, Msg::WorldObjDelReason::Dead);

    // The new server can know of the beaten monster only from what was stored, and must not grow
    // it again at once.
    KillServer();
    StartServer();
    Pass(30);
    ASSERT_TRUE(IsInGame());
    EXPECT_FALSE(NodeAt(tile));
    // Cleared after the restart, so that the count below covers only what comes within the next
    // 600 seconds.
    Heard<Msg::PushWorldNodeUpdate>().clear();
    Leap(600);
    ASSERT_EQ(Heard<Msg::PushWorldNodeUpdate>().size(), 1u);
    const auto next = Heard<Msg::PushWorldNodeUpdate>()[0]->node;
    EXPECT_EQ(next->type, MapRules::Monster);
    EXPECT_LT(MapTile::Of(next->point).DistanceTo(tile), 4);
}

// Each patch has one wild node. A node that stands on another tile than the one where the patch
// would grow it must still count as that one, or a second would appear beside it.
TEST_F(ServerMapTest, ANodeThatAnEarlierVersionPutElsewhereStaysTheOnlyOneOfItsPatch) {
    With([](Player& player) {
        server::Atlas atlas(player.world);
        auto nodes = atlas.In(MapTile{300, 300}.Around(20));
        const auto wild = std::ranges::find(nodes, true, &server::MapNode::isWild);
        ASSERT_TRUE(wild != nodes.end());
        const MapRules::Square patch = Wilds::SquareOf(wild->tile);
        // Moves the node one tile to the right, or to the left if it stands on the right edge, so
        // it stays in its patch.
        wild->tile.x += wild->tile.x < patch.right ? 1 : -1;
        atlas.Put(*wild);
        EXPECT_EQ(std::ranges::count(atlas.In(patch), true, &server::MapNode::isWild), 1);
    });
}

// Three nodes are put down, but only the second counts: during the first the player looks at a far
// place, and before the third WorldLevel has ended the look.
TEST_F(ServerMapTest, OnlyPlayersWhoLookAtAPlaceAreToldOfIt) {
    LookInPeace();
    Look({900, 900});
    Put(Wilds::Metal, 1);
    Look(Home(uid));
    Put(Wilds::Energy, 1);
    Ask<Msg::Result>(RouteName::WorldLevel, Msg::C2SWorldLevel{});
    Put(Wilds::Metal, 1);
    EXPECT_EQ(Heard<Msg::PushWorldNodeUpdate>().size(), 1u);
}

TEST_F(ServerMapTest, APlayerWhoLooksOnSeesNewNamesAndFlags) {
    const int64_t ally = Ally(10);
    const MapTile capital = With([ally](Player& player) {
        auto& castles = server::Kingdom::Of(player.world).castles;
        castles.front().alliance = server::AllianceIdOf(player.world, ally);
        return castles.front().Node(player.world).tile;
    });
    // Searches from the newest push backwards, as a tile may have changed several times. If
    // nothing was pushed for the tile, the result is an empty node with type 0.
    const auto seenAt = [&](MapTile tile) {
        const auto& changes = Heard<Msg::PushWorldNodeUpdate>();
        const auto last = std::ranges::find(changes | std::views::reverse, tile,
                                            [](const auto& change) { return MapTile::Of(change->node->point); });
        return last == std::ranges::rend(changes) ? Msg::WorldNodeData() : *(*last)->node;
    };
    for (const int64_t member : {ally, uid})
        With(member, [](Player& player) { player.Get<Msg::ResourceInfo>().money = 5000; });
    LookInPeace();
    Do(ally, RouteName::ReNameC2S, Msg::ReNameC2S{.NewName = "NewName1"});
    EXPECT_EQ(seenAt(Home(ally)).name, "NewName1");

    // The player sets the logo, but it is looked for on the city of the ally, since the flag
    // belongs to the whole alliance.
    Do(uid, RouteName::SetAllianceLogo, Msg::SetAllianceLogo{.logo = "102_1_1_101"});
    EXPECT_EQ(seenAt(Home(ally)).allianceFlag, "102_1_1_101");
    Look(capital);
    for (const int64_t member : {ally, uid}) Do(member, RouteName::LeaveAlliance, Msg::LeaveAlliance{});
    // An empty node would also have no alliance name, so this makes sure that the capital really
    // was pushed before the next check reads its name.
    EXPECT_NE(seenAt(capital).type, 0);
    EXPECT_EQ(seenAt(capital).allianceName, "");
}

// A search that finds nothing calls up a node of the wanted type and level. The same search again
// must lead to that node and not call up another.
TEST_F(ServerMapTest, TheSearchCallsUpOnceWhatIsNotThere) {
    const auto find = [&](int type, int level) {
        return Ask<Msg::QuicklyFindResult>(RouteName::QuicklyFind, Msg::QuicklyFind{.level = level, .type = type});
    };
    LookInPeace();
    for (int type = Wilds::Monster; type <= Wilds::Crystals; ++type) {  // swarms have their season
        const MapTile tile = MapTile::Of(find(type, 8).point);
        EXPECT_EQ(NodeAt(tile)->level, 8);
        EXPECT_EQ(MapTile::Of(find(type, 8).point), tile);
    }
    // Milestones open the next levels.
    EXPECT_EQ(Refusal(find(Wilds::Monster, 26).errorCode), "ErrorCode_NothingFound");
    EXPECT_EQ(Refusal(find(Wilds::Boss, 9).errorCode), "ErrorCode_NothingFound");
    // A monster of level 9 is still granted, unlike a boss of level 9. The node that was called is
    // gone one second after a full hour.
    const MapTile called = MapTile::Of(find(Wilds::Monster, 9).point);
    Leap(3601);
    EXPECT_FALSE(NodeAt(called));
}

// 51 favourites are added and 50 are kept, so tile 1 drops out and 2 to 51 remain. Changing 2
// keeps its place at the front, and deleting 3 leaves 49, with 4 in second place.
TEST_F(ServerMapTest, FavouritesAreKeptByTileAndTheOldestMakesRoom) {
    const auto add = [&](int x, Msg::FavoriteType type) {
        const Msg::WorldFavorite favourite{.point = At({x, 7}), .name = "Here", .type = type};
        return Ask<Msg::S2CWorldFavorite>(RouteName::WorldFavoriteAdd, favourite).state;
    };
    for (int x = 1; x <= 51; ++x) ASSERT_EQ(add(x, Msg::FavoriteType::Friend), 0);
    // Both of these are refused and must not push out the oldest favourite, or tile 2 would no
    // longer be the first.
    EXPECT_NE(add(5000, Msg::FavoriteType::Friend), 0);
    EXPECT_NE(add(2, Msg::FavoriteType::All), 0);
    Ask<Msg::S2CWorldFavorite>(RouteName::WorldFavoriteUpdate,
                               Msg::C2SWorldFavoriteUpdate{At({2, 7}), "Foe", Msg::FavoriteType::Enemy});
    Ask<Msg::S2CWorldFavoriteDelete>(RouteName::WorldFavoriteDelete, Msg::C2SWorldFavoriteDelete{At({3, 7})});
    const auto kept = Ask<Msg::S2CWorldFavoriteGet>(RouteName::WorldFavoriteGet, Msg::C2SWorldFavoriteGet{1}).favorite;
    ASSERT_EQ(kept.size(), 49u);
    EXPECT_EQ(kept[0]->name, "Foe");
    EXPECT_EQ(kept[1]->point->x, 4);
}

TEST_F(ServerMapTest, CitiesStandOnLevelGroundAndNothingGrowsInTheWater) {
    With([](Player& player) {
        server::Atlas atlas(player.world);
        int wild = 0;
        // ++wild stands behind &&, so it counts the wild nodes only, and as it is never 0 here it
        // doesn't change the outcome.
        for (const auto& node : atlas.In({60, 380, 160, 480}))
            if (node.isWild && ++wild)
                EXPECT_NE(Terrain::GroundOf(node.Footprint()), Terrain::Ground::Water)
                    << node.tile.x << ", " << node.tile.y;
        EXPECT_GT(wild, 300);
        for (int x = 60; x < 160; x += 10) {
            const MapTile city = atlas.FreeNear({x, 400}, 2);
            EXPECT_EQ(Terrain::GroundOf(MapRules::Footprint(city.x, city.y, 2)), Terrain::Ground::Level) << x;
        }
    });
}

TEST_F(ServerMapTest, AMovedCityTakesItsTroopsAlongAndLeavesAttackersNothing) {
    const auto moveTo = [&](MapTile tile) {
        return Refusal(Ask<Msg::S2CWorldCityMove>(RouteName::WorldCityMove, Msg::C2SWorldCityMove{At(tile)}).result);
    };
    const MapTile old = Home(uid), deposit = Put(Wilds::Metal, 1);
    const MapTile free = With([](Player& player) { return server::Atlas(player.world).FreeNear({200, 200}, 2); });
    // Without its shield the city can be attacked, which the raid below needs.
    With(server::DropShield);
    const int64_t raider = Stranger(500);
    SendAs(raider, MarchType::Battle, old, 500);
    Send(MarchType::Collect, deposit, 100);

    // The move is tried before the item is given, so there is nothing yet to pay with.
    EXPECT_EQ(moveTo(free), "ErrorCode_NoMoney");
    Give(ItemId::MoveCity);
    // One tile is occupied, one lies close to the King's City at 600, 600, and one is at the edge
    // of the map. These refusals must leave the item unused, since the move after them succeeds
    // without another Give.
    for (const MapTile taken : {deposit, MapTile{590, 590}, MapTile{0, 5}})
        EXPECT_EQ(moveTo(taken), "ErrorCode_PlaceTaken");
    EXPECT_EQ(moveTo(free), "");
    // The 100 that were sent to collect are back with the city at once, with no time passed for a
    // way home.
    EXPECT_EQ(AtHome(uid), 1000);
    EXPECT_EQ(Heard<Msg::RebarDel>().size(), 1u);
    LookInPeace();
    EXPECT_FALSE(NodeAt(old));
    EXPECT_EQ(NodeAt(free)->userId, uid);
    Leap(600);
    // The raider finds the old place empty and comes home with all 500.
    EXPECT_EQ(AtHome(raider), 500);

    Give(ItemId::MoveRandomly);
    Ask<Msg::DropItems>(RouteName::UseItems, Msg::UseItem{.id = ItemId::MoveRandomly, .count = 1});
    EXPECT_EQ(MapTile::Of(Heard<Msg::RandMoveCity>().at(0)->point), Home(uid));
    EXPECT_NE(Home(uid), free);
}

TEST_F(ServerMapTest, TheMiniMapShowsAlliesAndAttackedCities) {
    const int64_t ally = Ally(10);
    // The march has only just set out, so an attack on its way is enough for the mark.
    SendAs(Stranger(10), MarchType::Battle, Home(ally), 10);
    const auto marks = Ask<Msg::S2CSmallMapGet>(RouteName::C2SSmallMapGet, Msg::C2SSmallMapGet{}).node;
    ASSERT_EQ(marks.size(), 2u);
    EXPECT_EQ(marks[0]->nodeType, 1);
    EXPECT_FALSE(marks[0]->isBattle);
    EXPECT_TRUE(marks[1]->isBattle);
}

// While the player looks, marches of neighbours pass by. Visits to the city begin only later: none
// after 2 hours, one scout after 14, and after 30 a second scout followed by an attack from the
// same neighbour.
TEST_F(ServerMapTest, NeighboursWorkWhileThePlayerLooksAndVisitTheCityLater) {
    With(server::DropShield);
    // Looks again after each minute until some road is in view, and gives up after 30.
    for (int minutes = 0; Look(Home(uid)).roads.empty(); ++minutes) {
        ASSERT_LT(minutes, 30) << "no march comes past";
        Leap(60);
    }
    Ask<Msg::Result>(RouteName::WorldLevel, Msg::C2SWorldLevel{});
    Leap(2 * 3600);
    EXPECT_TRUE(Heard<Msg::RaderInfo>().empty());
    Pass(12 * 3600, 3600);
    ASSERT_EQ(reports[uid].size(), 1u) << "the first scouts only look around";
    EXPECT_EQ(reports[uid][0].kind, Report::MailSubtypeBattleScouted);
    Pass(16 * 3600, 3600);
    ASSERT_EQ(reports[uid].size(), 3u);
    EXPECT_EQ(reports[uid][1].kind, Report::MailSubtypeBattleScouted);
    EXPECT_EQ(reports[uid][2].opponent, reports[uid][1].opponent);
    EXPECT_TRUE(std::holds_alternative<Msg::BattleReportInfo>(reports[uid][2].content));
}

TEST_F(ServerMapTest, AnItemMovesTheCityToTheLeaderOfTheAlliance) {
    const int64_t member = Ally(0);
    With(member, [](Player& player) {
        // Puts the member far away first, so that only the item can explain why the two cities are
        // close afterwards.
        server::MoveCity(player, server::Atlas(player.world).FreeNear({900, 900}, 2));
        server::ItemEffect::Work(player, server::ItemEffect::Of(ItemId::MoveToAlliance).first,
                                 {.item = ItemId::MoveToAlliance});
    });
    EXPECT_LT(Home(member).DistanceTo(Home(uid)), 10);
}

// A new member gets one gift unasked and another for asking in the chat. Asking again on the same
// day brings nothing, so the count stays at 2.
TEST_F(ServerMapTest, AnAllySendsResourcesToANewMember) {
    Look(Home(uid));
    const int64_t alliance = With([](Player& player) {
        auto strongest = server::Alliance::All(player.world).front();
        strongest.Admit(player.uid);
        return strongest.Id();
    });
    // Speeding a march up sends its warning again.
    const auto countGifts = [&] {
        // A set of march ids, so that a repeated warning doesn't count as another gift.
        std::set<std::string> marches;
        for (const auto& warning : Heard<Msg::RaderInfo>()) marches.insert(warning->marchId);
        return marches.size();
    };
    Leap(91);
    ASSERT_EQ(countGifts(), 1u);
    const int64_t metal = Metal(uid);
    Leap(120);  // the player doesn't have to wait for it
    EXPECT_GT(Metal(uid), metal);
    for (const size_t sent : {2, 2}) {  // one gift a day for those who ask
        Ask<Msg::Result>(
            RouteName::SendChat,
            Msg::SendChat{1, MakeRef<Msg::ChatContent>(Msg::ChatContent{1, "Can someone give me metal?"})});
        Leap(30);
        EXPECT_EQ(countGifts(), sent);
    }
    With([=](Player& player) {
        const auto& lines = player.world.Get<Msg::ChatMsgs>(alliance).Msgs;
        // A line counts if its text is exactly one of the phrases for a received gift with the
        // player's name filled in. The two gifts must have led to two such lines.
        const auto isAboutGift = [&](const auto& line) {
            return std::ranges::count(server::PhrasesFor(server::kGetsGift, player.Read<Msg::PlayerInfo>().name, false),
                                      line->content->Chars) > 0;
        };
        EXPECT_EQ(std::ranges::count_if(lines, isAboutGift), 2);
    });
}

TEST_F(ServerMapTest, NeighboursGrowWithTheKingdom) {
    const auto strongest = [&] {
        Look(Home(uid));
        return With([](Player& player) {
            int64_t most = 0;
            for (const int64_t neighbour : player.world.Ids<Msg::PlayerTgS2C>())
                if (server::IsNeighbour(player.world, neighbour))
                    most = std::max(most, player.world.Get<Msg::PlayerTgS2C>(neighbour).FightPower);
            return most;
        });
    };
    // Done before the first measurement, so that both values are taken with quiet neighbours.
    With([](Player& player) { server::QuietenNeighbours(player.world); });
    const int64_t before = strongest();
    Leap(10 * server::kDay);
    EXPECT_GT(strongest(), 3 * before);

    // No small city has an army that a player with such a ship couldn't have.
    With([](Player& player) {
        // This uid is that of each player in turn and hides the one of the fixture.
        for (const int64_t uid : player.world.Ids<Msg::PlayerTgS2C>()) {
            Player neighbour(player.world, uid);
            if (!server::IsNeighbour(player.world, uid)) continue;
            const int march = server::City(neighbour).Effect(EffectId::MarchSoldierScore);
            // The soldiers at home must be fewer than three full marches, measured by the
            // neighbour's own march size. The ship level is printed to show which stage breaks the
            // rule.
            EXPECT_LT(server::Army::AtHome(neighbour).Count(), 3 * march) << server::City(neighbour).ShipLevel();
        }
    });
}
