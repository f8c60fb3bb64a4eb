// A player's life on the map. After the army is given, the test does everything by taps, among the world's own
// neighbours.
#include "core/OvrenUtils.h"
#include "rules/ItemId.h"
#include "rules/ResourcesType.h"
#include "server/world/NeighbourLife.h"
#include "server/world/map/NodeKind.h"
#include "tests/support/GameTest.h"
#include "tests/support/NumberIn.h"
#include "tests/support/WarPlayer.h"
#include "world/map/nodes/WorldNodeCacheManager.h"

using State = Msg::MarchState;

class Journey : public GameTest {
protected:
    static constexpr int kArmy = 3 * 1500;

    Journey() {
        player.Enlist();
        GiveBuilding(/*block=*/5, /*type=*/5, /*level=*/10);  // the radar
        player.GoToMap();
    }

    static int Count(const server::Troops& troops) {
        int count = 0;
        for (const auto& [kind, some] : troops) count += some;
        return count;
    }
    static int AtHome() { return static_cast<int>(Model<WorldItemModel>()->TotalSoldierCount); }
    int Fallen() {
        return Count(OnServer<Msg::SoldierList>().WoundedSoldiers) +
               static_cast<int>(OnServer<Msg::PlayerTgS2C>().TgDeadSoldier);
    }
    int64_t Metal() { return OnServer<Msg::ResourceInfo>().resources.at(ResourcesType::Metal); }

    void WaitUntilHome() {
        while (!Model<WorldItemModel>()->GetRecords().empty()) player.FinishLeg();
        EXPECT_EQ(AtHome() + Fallen(), kArmy);
    }

    // Returns the weakest neighbour who is no ally and has no shield.
    Msg::WPoint Victim() {
        std::map<int, Msg::WPoint> bySoldiers;
        Change([&](server::Player& self) {
            const server::MapTile home = server::HomeOf(self.world, self.uid);
            for (const auto& node : server::Atlas(self.world).BuiltIn(home.Around(40))) {
                if (node.type != MapRules::City || server::AreAllies(self.world, self.uid, node.owner)) continue;
                if (!server::DescribeNode(self, node)->shipStates.empty()) continue;
                bySoldiers[Count(self.world.Get<Msg::SoldierList>(node.owner).soldiers)] = node.tile.Point();
            }
        });
        return bySoldiers.begin()->second;
    }

    void WaitForRadar(RaderType type) {
        const auto isThere = [type] {
            return std::ranges::any_of(Model<RaderModel>()->GetRadarModelData(), [type](const auto& entry) {
                return entry.second->raderType == static_cast<int>(type);
            });
        };
        for (int minutes = 0; !isThere(); ++minutes) {
            if (minutes == 60) throw PlayError("no attack has come");
            Pass(60);
        }
    }

    WarPlayer player{*this};
};

TEST_F(Journey, ThePlayerFindsAndBeatsAMonster) {
    const Msg::WPoint monster = player.Search(QuickFindType_Monster);
    player.Choose("Details", UIName::UI_MonsterDetail);
    Tap("attack");
    player.SendTroops();
    player.FinishLeg();
    Tap("A new level!");
    WaitFor("Victory");
    EXPECT_EQ(Model<PlayerInfoModel>()->GetPlayerInfo()->monsterLv, 11);
    EXPECT_FALSE(WorldNodeCacheManager::Instance()->GetOvrenEntity(monster));
    Wait(1);
    Tap("Victory");
    WaitForWindow(UIName::UI_Mail);
    WaitUntilHome();
}

TEST_F(Journey, ThePlayerGathersAndRecalls) {
    const int64_t before = Metal();
    player.Search(QuickFindType_R1);
    player.Choose("Gather");
    player.Send();
    player.FinishLeg();
    Pass(120);
    Tap("Gathering");
    player.Choose("Details", UIName::UI_GatherDetail);
    const int gathered = NumberIn(TextOf("gatherCount"));
    EXPECT_GT(gathered, 0);
    Tap("recall");
    WaitFor("Returning");
    WaitUntilHome();
    EXPECT_GE(Metal(), before + gathered);
}

