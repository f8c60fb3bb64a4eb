#include "world/map/ground/MapTravellers.h"

#include "engine/Dice.h"
#include "engine/render/Camera.h"
#include "rules/Terrain.h"
#include "world/map/MapGridManager.h"
#include "world/map/WorldMapManager.h"
#include "world/map/ground/Landscape.h"
#include "world/map/nodes/WorldNodeCacheManager.h"

BIND(MapTravellers, travellers)

namespace {

constexpr float kTilesEachSecond = 0.17f, kDegreesEachSecond = 120;
constexpr int kFirstAttempts = 60;
constexpr float kLane = 0.14f;  // distance in tiles to the middle of the path, so that travellers can pass each other
constexpr float kSight = 1.3f;  // distance in tiles at which a traveller notices what is in its way

// Returns in which direction this distance grows fastest, as a vector of length 1.
template <class Distance>
Vector2 SlopeOf(const Distance& distance, Vector2 place) {
    constexpr float kStep = 0.2f;
    const float here = distance(place);
    const Vector2 slope(distance(place + Vector2(kStep, 0)) - here, distance(place + Vector2(0, kStep)) - here);
    return slope / std::max(glm::length(slope), 0.001f);
}

float FromRiver(Vector2 place) { return Terrain::BesideRiver(place, Terrain::HeightAt(place)); }

bool IsBlocked(Vector2 place) {
    const int x = static_cast<int>(std::floor(place.x)), y = static_cast<int>(std::floor(place.y));
    const int key = MapGridManager::GridPoint2Key(x, y);
    return key == MapGridManager::InValidGrid || WorldNodeCacheManager::Instance()->IsCovered(key) ||
           Terrain::AboveLakes(Terrain::HeightAt(place)) < 0.5f;
}

Vector3 PointOf(Vector2 place) {
    constexpr float kTile = MapGridManager::PixelGridW;
    return MapGridManager::Grid2Point(0, 0) + Vector3(place.x - 0.5f, 0, place.y - 0.5f) * kTile;
}

// Returns how high a bridge lifts the traveller. Where a path meets a river at a small angle, there is a ford instead.
float HeightOfBridge(Vector2 place, Vector2 path) {
    constexpr float kDeck = 2.2f, kMiddle = 0.35f, kEnd = 0.95f, kLeastAngle = 0.5f;
    const float fromRiver = std::abs(FromRiver(place));
    if (fromRiver > kEnd || std::abs(glm::dot(SlopeOf(FromRiver, place), path)) < kLeastAngle) return 0;
    return kDeck * (1 - glm::smoothstep(kMiddle, kEnd, fromRiver));
}

}  // namespace

void MapTravellers::OnFrame() {
    const auto& world = WorldMapManager::Instance();  // nothing until the player has entered the map
    const bool isNear = world && (world->IsViewLevel1() || world->GetViewLevel() == ViewLevel::A2);
    journeys_.resize(travellers.size());
    const MapRules::Square view = isNear ? Landscape::TilesInView() : MapRules::Square{};
    for (size_t i = 0; i < travellers.size(); ++i) {
        Journey& journey = journeys_[i];
        const auto [x, y] = std::pair(static_cast<int>(journey.place.x), static_cast<int>(journey.place.y));
        // A node may also appear where the traveller is.
        journey.isOn = journey.isOn && isNear && view.Holds(x, y) && !IsBlocked(journey.place);
        // When the map opens, somebody is on the way already, if there is a path in view.
        for (int attempt = isShown_ ? 1 : kFirstAttempts; isNear && !journey.isOn && attempt > 0; --attempt)
            Begin(journey);
        if (journey.isOn) Move(journey, *travellers[i]);
        travellers[i]->SetActive(journey.isOn);
    }
    isShown_ = isNear;
}

void MapTravellers::Begin(Journey& journey) const {
    constexpr float kNearby = 1.5f, kRoom = 3;
    const MapRules::Square view = Landscape::TilesInView();
    Vector2 place(Dice::Pick(static_cast<float>(view.left), static_cast<float>(view.right)),
                  Dice::Pick(static_cast<float>(view.bottom), static_cast<float>(view.top)));
    const float distance = Landscape::BesidePath(place);
    if (std::abs(distance) > kNearby) return;
    place -= SlopeOf(Landscape::BesidePath, place) * distance;
    // Nobody appears before the player's eyes, except when the map opens.
    const Vector3 onScreen = Camera::Main()->WorldToViewport(PointOf(place));
    const bool isSeen = std::abs(onScreen.x - 0.5f) < 0.6f && std::abs(onScreen.y - 0.5f) < 0.6f;
    const bool isCrowded = std::ranges::any_of(
        journeys_, [&](const Journey& other) { return other.isOn && glm::distance(other.place, place) < kRoom; });
    if ((isSeen && isShown_) || isCrowded || IsBlocked(place)) return;
    journey = {.place = place, .way = Dice::Roll(0, 1) ? 1.f : -1.f, .isOn = true};
    const Vector2 slope = SlopeOf(Landscape::BesidePath, place);
    journey.turn = glm::degrees(std::atan2(-slope.y * journey.way, slope.x * journey.way));
}

void MapTravellers::Move(Journey& journey, SceneObject& traveller) {
    const float seconds = Clock::DeltaTime(), most = kDegreesEachSecond * seconds;
    const Vector2 slope = SlopeOf(Landscape::BesidePath, journey.place), path(-slope.y, slope.x);
    const bool isStopped = IsBlocked(journey.place + path * (journey.way * kSight));
    const bool canReturn = isStopped && !IsBlocked(journey.place - path * (journey.way * kSight));
    if (canReturn) journey.way = -journey.way;
    const Vector2 ahead = path * journey.way;
    const float missing = std::remainder(glm::degrees(std::atan2(ahead.x, ahead.y)) - journey.turn, 360.f);
    journey.turn += std::clamp(missing, -most, most);
    if (std::abs(missing) < 60 && (canReturn || !isStopped)) journey.place += ahead * (kTilesEachSecond * seconds);
    const float aside = Landscape::BesidePath(journey.place) - kLane * journey.way;
    journey.place -= slope * aside * std::min(1.f, 2 * seconds);
    traveller.SetPosition(PointOf(journey.place) + Vector3(0, HeightOfBridge(journey.place, ahead), 0));
    traveller.SetLocalAngles({0, journey.turn, 0});
}
