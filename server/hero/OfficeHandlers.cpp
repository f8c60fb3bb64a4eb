/*
 * Seats heroes in the offices of the city and turns their attributes and skills into bonuses. The
 * player's list of offices holds both the seats and the computed effects. Appoint changes only the
 * seats; ReckonOffices then works out the effects and tells the city if anything differs. The
 * city's sums read the stored effects, so they are as fresh as the last reckoning.
 */
#include "gds/HeroOfficial.h"
#include "gds/UnactiveSkill.h"
#include "rules/HeroValues.h"
#include "rules/OfficeRules.h"
#include "rules/TaskKindId.h"
#include "server/city/City.h"
#include "server/events/Tasks.h"
#include "server/hero/Heroes.h"
#include "server/host/Handler.h"
#include "server/player/Power.h"

namespace server {
namespace {

Msg::HeroOfficialsS2C& Offices(Player& player) { return player.Get<Msg::HeroOfficialsS2C>(); }

// Returns the bonuses that an office of the city brings while heroes hold it: first those from the heroes' attributes,
// then those from their skills for this office.
std::vector<Ref<Msg::OfficialEffect>> EffectsOfOffice(Player& player, const Msg::HeroOfficial& office) {
    std::vector<Ref<Msg::OfficialEffect>> effects;
    const auto addAttributes = [&](int id, const std::vector<int32_t>& ratios) {
        if (id < 1) return;
        Msg::OfficialEffect effect{.EffectId = id, .Type = OfficeRules::kFromAttributes};
        for (const int hero : office.Heros) effect.Value += OfficeRules::ValueOf(ratios, Heroes(player).Get(hero));
        // For bonuses from attributes, `Heros` holds the numbers of the attributes that count,
        // starting at 1, and not hero IDs. Ratios of {0, 30, 0, 20} give {2, 4}.
        for (int attribute = 0; attribute < std::ssize(ratios); ++attribute)
            if (ratios[attribute] > 0) effect.Heros.push_back(attribute + 1);
        effects.push_back(MakeRef<Msg::OfficialEffect>(effect));
    };
    const auto row = HeroOfficialManager::Instance()->GetDataByID(office.Id);
    addAttributes(row->GetEffect1Type(), row->GetAttribute1Ratio());
    addAttributes(row->GetEffect2Type(), row->GetAttribute2Ratio());
    // A skill counts only in the office that it names. Equal effects of two heroes stay separate
    // entries, each with its hero, and are added up later by the effect source.
    for (const int hero : office.Heros)
        for (const int id : HeroValues::SkillsOf(Heroes(player).Get(hero)))
            if (const auto skill = UnactiveSkillManager::Instance()->GetDataByID(id);
                skill && skill->GetNeedOfficial() == office.Id)
                for (const auto& effect : skill->GetEffect())
                    effects.push_back(
                        MakeRef(Msg::OfficialEffect{effect.at(0), effect.at(1), {hero}, OfficeRules::kFromHeroes}));
    return effects;
}

// Computes the bonuses of all offices. Called after appointments, and whenever heroes may have grown stronger.
void ReckonOffices(Player& player) {
    auto& offices = Offices(player).Officials;
    // The copy is taken before empty offices go, so that their removal counts as a change too.
    const auto before = Msg::Clone(Offices(player));
    std::erase_if(offices, [](const auto& office) { return office->Heros.empty(); });
    for (const auto& office : offices) office->Effects = EffectsOfOffice(player, *office);
    // This runs at each progress, so the city is troubled only if something differs. The function
    // passed is empty because the new effects are already in place.
    if (*before != Offices(player)) City(player).ChangeEffects([] {});
}

// Gives the heroes an office of the city, in place of those who held it. The heroes leave their earlier offices.
void Appoint(Player& player, const Msg::AppointHeroC2S& seating) {
    const auto row = Known(HeroOfficialManager::Instance()->GetDataByID(seating.OfficialId));
    const auto& heroes = seating.HeroId;
    // Fewer heroes than seats are allowed, even none. An office left without heroes disappears at
    // the next reckoning.
    Require(std::ssize(heroes) <= OfficeRules::SeatsOf(*row, City(player).ShipLevel()) &&
                std::set(heroes.begin(), heroes.end()).size() == heroes.size(),
            "ErrorCode_TooMany");
    for (const int hero : heroes) Heroes(player).Get(hero);  // refuses a hero whom the player lacks
    auto& offices = Offices(player).Officials;
    std::erase_if(offices, [&](const auto& office) { return office->Id == seating.OfficialId; });
    // Keeps each hero in one office at most. If heroes 7 and 8 hold office 1 and 7 is appointed to
    // office 2, office 1 keeps 8. The new entry is added afterwards, or this loop would empty it
    // as well.
    for (const int hero : heroes)
        for (const auto& office : offices) std::erase(office->Heros, hero);
    offices.push_back(MakeRef(Msg::HeroOfficial{.Id = seating.OfficialId, .Heros = heroes}));
}

}  // namespace

static const Mirror<Msg::HeroOfficialsS2C> heroOffices;
static const OnProgress officersGrow(ReckonOffices);

// Counts heroes, not offices: two offices with 2 and 3 heroes give 5.
static const TaskKind holdOffices(TaskKindId::HoldOffices, [](Player& player, const std::vector<int32_t>&) {
    size_t seated = 0;
    for (const auto& office : Offices(player).Officials) seated += office->Heros.size();
    return static_cast<int>(seated);
});
static const EffectSource ofOffices([](Player& player, EffectSums& sums) {
    for (const auto& office : Offices(player).Officials)
        for (const auto& effect : office->Effects) sums.Add(effect->EffectId, effect->Value);
});

static const Handler onHeroOfficials([](Player& player, const Msg::HeroOfficialsC2S&) { return Offices(player); });

static const Handler onAppointHero([](Player& player, const Msg::AppointHeroC2S& request) {
    Appoint(player, request);
    RefreshTasks(player);
});

static const Handler onAppointHeroOneKey([](Player& player, const Msg::AppointHeroOneKeyC2S& request) {
    Require(!request.Officials.empty(), "ErrorCode_NoHero");
    // The request replaces the whole seating, so offices that it doesn't name lose their heroes.
    // Hence an empty request is refused above.
    Offices(player).Officials.clear();
    for (const auto& seating : request.Officials) Appoint(player, *seating);
    RefreshTasks(player);
});

static const Handler onCancelAppoint([](Player& player, const Msg::CancelAppointC2S& request) {
    size_t gone = 0;
    for (const auto& office : Offices(player).Officials)
        if (office->Id == request.OfficialId) gone += std::erase(office->Heros, request.HeroId);
    // Nothing was erased if the hero didn't hold this office, so the request is refused before any
    // reckoning.
    Require(gone > 0, "ErrorCode_NoHero");
    ReckonOffices(player);
});

}  // namespace server
