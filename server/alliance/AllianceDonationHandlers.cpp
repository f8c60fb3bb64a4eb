// The ranking of an alliance's members by their donations for its technologies.
#include "rules/ItemId.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/city/Bag.h"
#include "server/social/Mail.h"

namespace server {

namespace {

struct Given {
    int64_t alliance = 0;  // the alliance that has received the donations
    // The day on which `today`, `thisWeek` and `ever` were last updated, in days since 1970.
    int64_t day = 0;
    int32_t today = 0, thisWeek = 0, ever = 0;
    BOUND_RECORD(Given)
};
BIND(Given, alliance, day, today, thisWeek, ever)

Given& GivenBy(World& world, int64_t uid) {
    auto& given = world.Get<Given>(uid);
    const int64_t alliance = world.Get<Membership>(uid).alliance, day = world.Now() / kDay;
    if (given.alliance != alliance) given = {.alliance = alliance, .day = day};
    if (given.day != day) given.today = 0;
    if (AllianceWeek::At(given.day * kDay) != AllianceWeek::At(world.Now())) given.thisWeek = 0;
    given.day = day;
    return given;
}

// Gives honour to the three members who have donated most in a week, and mails them thanks. Runs in the last second of
// the week.
const Timer bestGiversAreThanked("BestGiversAreThanked", [](World& world, int64_t alliance) {
    static constexpr size_t kBestGivers = 3;
    static constexpr int kHonour = 1000;  // the mail's text names this amount
    if (!world.Has<AllianceRecord>(alliance)) return;
    std::vector<int64_t> givers;
    AttemptForEach(world, Alliance(world, alliance).Get().members, [&](Player& member) {
        if (GivenBy(world, member.uid).thisWeek > 0) givers.push_back(member.uid);
    });
    std::ranges::stable_sort(givers, std::greater(), [&](int64_t uid) { return GivenBy(world, uid).thisWeek; });
    givers.resize(std::min(givers.size(), kBestGivers));
    if (!givers.empty())
        Alliance(world, alliance)
            .Log(Alliance::Event::BestGivers, {NamesOf(world, givers), NameOf(world, givers.front())});
    AttemptForEach(world, givers, [&](Player& giver) {
        Bag(giver).Give(ItemId::Honour, kHonour);
        SendAllianceMail(giver, MailSubType::MailSubtypeAllianceContributeRank, alliance, {NamesOf(world, givers)});
    });
});

}  // namespace

// Lets each bot begin with invented donations, as if it had been in its alliance for a long time.
static const Beginning<Given> before([](World& world, int64_t uid, Given& first) {
    if (!IsNeighbour(world, uid)) return;
    const int level = world.Get<Msg::PlayerInfo>(uid).level;
    first = {.alliance = world.Get<Membership>(uid).alliance,
             .day = world.Now() / kDay,
             .today = level * 10,
             .thisWeek = level * 60,
             .ever = level * 400};
});

void CountDonation(World& world, int64_t uid, int points) {
    Given& given = GivenBy(world, uid);
    given.today += points;
    given.thisWeek += points;
    given.ever += points;
    const int64_t nextWeek = AllianceWeek::At(world.Now()) + 1;
    bestGiversAreThanked.Start(world, given.alliance, AllianceWeek::StartOf(nextWeek) - 1);
}

bool HasDonated(World& world, int64_t uid) { return GivenBy(world, uid).thisWeek > 0; }

static const Handler onGetDonateRankList([](Player& player, const Msg::GetDonateRankList& request) {
    enum Period { kToday = 1, kThisWeek = 2 };
    Msg::AllianceDonateList list;
    const auto& members = Alliance::WithRight(player, Alliance::Right::Donations).Get().members;
    AttemptForEach(player.world, members, [&](Player& member) {
        const Given& given = GivenBy(member.world, member.uid);
        const auto& info = member.Get<Msg::PlayerInfo>();
        list.infos.push_back(MakeRef(Msg::AllianceDonateInfo{.uid = member.uid,
                                                             .name = info.name,
                                                             .value = request.type == kToday      ? given.today
                                                                      : request.type == kThisWeek ? given.thisWeek
                                                                                                  : given.ever,
                                                             .headId = info.HeadId}));
    });
    return list;
});

}  // namespace server
