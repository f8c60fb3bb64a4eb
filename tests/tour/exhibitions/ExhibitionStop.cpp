/*
 * Sets up models in rows in the Exhibition scene and takes pictures of them. NamesIn, Soldiers and
 * Except make lists of template names; Show loads the scene, gives an Exhibition the number of
 * names, adds them one by one and waits for the right moment. Stops that need another arrangement,
 * such as BuildingLevels, place their objects themselves. Objects of the scene such as Exhibits,
 * Figures and Main Camera are found by name, so the scene has to keep these names.
 */
#include "city/scene/BaseBuilding.h"
#include "engine/content/Assets.h"
#include "engine/content/Scenes.h"
#include "engine/content/SpriteAtlas.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/TextMesh.h"
#include "tests/tour/Tour.h"

// The characters, machines, buildings and effects that windows, battles and the world map show, in pictures of their
// own: whoever changes one sees here whether it still fits in with the others.

namespace {

// Takes only files that lie directly in the folder, and cuts off their ending so that the result
// can go to Get<Template>. The search for a slash starts behind the one that follows the folder:
// for "A/B", the file "A/B/c.xml" gives "A/B/c", while "A/B/d/e.xml" is left out.
std::vector<std::string> NamesIn(const std::string& folder) {
    std::vector<std::string> names;
    for (const std::string& file : Assets::Current().List(folder))
        if (file.ends_with(".xml") && file.find('/', folder.size() + 1) == file.npos)
            names.push_back(file.substr(0, file.rfind('.')));
    return names;
}

Mesh::Box BoundsOf(const SceneObject& exhibit) {
    // The box starts inside out, so the first corner sets both of its ends. Without a MeshRenderer
    // it stays that way and its height is negative, which Add checks for.
    Mesh::Box whole{Vector3(1e9f), Vector3(-1e9f)};
    for (const auto& part : exhibit.GetComponentsInChildren<MeshRenderer>())
        for (const Vector3 corner : {part->Bounds().min, part->Bounds().max}) whole.Grow(corner);
    return whole;
}

// A room with places for so many things, in rows.
class Exhibition {
public:
    // More than 25 things get 9 columns, 9 to 25 get 5, and fewer get half their number, rounded
    // up: 7 or 8 things stand in 4 columns. The max keeps one column for an empty list, since the
    // next line divides by it.
    explicit Exhibition(size_t count) : columns_(count > 25 ? 9 : count > 8 ? 5 : std::max<int>(1, (count + 1) / 2)) {
        // Rounds up, so that a last row that isn't full counts too: 26 things in 9 columns need
        // (26 + 8) / 9 = 3 rows.
        rows_ = static_cast<int>((count + columns_ - 1) / columns_);
    }

    // In this size, unless it is too large for its place.
    void Add(const std::string& name, float size) {
        const float width = kWidth / static_cast<float>(columns_), height = kHeight / static_cast<float>(rows_);
        // The column has to be worked out before count_ goes up with the row. With 5 columns, the
        // seventh thing finds count_ at 6 and gets column 1 and row 1.
        const int column = count_ % columns_, row = count_++ / columns_;
        // This is the middle of the place, with the room's middle at zero. With 5 columns of 7.2
        // units, the first lies at 0.5 * 7.2 - 18 = -14.4; rows go down from the top.
        const Vector3 place((static_cast<float>(column) + 0.5f) * width - kWidth / 2,
                            kHeight / 2 - (static_cast<float>(row) + 0.5f) * height, 0);
        const auto stand = SceneObject::Create("Stand", SceneObject::Find("Exhibits"));
        const auto exhibit = Assets::Current().Get<Template>(name)->Instantiate(stand);
        exhibit->SetActive(true);  // some wait until they are needed
        // Measured before the stand is scaled, turned and moved, as the limit below needs the
        // model's size without them.
        const Mesh::Box box = BoundsOf(*exhibit);
        const Vector3 extent = box.max - box.min;
        // The wider of x and z counts, because the stand is turned about y. For 8 things a place
        // is 9 by 10 units, so a model 2 wide and 4 high may grow by min(7.65 / 2, 7.8 / 4) =
        // 1.95; a wanted size of 2.9 would be too large.
        const float largest = std::min(0.85f * width / std::max(extent.x, extent.z), 0.78f * height / extent.y);
        const bool isTooLarge = extent.y > 0 && largest < size;
        // Only a model that has to be fitted is moved, so that the middle of its base stands on
        // the stand's origin. The others keep the position from their template.
        if (isTooLarge)
            exhibit->SetLocalPosition(exhibit->LocalPosition() - Vector3(box.Center().x, box.min.y, box.Center().z));
        stand->SetLocalScale(Vector3(isTooLarge ? largest : size));
        // They look away from the camera otherwise. Cities are made for the map's camera, which looks over a corner.
        const bool isCity = name.find("/Ship_City_") != name.npos && !name.ends_with("_rot");
        stand->SetAngles({0, isCity ? 45.f : 205.f, 0});
        // In a place 10 units high, the base lies 3.3 below the middle and the label 4.3 below. A
        // fitted model is at most 7.8 high, so it ends 4.5 above the middle, within the 5 there
        // are.
        stand->SetPosition(place - Vector3(0, 0.33f * height, 0));
        const auto label = SceneObject::Create("Label", SceneObject::Find("Exhibits"));
        label->SetPosition(place - Vector3(0, 0.43f * height, 2));
        const auto text = label->AddComponent<TextMesh>();
        // In a name without a slash, rfind gives npos, and npos + 1 is 0, so the whole name is
        // shown.
        text->text = name.substr(name.rfind('/') + 1);
        text->height = 0.32f;
    }

private:
    static constexpr float kWidth = 36, kHeight = 20;
    int columns_, rows_, count_ = 0;
};

std::vector<std::string> NamesIn(std::initializer_list<std::string> folders) {
    std::vector<std::string> names;
    for (const std::string& folder : folders)
        for (const std::string& name : NamesIn(folder)) names.push_back(name);
    return names;
}

// Lies far above the limits that Add works out for models of ordinary extent, so these are scaled
// to fill their places.
constexpr float kAsLargeAsFits = 1e9f;

// Effects are over soon, so their picture is taken some seconds after they began.
void Show(Tour& tour, const char* picture, const std::vector<std::string>& names, float size = kAsLargeAsFits,
          double moment = 0.6) {
    Scenes::Current().Load("Exhibition");
    tour.Wait(0.1);
    Exhibition room(names.size());
    for (const std::string& name : names) room.Add(name, size);
    tour.Wait(moment);
    tour.TakePicture(picture);
}

}  // namespace