TEST_F(Journey, ThePlayerScoutsAndAttacksANeighbourAndIsWarnedAndReinforcedWhenOneComes) {
    const Msg::WPoint victim = Victim();
    player.Visit(victim);
    player.Choose("Scout", UIName::UI_WorldScout);
    Tap("send scout");
    WaitFor("Scouting");
    player.FinishLeg();
    WaitFor("Scouting succeeded");
    WaitUntilHome();

    const int64_t before = Metal();
    player.Visit(victim);
    player.Choose("Attack");
    player.Send();
    player.FinishLeg();
    Tap("Your first raid!");
    WaitFor("Victory");
    WaitUntilHome();
    const int64_t afterRaid = Metal();
    EXPECT_GT(afterRaid, before);

    // The attack has ended the player's shield. In the evening, strangers only scout. On the next day, a stranger scouts
    // and then attacks. An ally lives nearer.
    Change([](server::Player& self) {
        const server::MapTile home = server::HomeOf(self.world, self.uid);
        server::Player ally(self.world, server::Alliance::Of(self).Get().members.front());
        server::MoveCity(ally, server::Atlas(self.world).FreeNear({home.x + 3, home.y}, 2));
    });
    OnTheMap::FlyHome(*this);
    PassUntilHour(20);
    BackToMainScreen();
    EXPECT_GT(Metal(), afterRaid) << "an ally has brought a gift at noon";
    PassUntilHour(12);
    BackToMainScreen();
    WaitForRadar(RaderType::Attack);
    Tap("AttackWarnButton");
    WaitFor("Attack: City");
    Back();
    const auto countHelpers = [this] {
        size_t marches = 0;
        Change([&](server::Player& self) {
            marches = server::Atlas(self.world).At(server::HomeOf(self.world, self.uid))->marches.size();
        });
        return marches;
    };
    // Mostly before the attack. A stranger from next door may be as quick.
    for (int looks = 0; countHelpers() == 0 && looks < 1000; ++looks) Pass(2);
    EXPECT_EQ(countHelpers(), 1u);
    while (Model<RaderModel>()->IsPlayerAttack()) Pass(5);
    WaitUntil([this] { return Sees("The attack was beaten off") || Sees("Our defence has fallen"); }, "the outcome");
    EXPECT_EQ(AtHome() + Fallen(), kArmy);
}

TEST_F(Journey, ThePlayerKeepsAFavouriteMovesTheCityAndFindsTheFavouriteAgain) {
    const Msg::WPoint deposit = player.Search(QuickFindType_R1);
    player.Choose("Details", UIName::UI_GatherDetail);
    Tap("collection");
    Type("markInput", "Rich");
    Tap("keep");
    Tap("gatherButton");
    player.SendTroops();

    const Msg::WPoint land = player.FreeLand(90);
    const int money = OnServer<Msg::ResourceInfo>().money;
    player.Visit(land);
    Tap("MapButton.MoveHere");
    Tap("normalGroup");  // although a march is out
    Tap("btnSure");
    Tap("costGroup");
    Wait(7);
    EXPECT_EQ(OnTheMap::Home().x, land.x);
    EXPECT_EQ(OnServer<Msg::PlayerInfo>().point->y, land.y);
    EXPECT_LT(OnServer<Msg::ResourceInfo>().money, money);
    EXPECT_EQ(AtHome(), kArmy);
    Tap(OnTheMap::ScreenPointOf(land));
    WaitFor("MapButton.Enter");

    Restart();
    OnTheMap::FlyOut(*this);
    EXPECT_NEAR(OnTheMap::Center().x, land.x, 1);
    Tap("favourites");
    WaitFor("Rich");
    Tap("go");
    Wait(1);
    EXPECT_EQ(OnTheMap::Center().x, deposit.x);
}

TEST_F(Journey, AfterBothSidesRestartInTheMiddleOfAMarchEverySoldierIsThere) {
    player.Visit(Victim());
    player.Choose("Attack");
    const int sent = WorldMarchContainer::Instance()->CurSoldierNum;
    player.Send();
    const int arrival = player.OwnMarch()->endTime;
    Pass(static_cast<double>(arrival - OvrenUtils::GetCurrentSeverTime()) / 3);

    StopServer();
    Restart();
    OnTheMap::FlyOut(*this);
    EXPECT_EQ(player.OwnMarch()->endTime, arrival);
    EXPECT_EQ(AtHome(), kArmy - sent);
    Tap("Marching to attack");
    player.Choose("Troops", UIName::UI_WorldGetMarch);
    EXPECT_EQ(TextOf("soldierCountText"), OvrenUtils::GetStrForNumber(sent));
    Back();
    player.FinishLeg();
    EXPECT_EQ(player.OwnMarch()->march_state, State::Battlle);
    WaitUntilHome();
}

TEST_F(Journey, ThePlayerLooksIntoARallyOnItsWayAndDisbandsIt) {
    GiveItem(ItemId::DisbandRally);
    Change(
        [](server::Player& lord) { server::QuietenNeighbours(lord.world); });  // they would let the rally set out early
    player.Visit(Victim());
    Tap("MapButton.Rally");
    player.CallRally();
    player.FinishLeg();
    Tap("Marching to attack");
    player.Choose("Troops", UIName::UI_TroopRallyDetail_win);
    EXPECT_EQ(TextOf("titanText"), "There is no titan with them.");
    Back();
    Tap("MapButton.Disband");
    Tap("costGroup");
    WaitFor("Returning");
    WaitUntilHome();
    EXPECT_EQ(AtHome(), kArmy);
}
