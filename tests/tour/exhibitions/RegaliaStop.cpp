#include "engine/content/Assets.h"
#include "engine/content/Scenes.h"
#include "hero/roster/HeroRegalia.h"
#include "tests/tour/Tour.h"

// What heroes wear from the second colour of quality on; the lowest quality stands at the top.
TOUR_STOP(Regalia) {
    for (int first : {1, 7, 13, 19}) {
        Scenes::Current().Load("Exhibition");
        tour.Wait(0.1);
        for (int hero = first; hero < first + 6; ++hero)
            for (int quality = 2; quality <= 5; ++quality) {
                const auto stand = SceneObject::Create("Stand", SceneObject::Find("Exhibits"));
                const auto figure = Assets::Current()
                                        .Get<Template>(fmt::format("ArtPrefab/Character/Lanceguard/Hero_{}", hero))
                                        ->Instantiate(stand);
                figure->GetComponent<HeroRegalia>()->Wear(quality);
                stand->SetLocalScale(Vector3(1.9f));
                stand->SetAngles({0, 205.f, 0});
                stand->SetPosition(
                    Vector3(static_cast<float>(hero - first) * 6 - 15, 5.2f - static_cast<float>(quality - 2) * 5, 0));
            }
        tour.Wait(1.2);
        tour.TakePicture("heroes by quality");
    }
}
