#include "hero/campaign/ChapterPicture.h"

#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/campaign/Enemies.h"
#include "net/ModelManager.h"
#include "ui/windows/UIName.h"

namespace {

constexpr const char *kLands = "ArtPrefab/Map/Campaign/", *kParts = "ArtPrefab/Parts/";
// Place of the land that is drawn, where the scene's own cameras don't see it.
constexpr Vector3 kOutOfSight{6000, 0, 6000};
// Angle in degrees by which the land is turned, so that the sun comes from the left.
constexpr float kBesideTheSun = 45;
constexpr float kFarEnough = 120;
constexpr float kWidth = 44;       // width of a chapter from its entrance to its exit
constexpr float kHighest = 12.4f;  // half the height of the picture on a screen of 16:9, which shows the whole land
constexpr Vector3 kWayOut{kWidth / 2, 0, 0};
constexpr float kStep = 0.95f;  // distance between two stones of the road

const Color kWon = OvrenUtils::HexToColor("E9C886"), kAhead = OvrenUtils::HexToColor("5D5866"),
            kNow = OvrenUtils::HexToColor("5CC8EC");

struct Stop {
    Vector3 place;
    int mission = 0;  // id of the mission; 0 means the chapter's entrance or exit
};

Handle<SceneObject> Load(const std::string& name, const char* folder, const Handle<SceneObject>& parent) {
    const auto model = AssetManager::Instance()->LoadPrefab(name, folder);
    return model ? model->Instantiate(parent) : nullptr;
}

Handle<SceneObject> LayLand(int chapter, const Handle<SceneObject>& stage, float x) {
    const auto land = Load(fmt::format("Chapter_{}", chapter), kLands, stage);
    if (land) land->SetLocalPosition({x, 0, 0});
    return land;
}

bool IsForExplorers(int mission) {
    return ExpeditionMissionManager::Instance()->GetDataByID(mission)->GetType() ==
           ExpeditionMissionType::HeroArchaeology;
}

// Returns whether the mission is visible. A place for exploring heroes appears once the player has reached the mission
// that opens it.
bool IsShown(int mission) {
    const int opens = ExpeditionMissionManager::Instance()->GetDataByID(mission)->GetNextChapter();
    return !IsForExplorers(mission) || Model<ChapterModel>()->GetCurrentExpeditionId() >= opens;
}

// Returns the visible missions with their positions. The land's template marks each place by an empty object, whose
// name is the mission's number in the chapter. At the place "rematch", the chapter's enemy waits while it is back.
std::vector<Stop> FindMissions(int chapter, int rematch, const SceneObject& land) {
    std::vector<Stop> missions;
    for (const SceneObject* place : land.FindChild("missions")->Children()) {
        const int mission = place->Name() == "rematch"
                                ? ChapterModel::GetRematch(chapter, rematch)
                                : OvrenUtils::GetExpeditionIdForChapter(chapter, std::stoi(place->Name()));
        if (mission > 0 && IsShown(mission)) missions.push_back({place->LocalPosition(), mission});
    }
    return missions;
}

Color ColorOf(int mission) {
    const int now = Model<ChapterModel>()->GetCurrentExpeditionId();
    return mission < now ? kWon : mission == now ? kNow : kAhead;
}

// Returns a point of a smooth curve through four points. `part`, from 0 to 1, leads from the second point to the third.
Vector3 Curve(const Vector3& before, const Vector3& from, const Vector3& to, const Vector3& after, float part) {
    const float square = part * part, cube = square * part;
    return 0.5f * (2.0f * from + (to - before) * part + (2.0f * before - 5.0f * from + 4.0f * to - after) * square +
                   (3.0f * from - before - 3.0f * to + after) * cube);
}

// Lays stepping stones from mission to mission, on ground that many feet have trodden. Their colour depends on the
// mission to which they lead, that of the ground on the land's template.
void LayRoad(const std::vector<Stop>& missions, const Handle<SceneObject>& land) {
    std::vector<Stop> way = {{-kWayOut, missions.front().mission}};
    std::ranges::copy_if(missions, std::back_inserter(way),
                         [](const Stop& stop) { return !IsForExplorers(stop.mission) && !IsRematch(stop.mission); });
    const int next = OvrenUtils::GetExpeditionChapterId(way.back().mission) + 1;
    if (const int first = OvrenUtils::GetExpeditionIdForChapter(next, 1);
        ExpeditionMissionManager::Instance()->GetDataByID(first))
        way.push_back({kWayOut, first});

    std::vector<Solid> stones, ground;
    const auto tread = [&ground](Vector3 place, float width) {
        ground.push_back({.shape = "Cylinder",
                          .position = place - Vector3(0, 0.05f, 0),
                          .size = {width, 0.085f, width},
                          .color = {1, 1, 1, 1},
                          .sides = 11});
    };
    for (size_t to = 1; to < way.size(); ++to) {
        const Vector3 from = way[to - 1].place, goal = way[to].place;
        const Vector3 before = to > 1 ? way[to - 2].place : from,
                      after = to + 1 < way.size() ? way[to + 1].place : goal;
        const int count = static_cast<int>(glm::distance(from, goal) / kStep);
        for (int i = 0; i < count; ++i) {
            const Vector3 place = Curve(before, from, goal, after, (i + 0.5f) / static_cast<float>(count));
            stones.push_back({.shape = "Cylinder",
                              .position = place,
                              .angles = {0, 47.0f * i, 0},
                              .size = {0.86f, 0.18f, 0.66f},
                              .color = ColorOf(way[to].mission),
                              .sides = 7});
            tread(place, 1.9f + 0.25f * static_cast<float>(i % 3));
        }
    }
    for (const Stop& stop : missions) {
        tread(stop.place, 4.2f);
        stones.push_back({.shape = "Cylinder", .position = stop.place, .size = {3.1f, 0.2f, 3.1f}, .color = kAhead});
        stones.push_back({.shape = "Cylinder",
                          .position = stop.place + Vector3(0, 0.2f, 0),
                          .size = {2.7f, 0.12f, 2.7f},
                          .color = ColorOf(stop.mission),
                          .pattern = Pattern::Paving});
    }
    SceneObject::Create("road", land)->AddComponent<MeshRenderer>()->SetSolids(std::move(stones));
    land->FindChild("trodden ground")->GetComponent<MeshRenderer>()->SetSolids(std::move(ground));
}

// Shows the winner's flag, or one of the enemies: the boss, or else the one that the fewest missions before have. Won
// missions count, too, so that a victory doesn't change the enemies at the others.
void Occupy(const Stop& stop, const Handle<SceneObject>& land, std::vector<Ref<Template>>& chosen) {
    constexpr float kHusk = 1.35f, kBoss = 0.85f, kFlag = 0.55f;
    const auto enemies = Enemies::Of(*ExpeditionMissionManager::Instance()->GetDataByID(stop.mission));
    if (enemies.empty()) return;
    const auto isBoss = [](int id) { return OvrenUtils::GetGameDataTypeById(id) == GameDataType::Hero; };
    const auto count = [&chosen](const Ref<Template>& look) { return std::ranges::count(chosen, look); };
    Ref<Template> model = Enemies::ModelOf(enemies[0].id);
    if (!isBoss(enemies[0].id))
        for (const UnitCellData& enemy : enemies)
            if (const auto other = Enemies::ModelOf(enemy.id); !isBoss(enemy.id) && count(other) < count(model))
                model = other;
    chosen.push_back(model);
    const bool isWon = Model<ChapterModel>()->CountStars(stop.mission) > 0;
    if (isWon) model = AssetManager::Instance()->LoadPrefab("Flag", kParts);
    if (!model) return;
    const auto holder = model->Instantiate(land);
    holder->SetLocalPosition(stop.place + Vector3(0, 0.3f, 0));
    holder->SetLocalAngles({0, isWon ? 90.0f : 160.0f, 0});
    holder->SetLocalScale(Vector3(isWon ? kFlag : isBoss(enemies[0].id) ? kBoss : kHusk));
}

// The picture of a long screen is as wide as any, so it is lower. There the camera is less steep and looks farther up,
// so that walls and crags at the top stay whole.
Handle<Camera> PlaceCamera(const Handle<SceneObject>& stage, Vector2 pixels) {
    const auto camera = SceneObject::Create("camera", stage)->AddComponent<Camera>();
    const float half = kWidth / 2 * pixels.y / pixels.x, missing = std::max(0.0f, kHighest - half);
    SceneObject& eye = camera->Owner();
    eye.SetLocalAngles({48 - 2.5f * missing, 0, 0});
    eye.SetLocalPosition(eye.LocalRotation() * Vector3(0, 0.7f * missing, -kFarEnough));
    camera->isOrthographic = true;
    camera->orthographicSize = half;
    camera->clear = Camera::Clear::Color;
    camera->target = MakeRef<RenderTexture>(static_cast<int>(pixels.x), static_cast<int>(pixels.y));
    return camera;
}

}  // namespace

