#include "events/tutorial/opening/FirstNight.h"

#include "content/AssetManager.h"
#include "core/PlayerPreferenceData.h"
#include "events/tutorial/forced/GuideStepKind.h"
#include "gds/InitialGuide.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"

BIND(FirstNight, sun)

// How often the battle has begun without coming to its end.
static const Preference<int32_t> attempts(Preference<int32_t>::Owner::Player, "OpeningBattles");

bool FirstNight::IsToCome() {
    const auto player = Model<PlayerInfoModel>();
    if (!player || !player->GetPlayerInfo()) return false;
    const int saved = player->GetPlayerInfo()->fteStep;
    if (saved == 0) return true;
    // The player may have gone on with another device. So the battle must be the last step that the server has saved.
    const auto step = InitialGuideManager::Instance()->GetDataByID(saved);
    return step && step->GetTypeGroup() == static_cast<int>(GuideStepKind::OpeningBattle) && attempts.Get() == 1;
}

void FirstNight::BeginBattle() { attempts.Set(attempts.Get() + 1); }
void FirstNight::EndBattle() { attempts.Set(0); }

void FirstNight::OnCreate() {
    if (!IsToCome()) return;
    sun->SetActive(false);
    AssetManager::Instance()->LoadPrefab("FirstNight", "ArtPrefab/Map/MainMap_Maincity/")->Instantiate(&Owner());
}
