/*
 * Sets the large picture of an activity's page from the icon in its table row.
 */
#include "events/activities/centre/ActivityHead.h"

#include "content/AssetManager.h"

BIND(ActivityHead, figure)

void ActivityHead::Show(const Ovren::GDS::ActivityCenter& activity) {
    figure->SetSprite(
        AssetManager::Instance()->LoadSprite(activity.GetActivityIcon(), AssetManager::UISprite_Path_BigActivity));
}
