#include "city/scene/CityManager.h"
#include "city/screen/TopBar.h"
#include "content/AssetManager.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/motion/TweenAnimation.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/windows/UIManager.h"

// Makes it night in the city until the opening battle, and hides the main screen meanwhile. So nothing breaks the
// tension between the film before and the battle. Its child is the sun of all later days.
class FirstNight : public Component {
public:
    void OnCreate() override {
        const auto player = Model<PlayerInfoModel>();
        isNight_ = player && player->GetPlayerInfo() && player->GetPlayerInfo()->fteStep == 0;
        if (!isNight_) return;
        sun->SetActive(false);
        const auto night = AssetManager::Instance()->LoadPrefab("FirstNight", "ArtPrefab/Map/MainMap_Maincity/");
        curtain_ = night->Instantiate(&Owner())->GetComponentInChildren<TweenAnimation>();
    }

    void OnLateFrame() override {
        ShowMainScreen(0);
        const CityManager* city = CityManager::GetInstance();
        if (curtain_ && city && city->IsFilled()) std::exchange(curtain_, nullptr)->Play();
    }
    void OnDestroy() override { ShowMainScreen(1); }

private:
    BOUND(FirstNight)

    void ShowMainScreen(float alpha) {
        if (!isNight_ || !UIManager::Instance()) return;
        const auto bar = TopBar::Current();
        for (const auto& part :
             {UIManager::GetCityCurUI(), UIManager::GetHUDRoot(), bar ? Handle(&bar->Owner()) : nullptr})
            if (part) part->GetOrAddComponent<CanvasGroup>()->SetAlpha(alpha);
    }

    Handle<SceneObject> sun;
    Handle<TweenAnimation> curtain_;  // hides the city while it is built
    bool isNight_ = false;
};

BIND(FirstNight, sun)
