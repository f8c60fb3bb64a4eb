#include "hero/recruit/SecDaySendHeroUiInfo.h"

#include "city/bag/ItemInfoDataCell.h"
#include "city/bag/ItemInfoEntity.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/UIRect.h"
#include "engine/controls/Button.h"
#include "engine/text/Text.h"
#include "gds/ServerConfig.h"
#include "hero/recruit/SecondDayModel.h"
#include "hero/roster/HeroModel.h"
#include "hero/roster/HeroSkillIcons.h"
#include "msg/common.h"
#include "net/AskServer.h"
#include "net/ModelManager.h"
#include "protocol/RouteName.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/AttributeTipsMask.h"
#include "ui/windows/UIManager.h"

BIND(SecDaySendHeroUiInfo, heroName, LeftTime, heroIcon, JobImage, BtnObj, items, Skills, dutyTips, GetSecDayReward,
     ShowGrowType)
TEMPLATES(SecDaySendHeroUiInfo, "SecDaySendHero_win")

void SecDaySendHeroUiInfo::InitUIData(const Values&) {
    const auto hero = Model<HeroModel>()->GetHeroDataForId(ServerConfigManager::Instance()->GetSecondDayLandingShow());
    heroName->SetText(hero->GetHeroNameWithQuality());
    heroIcon->SetSprite(hero->GetIcon());
    JobImage->SetSprite(hero->GetDutyIcon());
    Skills->Show(*hero);
    dutyTips->TipId = hero->gdsHero->GetGrowthTypeTips();
    JobImage->GetComponentInParents<UIMaskManager>()->AddClickArea(JobImage->Owner().Rect());
    FillCells(items, SecondDayModel::GetGift());
    ShowSecondTime();
    CallEvery(1, &SecDaySendHeroUiInfo::ShowSecondTime, 1);
}

void SecDaySendHeroUiInfo::ShowGrowType() {
    if (dutyTips->TipId > 0) dutyTips->OnClick();
}

void SecDaySendHeroUiInfo::ShowSecondTime() {
    const int64_t left = Model<SecondDayModel>()->GetTimeLeft();
    UIManager::SetButtonInteractable(BtnObj, left <= 0);
    LeftTime->SetText(left > 0 ? LocalizationMgr::GetTextForKey("UI.HeroRecruitmentTime", {left}) : "");
}

void SecDaySendHeroUiInfo::GetSecDayReward() {
    if (Model<SecondDayModel>()->GetTimeLeft() > 0) return UIManager::ShowNoticeByLangueKey("Tips.NotYetinTime");
    AskServer(RouteName::GetSecondDayLoginReward, Msg::GetSecondDayLoginReward{}, [] {
        UIManager::CloseAllUi();
        const auto tellStory = [] {
            UIManager::OpenMenuUI(UIName::UI_ExpeditionPlot,
                                  {ServerConfigManager::Instance()->GetHeroBackGuideText(), /*isStar=*/false, 0});
        };
        UIManager::OpenRewardsTips(SecondDayModel::GetGift(), tellStory, /*isWait=*/true);
    });
}
