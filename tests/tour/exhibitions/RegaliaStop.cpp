/*
 * Pictures heroes and their equipment at different steps of quality. Regalia dresses bare models
 * in the Exhibition scene, without the game's windows, while HeroSteps writes the step into the
 * server's hero and looks at the result in the real ones. HeroEquipment lays out the icons of the
 * pieces.
 */
#include "engine/content/Assets.h"
#include "engine/content/Scenes.h"
#include "engine/content/SpriteAtlas.h"
#include "hero/roster/HeroRegalia.h"
#include "server/hero/Heroes.h"
#include "tests/tour/Tour.h"

// What heroes wear at some steps of their quality; the lowest one stands at the top.
TOUR_STOP(Regalia) {
    // Three sets of steps and four groups of six heroes make twelve rooms. In each of them a
    // column is one hero and a row is one step.
    for (const auto& steps : {std::array{1, 3, 6, 9}, std::array{10, 13, 16, 20}, std::array{21, 22, 24, 25}})
        for (int first : {1, 7, 13, 19}) {
            Scenes::Current().Load("Exhibition");
            tour.Wait(0.1);
            for (int hero = first; hero < first + 6; ++hero)
                for (int row = 0; row < 4; ++row) {
                    const auto stand = SceneObject::Create("Stand", SceneObject::Find("Exhibits"));
                    const auto figure = Assets::Current()
                                            .Get<Template>(fmt::format("ArtPrefab/Character/Lanceguard/Hero_{}", hero))
                                            ->Instantiate(stand);
                    HeroRegalia::Dress(*figure, steps[row]);
                    stand->SetLocalScale(Vector3(1.9f));
                    stand->SetAngles({0, 205.f, 0});
                    // The six columns stand at x from -15 to 15, 6 units apart, and the four rows
                    // at y 5.2, 0.2, -4.8 and -9.8.
                    stand->SetPosition(
                        Vector3(static_cast<float>(hero - first) * 6 - 15, 5.2f - static_cast<float>(row) * 5, 0));
                }
            tour.Wait(1.2);
            tour.TakePicture(fmt::format("heroes from step {}", steps[0]));
        }
}

// A hero's window at some steps of quality, and then the cards of heroes with different ones.
TOUR_STOP(HeroSteps) {
    const auto giveStep = [&](int hero, int step) {
        // The hero has to be given first, as the change looks it up among the player's heroes.
        tour.GiveHero(hero, 50);
        tour.Change([=](server::Player& player) { server::Heroes(player).Get(hero).qualityLevel = step; });
    };
    for (const int step : {1, 3, 5, 9, 13, 16, 20, 25}) {
        giveStep(20001, step);
        // The step is set before the game comes up, so the window opens with it. Only the first
        // round can use Start; the later ones need a Restart.
        step == 1 ? tour.Start() : tour.Restart();
        tour.Tap("Heroes");
        tour.Wait(1);
        tour.Tap("Maren Voss");
        tour.Wait(2);
        tour.TakePicture(fmt::format("step {}", step));
        tour.BackToMainScreen();
    }
    for (int hero = 20002; hero <= 20024; ++hero) giveStep(hero, 22 - hero % 100);
    tour.Tap("Heroes");
    tour.Wait(3);
    tour.TakePicture("cards");
}

// The eight looks of each piece of equipment.
TOUR_STOP(HeroEquipment) {
    Scenes::Current().Load("Exhibition");
    tour.Wait(0.1);
    // Six pieces with eight looks make 48 images, with names such as eq_icon/gear_visor_1. Figures
    // has to arrange them, as no positions are set.
    for (const char* piece : {"visor", "coat", "gloves", "boots", "scope", "charm"})
        for (int look = 1; look <= 8; ++look)
            SceneObject::Create("piece", SceneObject::Find("Figures"))
                ->AddComponent<Image>()
                ->SetSprite(SpriteCatalog::Current().Find(fmt::format("eq_icon/gear_{}_{}", piece, look)));
    tour.Wait(1);
    tour.TakePicture("equipment");
}
