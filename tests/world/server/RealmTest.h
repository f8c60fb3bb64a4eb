#pragma once
#include "gds/ServerPrompt.h"
#include "rules/ResourcesType.h"
#include "server/city/Bag.h"
#include "server/city/Buffs.h"
#include "server/city/City.h"
#include "server/world/NeighbourLife.h"
#include "server/world/fights/Reports.h"
#include "server/world/map/Homes.h"
#include "server/world/map/Wilds.h"
#include "tests/support/MapSetup.h"
#include "tests/support/OnlineTest.h"

using MapSetup::kLancers;
using server::MapTile;
using server::Player;
using server::Report;
using server::Wilds;
using MarchType = Msg::MarchType;
using MarchState = Msg::MarchState;

// Registers a function until the end of the test.
template <class Kind>
class InThisTest {
public:
    template <class Function>
    explicit InThisTest(Function function) {
        const Kind added(std::move(function));
    }
    ~InThisTest() { Kind::All().pop_back(); }
};

// Keeps all that the server pushes of these kinds.
template <class... Pushes>
class PushLog : public BaseModel {
public:
    void InitAddServerMsgHandler() override { (RegisterWebSocketHandler(&PushLog::template Hear<Pushes>), ...); }
    std::tuple<std::vector<Ref<Pushes>>...> heard;

private:
    template <class Push>
    void Hear(const Ref<Push>& push) {
        std::get<std::vector<Ref<Push>>>(heard).push_back(push);
    }
};

// A player with a ship of level 8 and 1000 lancers, who speaks to the server's map without any window.
class RealmTest : public OnlineTest {
protected:
    using Log = PushLog<Msg::PushWorldNodeUpdate, Msg::WorldNodeDel, Msg::PushWorldMarch, Msg::PushWorldMarchDel,
                        Msg::PushWorldMarchBattleStart, Msg::PushWorldMarchBattle, Msg::MarchRecord, Msg::RaderInfo,
                        Msg::DelMarchRecord, Msg::RebarDel, Msg::RaderData, Msg::RandMoveCity, Msg::ShowTip, Msg::Mail>;

    template <class Action>
    std::invoke_result_t<Action, Player&> With(int64_t who, const Action& action) {
        using Result = std::invoke_result_t<Action, Player&>;
        if constexpr (std::is_void_v<Result>) {
            server->Change(who, action);
            Pass(0);
        } else {
            Result result{};
            server->Change(who, [&](Player& player) { result = action(player); });
            Pass(0);
            return result;
        }
    }
    template <class Action>
    std::invoke_result_t<Action, Player&> With(const Action& action) {
        return With(uid, action);
    }
    template <class Record>
    Record Of(int64_t who) {
        return With(who, [](Player& player) { return player.Get<Record>(); });
    }
    template <class Push>
    std::vector<Ref<Push>>& Heard() {
        return std::get<std::vector<Ref<Push>>>(Model<Log>()->heard);
    }

    void SetUp() override {
        LogIn<Log>();
        reports.clear();
        With([](Player& player) {
            player.Get<Msg::PlayerInfo>().fteStep = -1;
            server::City(player).SetLevelId(1, 108);
            server::AddTroops(player, kLancers, 980);
        });
    }

    MapTile Home(int64_t who) {
        return With([who](Player& player) { return server::HomeOf(player.world, who); });
    }
    MapTile Put(Wilds::Kind kind, int level) {
        return With([=](Player& player) { return MapSetup::PutWild(player, kind, level); });
    }
    int64_t Stranger(int lancers) {
        return With([=](Player& player) { return MapSetup::PutStranger(player, lancers); });
    }
    int64_t Ally(int lancers) {
        return With([=](Player& player) { return MapSetup::PutAlly(player, lancers); });
    }
    void Give(int item) {
        With([item](Player& player) { server::Bag(player).Give(item, 1); });
    }
    int AtHome(int64_t who) {
        const auto soldiers = Of<Msg::SoldierList>(who).soldiers;
        return soldiers.Contains(kLancers) ? soldiers[kLancers] : 0;
    }
    int64_t Metal(int64_t who) { return Of<Msg::ResourceInfo>(who).resources[ResourcesType::Metal]; }

    static Ref<Msg::WPoint> At(MapTile tile) { return MakeRef<Msg::WPoint>(tile.Point()); }
    static std::string Refusal(int code) {
        const auto row = ServerPromptManager::Instance()->GetDataByID(code);
        return row ? row->GetDesc() : code == 0 ? "" : std::to_string(code);
    }
    Msg::S2CWorldGet Look(MapTile tile, int level = 1) {
        return Ask<Msg::S2CWorldGet>(RouteName::WorldGet, Msg::C2SWorldGet{.point = At(tile), .viewLv = level});
    }
    void LookInPeace() {
        With([](Player& player) { server::QuietenNeighbours(player.world); });
        Look(Home(uid));
    }
    Ref<Msg::WorldNodeData> NodeAt(MapTile tile) {
        for (const auto& node : Look(tile).nodes)
            if (MapTile::Of(node->point) == tile) return node;
        return nullptr;
    }
    // Serves a request as if it had come from this player's client.
    template <Msg::Message Request>
    void Do(int64_t who, std::string_view route, const Request& request) {
        const std::string body = Msg::ToBytes(request);
        With(who, [&](Player& player) { server::Handler::Find(route)->answer(player, body); });
    }
    // The refusal, or nothing.
    std::string Send(const Msg::C2SWorldMarch& order) {
        return Refusal(Ask<Msg::S2CWorldMarch>(RouteName::WorldMarch, order).errorCode);
    }
    std::string Send(MarchType type, MapTile to, int lancers = 0, std::vector<int64_t> goods = {}) {
        return Send(MapSetup::Order(type, to, lancers, std::move(goods)));
    }
    std::string SendAs(int64_t who, MarchType type, MapTile to, int lancers = 0, std::vector<int64_t> goods = {}) {
        return With(who, [&](Player& player) { return MapSetup::Send(player, type, to, lancers, goods).Name(); });
    }
    std::vector<Ref<Msg::MarchRecord>> Marches() {
        return Ask<Msg::S2CWorldMarchRecords>(RouteName::WorldMarchRecords, Msg::C2SWorldMarchRecords{}).records;
    }
    std::string Recall(const std::string& march) {
        const Msg::C2SWorldMarchRetreat request{.marchId = march, .item = MakeRef<Msg::ItemData>()};
        return Refusal(Ask<Msg::S2CWorldMarch>(RouteName::WorldMarchRetreat, request).errorCode);
    }

    void Leap(double seconds) { Pass(seconds, seconds); }
    void FinishLeg() { Leap(std::max(1.0, Marches().at(0)->endTime - Clock::UnixTime())); }
    void FinishMarch() {
        for (int leg = 0; leg < 3 && !Marches().empty(); ++leg) FinishLeg();
    }

    template <class Content>
    const Content& LastReport(int64_t who, MailSubType kind) {
        EXPECT_EQ(reports[who].at(reports[who].size() - 1).kind, kind);
        return std::get<Content>(reports[who].back().content);
    }
    static inline std::map<int64_t, std::vector<Report>> reports;
    static inline const server::OnReport keepsReports{
        [](Player& player, const Report& report) { reports[player.uid].push_back(report); }};
};