// Those who speak in the story: one of them in all moods, then the others.
TOUR_STOP(Expressions) {
    Scenes::Current().Load("Exhibition");
    tour.Wait(0.1);
    for (const char* speaker : {"hero_1", "hero_1_glad", "hero_1_worried", "hero_1_fierce", "hero_3", "hero_5",
                                "hero_15", "husk", "elder", "titan"}) {
        const auto shown = Assets::Current()
                               .Get<Template>(fmt::format("Spine/NPC/{}", speaker))
                               ->Instantiate(SceneObject::Find("Canvas"));
        tour.Wait(0.8);
        tour.TakePicture(speaker);
        // Destroyed before the next speaker comes, so that each one is alone in the picture.
        shown->DestroyNow();
    }
}

// All ranks of a kind stand in one column, the lowest rank at the top.
std::vector<std::string> Soldiers(const std::string& folder, int first = 1, int last = 5) {
    std::vector<std::string> names;
    // The five kinds run in the inner loop, and Exhibition gives 9 to 25 names 5 columns, so every
    // kind keeps its column. More than five ranks in one list would get 9 columns and break this.
    // The first rank has no number: Lancer, then Lancer_2.
    for (int rank = first; rank <= last; ++rank)
        for (const char* kind : {"Lancer", "Marksman", "Sage", "Drone", "Walker"})
            names.push_back(folder + kind + (rank == 1 ? "" : fmt::format("_{}", rank)));
    return names;
}

// The models of the folder that aren't in `others`.
std::vector<std::string> Except(const std::vector<std::string>& others, const std::string& folder) {
    // Names are compared as whole paths, so `others` has to be built with the same folder in
    // front.
    std::vector<std::string> names = NamesIn(folder);
    std::erase_if(names, [&](const std::string& name) { return std::ranges::count(others, name) > 0; });
    return names;
}

TOUR_STOP(Fighters) {
    constexpr double landed = 0.9;
    const std::string people = "ArtPrefab/Character/Lanceguard", husks = "ArtPrefab/Character/Chaos";
    const auto soldiers = Soldiers(people + "/"), enemies = Soldiers(husks + "/Husk_");
    // The 24 heroes go into three pictures, 1 to 8, 9 to 16 and 17 to 24, each with 4 columns and
    // 2 rows.
    for (int first : {1, 9, 17}) {
        std::vector<std::string> heroes;
        for (int hero = first; hero < first + 8; ++hero) heroes.push_back(fmt::format("{}/Hero_{}", people, hero));
        Show(tour, fmt::format("heroes from {}", first).c_str(), heroes, 2.9f, landed);
    }
    auto others = Except(soldiers, people);
    std::erase_if(others, [](const std::string& name) { return name.find("/Hero_") != name.npos; });
    Show(tour, "titans and others", others, kAsLargeAsFits, landed);
    Show(tour, "soldiers by rank", soldiers);
    const auto lateEnemies = Soldiers(husks + "/Husk_", 6, 8);
    Show(tour, "husks by rank", enemies);
    Show(tour, "husks of the last ranks", lateEnemies);
    // Except takes a single list, here ranks 1 to 5, so ranks 6 to 8 are taken out in a second
    // step.
    auto great = Except(enemies, husks);
    std::erase_if(great, [&](const std::string& name) { return std::ranges::count(lateEnemies, name) > 0; });
    Show(tour, "great husks and towers", great);
    Show(tour, "stands", NamesIn("ArtPrefab/Character/CharacterShow"));
}

