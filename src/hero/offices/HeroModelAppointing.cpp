/*
 * Stores the server's list of offices, sends the requests that change it, and works out which
 * heroes could fill the seats and with what effect. InitHeroOfficialsList replaces the stored
 * records, which the lookups and seat checks read. InitAppointHeroDataList fills the candidate
 * lists and must run before IsCanAppoint is asked about an office. InitAutoAppoint builds a
 * proposal in HerosInts and its display lines in AllAttributeCellDatas; AutoAppointHeroC2S sends
 * whatever HerosInts holds then.
 */
#include "city/buildings/BuildingInfoModel.h"
#include "core/EventName.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "gds/HeroOfficial.h"
#include "gds/UnactiveSkill.h"
#include "hero/offices/OfficeRecords.h"
#include "hero/roster/HeroData.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "rules/OfficeRules.h"

namespace {

// An office in the proposal for all offices. Sums up its effects as they are now, and as they would be with the
// proposed heroes.
class ProposedOffice {
public:
    ProposedOffice(Ref<HeroModel::Office> row, const Ref<Msg::HeroOfficial>& today)
        : office(std::move(row)), isHeld_(today) {
        if (!today) return;
        // Entries with the same effect id are summed: two entries of 5 give an OldValue of 10. Ids
        // of 0 or below are skipped, as in Add.
        for (const auto& effect : today->Effects)
            if (effect->EffectId > 0) LineOf(effect->EffectId).OldValue += static_cast<float>(effect->Value);
    }

    // Adds the effects that a proposed hero brings to the office. All passive skills of the hero count here, even those
    // for other offices.
    void Seat(const HeroData& hero) {
        // An office without a record today gets its lines in AppendLines once a hero is proposed
        // for it.
        isHeld_ = true;
        Add(office->GetEffect1Type(), HeroModel::GetAttribute1Ratio(*office, hero));
        Add(office->GetEffect2Type(), HeroModel::GetAttribute2Ratio(*office, hero));
        // An effect holds its id at index 0 and its value at index 1. Skill ids that the tables
        // lack are skipped.
        for (const int id : hero.skills)
            if (const auto skill = UnactiveSkillManager::Instance()->GetDataByID(id))
                for (const auto& effect : skill->GetEffect()) Add(effect.at(0), effect.at(1));
    }

    // Appends a title and then one line per effect, or nothing for an office that has no record
    // today and no proposed hero.
    void AppendLines(std::vector<Ref<HeroAppointOneKeyCellData>>& lines) const {
        if (!isHeld_) return;
        lines.push_back(MakeRef(
            HeroAppointOneKeyCellData{.OfficeId = office->GetID(), .IsTitle = true, .TitleKey = office->GetName()}));
        for (const auto& [id, line] : effects_) lines.push_back(line);
    }

    Ref<HeroModel::Office> office;
    int missing = 0;  // number of seats minus the number of heroes with a skill for the office; may be below 0

private:
    void Add(int effect, int value) {
        if (effect > 0) LineOf(effect).newValue += static_cast<float>(value);
    }
    // Creates the line on first use, so an effect that exists only today or only in the proposal
    // still gets one; its other sum keeps the default.
    HeroAppointOneKeyCellData& LineOf(int effect) {
        if (!effects_.Contains(effect)) effects_.Set(effect, MakeRef(HeroAppointOneKeyCellData{.effectId = effect}));
        return *effects_[effect];
    }

    bool isHeld_;
    OrderedMap<int, Ref<HeroAppointOneKeyCellData>> effects_;
};

// Returns the hero's skills that need this office, in the order of hero.skills.
std::vector<Ref<Ovren::GDS::UnactiveSkill>> SkillsForOffice(const HeroModel::Office& office, const HeroData& hero) {
    std::vector<Ref<Ovren::GDS::UnactiveSkill>> skills;
    for (const int id : hero.skills)
        if (const auto skill = UnactiveSkillManager::Instance()->GetDataByID(id);
            skill && skill->GetNeedOfficial() == office.GetID())
            skills.push_back(skill);
    return skills;
}

}  // namespace

int AppointAttributeData::GetValue() const {
    // The first effect with this id decides; without a match the value is 0.
    for (const auto& effect : skill->GetEffect())
        if (effect.at(0) == effectId) return effect.at(1);
    return 0;
}

