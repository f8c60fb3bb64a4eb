#pragma once
#include "alliance/members/AllianceModel.h"
#include "core/OvrenUtils.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"
#include "rules/BuildType.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/city/City.h"
#include "tests/support/GameTest.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

// A player with an alliance hall, among the alliances of the neighbours.
class AllianceGame : public GameTest {
protected:
    static constexpr int kHallBlock = 10, kHour = 3600;

    AllianceGame() {
        GiveBuilding(kHallBlock, BuildType::WarShip);
        Change([](server::Player& player) { player.Get<Msg::ResourceInfo>().money = 1000; });
        Start();
    }
    // Starts an upgrade of the main ship that takes two hours.
    void UpgradeShip() {
        Change([](server::Player& player) {
            player.Get<Msg::UpgradeBuildingList>().jobList = {
                MakeRef<Msg::Job>(Msg::Job{.id = server::City(player).RowOn(1)->GetID() + 1,
                                           .jobType = 2,
                                           .starTimeTS = player.Now(),
                                           .blockId = 1,
                                           .needTime = 7200,
                                           .preNeedTime = 7200})};
        });
        Wait(1);
    }
    template <class Request>
    int Send(std::string_view route, const Request& request) {
        return Ask<Msg::Result>(route, request).errorCode;
    }
    std::vector<Ref<Msg::AllianceInfo>> Search(const std::string& name = "") {
        return Ask<Msg::SearchAllianceResult>(RouteName::SearchAlliance, Msg::SearchAlliance{.name = name}).alliances;
    }
    int64_t FirstThatIs(bool open) {
        for (const auto& alliance : Search())
            if (alliance->isOpen == open) return alliance->allianceId;
        return 0;
    }
    int Join(int64_t id) { return Send(RouteName::JoinAlliance, Msg::JoinAlliance{.allianceId = id}); }
    int Create(const std::string& name, const std::string& tag) {
        return Ask<Msg::CreateAllianceResult>(RouteName::CreateAlliance,
                                              Msg::CreateAlliance{.name = name, .shortName = tag})
            .errorCode;
    }
    std::vector<Ref<Msg::AlliancePlayerInfo>> Members() {
        return Ask<Msg::AllianceMemberListResult>(RouteName::AllianceMemberList,
                                                  Msg::AllianceMemberList{.allianceId = Mine().allianceId})
            .players;
    }
    static std::string NameOfPlayer() { return Model<PlayerInfoModel>()->GetPlayerInfo()->name; }
    static const Msg::AllianceInfo& Mine() { return *Model<AllianceModel>()->GetAllianceInfo(); }

    // ---- With the alliance's window open

    void OpenAlliance() {
        BackToMainScreen();
        Tap("Alliance");
        WaitForWindow(UIName::UI_Alliance);
        Settle();
    }
    void BeMember() {
        Join(FirstThatIs(true));
        OpenAlliance();
    }
    void BeLeader() {
        Create("AdasCircle", "ADA");
        OpenAlliance();
    }
    void FoundByTaps() {
        Tap("Alliance");
        Tap(Word("Btn.SeeAlliances"));
        Tap(Word("Btn.FoundAlliance"));
        Type("NameField", "AdasCircle");
        Type("InputShortField", "ADA");
        Tap("create");
        Tap("Confirm");
        WaitFor("[ADA]AdasCircle");
    }
    void UseRight(const std::string& name) {
        Tap("ManagerButton");
        Tap("AllianceManage_win(Clone)/" + Word("Right." + name));
    }
    // Neighbours without an alliance.
    static std::vector<int64_t> Loners(server::World& world, size_t count) {
        server::SettleNeighbours(world);
        std::vector<int64_t> found;
        for (const int64_t uid : world.Ids<Msg::PlayerInfo>())
            if (found.size() < count && server::IsNeighbour(world, uid) && server::AllianceIdOf(world, uid) == 0)
                found.push_back(uid);
        return found;
    }
    void Admit(size_t count, int position = 0) {
        Change([=](server::Player& player) {
            for (const int64_t uid : Loners(player.world, count)) server::Alliance::Of(player).Admit(uid, position);
        });
    }
    static int64_t Now() { return OvrenUtils::GetCurrentSeverTime(); }
    // The server pushes another record of the alliance.
    void ChangeFunds(int funds) {
        Change([=](server::Player& player) {
            server::Alliance::Of(player).Get().funds = funds;
            server::Alliance::Of(player).Tell();
        });
    }
};
