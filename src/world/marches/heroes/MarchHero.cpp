#include "world/marches/heroes/MarchHero.h"

#include "core/OvrenEventManager.h"
#include "hero/roster/HeroItemBaseInfoShow.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"
#include "world/marches/dispatch/WorldMarchContainer.h"

BIND(MarchHero, IsCanOperate, heroGo, face, OnClickAdd, OnClickCancle)

void MarchHero::SetHero(const Ref<HeroData>& heroData) {
    HeroDataInfo = heroData;
    heroData ? AddHero() : CancleHero();
}

void MarchHero::AddHero() {
    heroGo->SetActive(true);
    face->SetItem(mIndex, HeroDataInfo);
}

void MarchHero::CancleHero() {
    if (IsCanOperate) heroGo->SetActive(false);
}

void MarchHero::OnClickAdd() {
    if (Model<HeroModel>()->GetOwnHeroIds().empty()) return UIManager::ShowNoticeByLangueKey("UI.NoHeroToSelect");
    if (IsCanOperate) UIManager::OpenMenuUI(UIName::UI_MarchHeroChoose, {mIndex});
}

void MarchHero::OnClickCancle() {
    if (!IsCanOperate) return;
    SetHero(nullptr);
    WorldMarchContainer::Instance()->SetHeroId(mIndex, 0);
    OvrenEventManager::SendMessage(EventName::MarchHero_Update);
}