// Rebuilds both maps from scratch, so that dismissed heroes disappear. Officials finds a record by
// hero and OfficialDatas by office, and both share the same records. The event goes out only after
// both are filled, because the cells read them when they redraw.
void HeroModel::InitHeroOfficialsList(const Msg::HeroOfficialsS2C& offices) {
    Officials.clear();
    OfficialDatas.clear();
    for (const auto& office : offices.Officials) {
        OfficialDatas[office->Id] = office;
        for (const int heroId : office->Heros) Officials[heroId] = office;
    }
    OvrenEventManager::SendMessage(EventName::RefreshHeroAppointmentUi);
    ShowTispOnBuild();
}

// ---- Requests ----

void HeroModel::AskHeroOfficialsList() {
    FetchFromServer<Msg::HeroOfficialsS2C>(Msg::HeroOfficialsC2S{},
                                           {this, [this](const auto& offices) { InitHeroOfficialsList(*offices); }});
}

void HeroModel::AppointHeroC2S(int OfficialId, const std::vector<int>& heroIds, Agreed action) {
    AskInHall(Msg::AppointHeroC2S{.OfficialId = OfficialId, .HeroId = heroIds}, action);
}

void HeroModel::CancleHeroOfficials(int OfficialId, int heroId, Agreed action) {
    AskInHall(Msg::CancelAppointC2S{.OfficialId = OfficialId, .HeroId = heroId}, action);
}

void HeroModel::AutoAppointHeroC2S(Agreed action) {
    Msg::AppointHeroOneKeyC2S request;
    // HerosInts has an entry only for offices with at least one proposed hero, so the request
    // leaves out the others.
    for (const auto& [office, heroes] : HerosInts)
        request.Officials.push_back(MakeRef(Msg::AppointHeroC2S{.OfficialId = office, .HeroId = heroes}));
    AskInHall(request, action);
}

// ---- The values of offices and heroes ----

Ref<Msg::HeroOfficial> HeroModel::GetOfficialDataByOffId(int id) const {
    const auto office = OfficialDatas.find(id);
    return office == OfficialDatas.end() ? nullptr : office->second;
}

// The answer depends on the office of the latest InitAppointHeroDataList call. A hero who holds
// any office is refused, even if the list contains the hero.
bool HeroModel::IsCanAppoint(int id) const {
    return std::ranges::count(CanAppointHeroDatas, id) > 0 && !IsHadOfficial(id);
}

int HeroModel::GetSeatCount(const Office& official) {
    return OfficeRules::SeatsOf(official, Model<BuildingInfoModel>()->GetShipLevel());
}

bool HeroModel::HasFreeSeat(const Office& official) const {
    const auto record = GetOfficialDataByOffId(official.GetID());
    // An office without a record counts as having no heroes, so it has a free seat as soon as one
    // seat is open.
    return (record ? std::ssize(record->Heros) : 0) < GetSeatCount(official);
}

int HeroModel::GetAttribute1Ratio(const Office& official, const HeroData& data) {
    return OfficeRules::ValueOf(official.GetAttribute1Ratio(), *data.Hero);
}

int HeroModel::GetAttribute2Ratio(const Office& official, const HeroData& data) {
    return OfficeRules::ValueOf(official.GetAttribute2Ratio(), *data.Hero);
}

double HeroModel::GetAttrbuite(const Office& official, const HeroData& data) {
    return GetAttribute1Ratio(official, data) + GetAttribute2Ratio(official, data);
}

std::vector<AppointAttributeData> HeroModel::GetAppointSkillAttributeList(const Office& official,
                                                                          const HeroData& data) {
    std::vector<AppointAttributeData> entries;
    // The last field numbers the entries before the sort. Effects 30 and 10 get numbers 0 and 1,
    // and come out as 10, 30.
    for (const auto& skill : SkillsForOffice(official, data))
        for (const auto& effect : skill->GetEffect())
            if (effect.at(0) > 0) entries.push_back({effect[0], skill, static_cast<int>(entries.size())});
    std::ranges::stable_sort(entries, {}, &AppointAttributeData::effectId);
    return entries;
}

