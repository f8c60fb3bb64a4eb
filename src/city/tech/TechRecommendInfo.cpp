#include "city/tech/TechRecommendInfo.h"

#include "content/AssetManager.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(TechRecommendInfo, Icon, TechGroupNameText, NameText, DescText, TechLevelText, Research, SpeddUp)

static void ShowIfThere(const Handle<Text>& place, const std::string& text) {
    if (place) place->SetText(text);
}

void TechRecommendInfo::Init(int techid, Action action) {
    mAction = std::move(action);
    tech = LibiaryTechManager::Instance()->GetDataByID(techid);
    if (!tech) return;
    const int level = Model<TechModel>()->GetCurrentTechLevelById(techid);
    ShowIfThere(TechGroupNameText, TechModel::GetTechGroupName(tech->GetType()));
    ShowIfThere(NameText, Word(tech->GetLibiaryTechName()));
    ShowIfThere(DescText, Word(tech->GetLibiaryTechDesc()));
    ShowIfThere(TechLevelText, OvrenUtils::OutOf(level, TechModel::GetMaxLevel(*tech)));
    if (!Icon) return;
    Icon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(tech->GetIcon(), AssetManager::Atlas_Tech));
    UIManager::SetImageGray(Icon, level < 1);
}

void TechRecommendInfo::SetNotCurrentLevel(int level) { ShowIfThere(TechLevelText, Word("UI.Level", {level})); }

void TechRecommendInfo::Research() {
    const Action action = mAction;  // a copy, because the call may replace mAction
    action(tech ? tech->GetType() : 0, tech ? tech->GetID() : 0);
}

void TechRecommendInfo::SpeddUp() {
    const auto way = Model<TechModel>()->SpeedUpResearch();
    if (way == TechModel::SpeedUp::Nothing || way == TechModel::SpeedUp::Allies)
        OvrenEventManager::SendMessage(EventName::Refresh_TechItem, tech ? tech->GetID() : 0);
}