TOUR_STOP(Faces) {
    Scenes::Current().Load("Exhibition");
    tour.Wait(0.1);
    // The images get no position here; their arrangement is left to Figures, the parent.
    for (int hero = 1; hero <= 24; ++hero)
        SceneObject::Create("face", SceneObject::Find("Figures"))
            ->AddComponent<Image>()
            ->SetSprite(SpriteCatalog::Current().Find(fmt::format("hero_icon/hero_{}", hero)));
    tour.Wait(1);
    tour.TakePicture("faces of heroes");
}

TOUR_STOP(WorldMap) {
    Show(tour, "ships and marches", NamesIn("ArtPrefab/Ship"));
    Show(tour, "roaming husks", NamesIn("ArtPrefab/Ship_NPC"));
    Show(tour, "deposits and alliance buildings", NamesIn("ArtPrefab/Map/World/Resources"));
    Show(tour, "castles", NamesIn("ArtPrefab/Map/World/Building"));
}

TOUR_STOP(Effects) {
    const std::string effects = "ArtPrefab/Effect/Prefabs/";
    // Strikes are pictured after 0.13 seconds and skills after 0.45, sooner than the 0.6 that Show
    // waits by default.
    Show(tour, "strikes", NamesIn({effects + "Attack", effects + "Hit"}), 1.6f, 0.13);
    Show(tour, "skills", NamesIn({"Skill"}), 0.6f, 0.45);
    auto lights = NamesIn({effects + "Activeskills", effects + "Model"});
    // Effects for windows are measured in the canvas's units and would fill this room.
    std::erase_if(lights, [](const std::string& name) { return name.find("/ef_ui_") != name.npos; });
    Show(tour, "lights and trails", lights, 0.4f);
    Show(tour, "marks", NamesIn({effects + "Normal"}));
}

// Three kinds of buildings in each picture, as the city's camera sees them, at the levels that add something to them.
TOUR_STOP(BuildingLevels) {
    // 0.7071 is the sine and cosine of 45 degrees, by which the camera below is turned about y. So
    // `right` runs straight across the picture and `back` straight away from the viewer; another
    // angle for the camera needs other vectors.
    constexpr Vector3 right(0.7071f, 0, -0.7071f), back(0.7071f, 0, 0.7071f);
    using Kinds = std::array<const char*, 3>;
    for (const Kinds& kinds : {Kinds{"storehouse", "hospital", "clinic"},
                               {"barracks_Lancers", "barracks_Marksmen", "barracks_Walkers"},
                               {"mine_MetalMine", "mine_Reactor", "mine_VeliumMine"},
                               {"laboratory", "radar", "command_post"},
                               {"quarters", "garden", "alliance_hall"},
                               {"turret", "drill_yard", "rampart"},
                               {"monument", "war_room", "heroes_hall"}}) {
        Scenes::Current().Load("Exhibition");
        tour.Wait(0.1);
        const auto camera = SceneObject::Find("Main Camera");
        camera->SetAngles({44, 45, 0});
        // From a height of 55 and tilted by 44 degrees, the view meets the ground about 57 units
        // ahead, close to the middle of the room.
        camera->SetPosition(back * -56.0f + Vector3(0, 55, 0));
        // The row goes from 1 to -1, so the first kind stands farthest away, and the picture is
        // named after it.
        for (float row = 1; const char* kind : kinds) {
            const auto model =
                Assets::Current().Get<Template>(fmt::format("ArtPrefab/Map/MainMap_Maincity/Building/city_{}", kind));
            // The columns run from -2 to 2, which puts the five levels between -18.4 and 18.4
            // along `right`.
            for (float column = -2; const int level : {3, 8, 16, 24, 35}) {
                const auto building = model->Instantiate(SceneObject::Find("Exhibits"));
                building->SetPosition(right * (9.2f * column++) + back * (11 * row));
                building->GetComponent<BaseBuilding>()->ShowPartsOf(level);
            }
            --row;
        }
        tour.Wait(0.6);
        tour.TakePicture(kinds[0]);
    }
}