HeroModel::Heroes HeroModel::FitterSelectHeros(const Office& official) const {
    Heroes skilled;
    for (const auto& [id, hero] : ownHeros)
        if (!SkillsForOffice(official, *hero).empty()) skilled.push_back(hero);
    // The highest combat value comes first, so that InitAutoAppoint, which takes heroes from the
    // front, proposes the strongest.
    std::ranges::stable_sort(skilled, std::greater(), [](const Hero& hero) { return hero->GetCombateValue(); });
    return skilled;
}

void HeroModel::InitAppointHeroDataList(const Office& official, bool isForUi) {
    AppointHeroDatas.clear();
    CanAppointHeroDatas.clear();
    for (const auto& [id, hero] : ownHeros) AppointHeroDatas.push_back(hero);
    if (!isForUi)
        std::ranges::stable_sort(AppointHeroDatas, {}, [&](const Hero& hero) {
            // false sorts before true, so heroes without an office come first; the minus puts the
            // larger sum first within each group. Sums of 12 and 30 without an office and 50 with
            // one give the order 30, 12, 50.
            return std::pair(IsHadOfficial(hero->heroId), -GetAttrbuite(official, *hero));
        });
    for (const Hero& hero : AppointHeroDatas)
        if (isForUi ? !IsHadOfficial(hero->heroId) : !HoldsOffice(hero->heroId, official.GetID()))
            CanAppointHeroDatas.push_back(hero->heroId);
}

// Proposes heroes for the seats of all offices: first heroes with a skill for the office, then those with the best
// attributes for it.
void HeroModel::InitAutoAppoint() {
    HerosInts.clear();
    // Shared by all offices and both passes, so that a hero is proposed for one office at most.
    // Heroes who hold an office today are considered too.
    std::set<int> alluseHero;
    const auto seat = [&](ProposedOffice& proposed, const Heroes& heroes, int count) {
        // A count of 0 or below seats nobody.
        for (int i = 0; i < std::min<int>(count, std::ssize(heroes)); ++i) {
            if (!alluseHero.insert(heroes[i]->heroId).second) continue;
            proposed.Seat(*heroes[i]);
            const int office = proposed.office->GetID();
            if (!HerosInts.Contains(office)) HerosInts.Set(office, {});
            HerosInts[office].push_back(heroes[i]->heroId);
        }
    };
    std::vector<ProposedOffice> proposal;
    // The first pass covers every office before the second begins. Otherwise an early office could
    // take a hero for the attributes alone whose skill a later office needs.
    for (const auto& [id, office] : HeroOfficialManager::Instance()->GetAllDataDict()) {
        const int seats = GetSeatCount(*office);
        if (seats < 1) continue;
        const Heroes skilled = FitterSelectHeros(*office);
        // The reference holds only until the next emplace_back, which may move the elements, so it
        // must not outlive this round.
        ProposedOffice& proposed = proposal.emplace_back(office, GetOfficialDataByOffId(id));
        // With 3 seats, 1 skilled hero leaves 2 for the second pass, while 5 skilled heroes give
        // -2 and the second pass adds nobody.
        proposed.missing = seats - static_cast<int>(skilled.size());
        seat(proposed, skilled, seats);
    }
    AllAttributeCellDatas.clear();
    for (ProposedOffice& proposed : proposal) {
        // Collected anew for each office, because the earlier offices have used up heroes and the
        // order depends on the office's own attributes.
        Heroes others;
        for (const auto& [id, hero] : ownHeros)
            if (!alluseHero.contains(id)) others.push_back(hero);
        std::ranges::stable_sort(others, std::greater(),
                                 [&](const Hero& hero) { return GetAttrbuite(*proposed.office, *hero); });
        seat(proposed, others, proposed.missing);
        // The lines are added after both passes have seated their heroes, so the new values are
        // complete.
        proposed.AppendLines(AllAttributeCellDatas);
    }
}

// Stops at the first office that has a free seat while some hero holds no office. Each check
// overwrites AppointHeroDatas and CanAppointHeroDatas, so code that relies on those lists for a
// certain office must build them again afterwards.
bool HeroModel::IsShowCanAppointTips() {
    for (const auto& [id, office] : HeroOfficialManager::Instance()->GetAllDataDict()) {
        if (!HasFreeSeat(*office)) continue;
        InitAppointHeroDataList(*office, /*isForUi=*/true);
        if (!CanAppointHeroDatas.empty()) return true;
    }
    return false;
}
