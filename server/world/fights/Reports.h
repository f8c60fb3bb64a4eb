#pragma once
#include <variant>

#include "rules/MailType.h"
#include "server/world/fights/Fight.h"
#include "server/world/map/Atlas.h"

namespace server {

// What a player is told after a fight, a scouting or a gathering trip.
struct Report {
    using enum MailSubType;
    static constexpr MailSubType Gathered{};  // the mail about a gathering trip has no subtype

    MailSubType kind = Gathered;
    std::string id;        // the report's id, the same for all players who get this content
    MapNode place;         // the place as it was when the report was made
    int64_t opponent = 0;  // the player who led the other side, if any
    // The details of the report. If the scouts failed, or the player was scouted, they name only the place.
    std::variant<Msg::BattleReportInfo, Msg::SpyReport, Msg::MonsterReport, Msg::BossReport, Msg::CollectionReport>
        content;
};

// Registers a function that is called for each report, to store it or to tell the player:
//     static const OnReport mail([](Player& player, const Report& report) { … });
struct OnReport : Registry<OnReport, void(Player& player, const Report& report)> {
    using Registry::Registry;
    // Sends the player a report; bots get none.
    static void Send(World& world, int64_t uid, const Report& report);
};

std::string NewReportId(World& world);
int64_t ReportTime(World& world);  // the present time in nanoseconds, as reports store it
Ref<Msg::BattleReportPostion> ReportPlace(World& world, const MapNode& node);
Ref<Msg::BattleReportTroop> ReportParty(World& world, const Party& party, const std::vector<Party>& side);

// Tells a player how a fight or the work of scouts has ended. If `isAttacker` is true, the player is on the march's
// side, otherwise on that of its target.
void TellOutcome(World& world, int64_t uid, const March& march, const MapNode& place, bool isAttacker, bool hasWon);

}  // namespace server
