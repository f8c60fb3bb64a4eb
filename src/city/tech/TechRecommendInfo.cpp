#include "city/tech/TechRecommendInfo.h"

#include "content/AssetManager.h"
#include "engine/canvas/Image.h"
#include "engine/text/Text.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"

BIND(TechRecommendInfo, Icon, TechGroupNameText, NameText, DescText, TechLevelText)

static void Show(const Handle<Text>& place, const std::string& text) {
    if (place) place->SetText(text);
}

void TechRecommendInfo::ChangeData(int index, const Value& item) {
    mIndex = index;
    tech = item.As<TechModel::Tech>();
    Icon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(tech->GetIcon(), AssetManager::Atlas_Tech));
    Show(TechGroupNameText, TechModel::GetTechGroupName(tech->GetType()));
    Show(NameText, LocalizationMgr::GetTextForKey(tech->GetLibiaryTechName()));
    Show(DescText, LocalizationMgr::GetTextForKey(tech->GetLibiaryTechDesc()));
    Show(TechLevelText, fmt::format("{}/{}", Model<TechModel>()->GetCurrentTechLevelById(tech->GetID()),
                                    TechModel::GetMaxLevel(*tech)));
}
