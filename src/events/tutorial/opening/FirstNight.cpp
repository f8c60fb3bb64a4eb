#include "content/AssetManager.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"

// Makes it night in the city until the opening battle. Its child is the sun of all later days.
class FirstNight : public Component {
public:
    void OnCreate() override {
        const auto player = Model<PlayerInfoModel>();
        if (!player || !player->GetPlayerInfo() || player->GetPlayerInfo()->fteStep != 0) return;
        sun->SetActive(false);
        AssetManager::Instance()->LoadPrefab("FirstNight", "ArtPrefab/Map/MainMap_Maincity/")->Instantiate(&Owner());
    }

private:
    BOUND(FirstNight)
    Handle<SceneObject> sun;
};

BIND(FirstNight, sun)
