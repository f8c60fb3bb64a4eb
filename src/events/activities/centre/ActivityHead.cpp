#include "events/activities/centre/ActivityHead.h"

#include "content/AssetManager.h"

BIND(ActivityHead, ground, figure, band)

void ActivityHead::Show(const Ovren::GDS::ActivityCenter& activity) {
    ground->SetEnabled(false);
    band->SetActive(true);
    figure->SetSprite(
        AssetManager::Instance()->LoadSprite(activity.GetActivityIcon(), AssetManager::UISprite_Path_BigActivity));
}
