#include "hero/titan/skins/TitanActivityDrawCardUi.h"

#include "core/PlayerPreferenceData.h"
#include "events/activities/ActivityModel.h"
#include "events/activities/panels/ActivityType20InfoUI.h"
#include "net/ModelManager.h"
#include "rules/ActivityType.h"

BIND(TitanActivityDrawCardUi, Info)

void TitanActivityDrawCardUi::InitUIData(const Values& parameters) {
    if (!parameters.empty()) return;
    const auto activities = Model<ActivityModel>()->GetActivityInfosForType(ActivityType::DrawCardSkin);
    if (activities.empty()) return CloseOnlyInCode();
    for (const auto& activity : activities) {
        if (!PlayerPreferenceData::IsOpenKeySkinActivity(activity->id)) continue;
        Info->InitUIData({activity});
        return PlayerPreferenceData::SaveSkinActivity(activity->id);
    }
}
