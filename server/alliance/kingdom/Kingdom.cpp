#include "server/alliance/kingdom/Kingdom.h"

#include "gds/CastleOfficial.h"
#include "gds/MapBuildingType.h"
#include "server/alliance/Alliance.h"
#include "server/city/City.h"
#include "server/social/Mail.h"

namespace server {

BIND(Castle, id, state, alliance, lord, heldSince, heldUntil, husks, applicants)
BIND(Officer, office, uid)
BIND(Kingdom, castles, court)

std::vector<Ref<Ovren::GDS::CastleDefense>> CastlesOfTheMap() {
    std::vector<Ref<Ovren::GDS::CastleDefense>> rows;
    for (const auto& [id, row] : CastleDefenseManager::Instance()->GetAllDataDict())
        if (row->GetServerZoneID() == kMapSize) rows.push_back(row);
    return rows;
}

int NodeTypeOf(const Ovren::GDS::CastleDefense& castle) {
    return MapBuildingTypeManager::Instance()->GetDataByID(castle.GetMapBuidlingType())->GetType();
}

static const Beginning<Kingdom> kingdomAtPeace([](World&, int64_t, Kingdom& first) {
    for (const auto& row : CastlesOfTheMap()) first.castles.push_back({.id = row->GetID()});
});

const Ovren::GDS::CastleDefense& Castle::Row() const { return *CastleDefenseManager::Instance()->GetDataByID(id); }

int Castle::Type() const { return NodeTypeOf(Row()); }

int Castle::War() const { return Type() == MapRules::Capital ? ActivityType::ImperialCity : ActivityType::PlanetWar; }

MapNode Castle::Node(World& world) const {
    return Atlas(world).At({Row().GetCoordinate().at(0), Row().GetCoordinate().at(1)}).value();
}

Castle& Kingdom::Find(int id) {
    const auto found = std::ranges::find(castles, id, &Castle::id);
    Require(found != castles.end(), "ErrorCode_NoSuchThing");
    return *found;
}

int64_t Kingdom::HolderOf(int office) const {
    const auto found = std::ranges::find(court, office, &Officer::office);
    return found == court.end() ? 0 : found->uid;
}

void SendCastleMail(World& world, const std::vector<int64_t>& players, SystemMailId::Id mail,
                    const std::vector<std::string>& words, const std::vector<int32_t>& oneOfEach) {
    Troops items;
    for (const int item : oneOfEach) AddTo(items, item, 1);
    AttemptForEach(world, players, [&](Player& reader) { SendSystemMail(reader, mail, words, items); });
}

static const AllianceFact castleCount([](const Alliance& alliance) {
    const auto count = std::ranges::count(Kingdom::Of(alliance.Where()).castles, alliance.Id(), &Castle::alliance);
    return [count](Player&, Msg::AllianceInfo& seen) { seen.cityCount = static_cast<int32_t>(count); };
});

static const EffectSource ofCastlesAndOffices([](Player& player, EffectSums& sums) {
    const Kingdom* kingdom = player.world.Peek<Kingdom>(0);
    if (!kingdom) return;
    const int64_t alliance = AllianceIdOf(player.world, player.uid);
    for (const Castle& castle : kingdom->castles)
        if (castle.state == CastleRules::BattleState_Occupy && castle.alliance == alliance)
            sums.Add(castle.Row().GetOccupationalEffect());
    for (const Officer& officer : kingdom->court) {
        if (officer.uid != player.uid) continue;
        if (const auto row = CastleOfficialManager::Instance()->GetDataByID(officer.office))
            sums.Add(row->GetOfficalEffect());
    }
});

}  // namespace server