ChapterPicture DrawChapter(int chapter, int rematch, Vector2 pixels) {
    const auto stage = SceneObject::Create("stage of a chapter");
    stage->SetAngles({0, kBesideTheSun, 0});
    // The pattern of the soil depends on its position in the scene. So each chapter's land has a fixed position, and
    // looks the same at the edge of its neighbours' pictures.
    stage->SetPosition(kOutOfSight + stage->LocalRotation() * Vector3(kWidth * static_cast<float>(chapter), 0, 0));
    const auto land = LayLand(chapter, stage, 0);
    LayLand(chapter - 1, stage, -kWidth);
    LayLand(chapter + 1, stage, kWidth);
    const auto missions = FindMissions(chapter, rematch, *land);
    LayRoad(missions, land);
    std::vector<Ref<Template>> chosen;
    for (const Stop& stop : missions) Occupy(stop, land, chosen);

    const auto camera = PlaceCamera(stage, pixels);
    // The season's snow or moss lies only on the city and the world map.
    const Color cover = Material::Globals().Get("kvCover", Color{1, 1, 1, 0});
    Material::Globals().Set("kvCover", Color{1, 1, 1, 0});
    camera->Render();
    Material::Globals().Set("kvCover", cover);
    ChapterPicture picture{.texture = camera->target->Read()};
    for (const Stop& stop : missions)
        picture.missions[stop.mission] = Vector2(camera->WorldToViewport(land->PointToWorld(stop.place)));
    stage->DestroyNow();
    return picture;
}
