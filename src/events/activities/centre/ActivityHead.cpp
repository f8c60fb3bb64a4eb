#include "events/activities/centre/ActivityHead.h"

#include "content/AssetManager.h"

BIND(ActivityHead, ground, figure)

void ActivityHead::Show(const Ovren::GDS::ActivityCenter& activity) {
    AssetManager& assets = *AssetManager::Instance();
    ground->SetSprite(assets.LoadSpriteFromAtlas(activity.GetCalandarPnlPic(), AssetManager::Atlas_Activity));
    figure->SetSprite(assets.LoadSprite(activity.GetActivityIcon(), AssetManager::UISprite_Path_BigActivity));
}
