#pragma once
#include <variant>

#include "msg/mail.h"
#include "rules/MailType.h"
#include "server/world/fights/Fight.h"
#include "server/world/map/Atlas.h"

namespace server {

// What a player is told afterwards of a fight, a scouting or a gathering trip.
struct Report {
    using enum MailSubType;
    static constexpr MailSubType Gathered{};  // a trip's mail needs no kind

    MailSubType kind = Gathered;
    std::string id;        // the same for all who get this content
    MapNode place;         // as it was then
    int64_t opponent = 0;  // the player who led the other side, if any
    // A scouting that has failed or was suffered holds only the place.
    std::variant<Msg::BattleReportInfo, Msg::SpyReport, Msg::MonsterReport, Msg::BossReport, Msg::CollectionReport>
        content;
};

// Whoever keeps reports or tells of them: static const OnReport mail([](Player& player, const Report& report) { … });
struct OnReport : Registry<OnReport, void(Player& player, const Report& report)> {
    using Registry::Registry;
    static void Send(World& world, int64_t uid, const Report& report);  // neighbours read none
};

std::string NewReportId(World& world);
int64_t ReportTime(World& world);  // in nanoseconds
Ref<Msg::BattleReportPostion> ReportPlace(World& world, const MapNode& node);
Ref<Msg::BattleReportTroop> ReportParty(World& world, const Party& party, const std::vector<Party>& side);

// The tip that slides in. `uid` is the march's owner, somebody on his side, or his victim.
void TellOutcome(World& world, int64_t uid, const March& march, const MapNode& place, bool isAttacker, bool hasWon);

}  // namespace server
