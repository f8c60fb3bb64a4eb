#include "hero/campaign/ExpeditionChooseHeroCell.h"

#include "hero/campaign/ChapterModel.h"
#include "net/ModelManager.h"

BIND(ExpeditionChooseHeroCell, selectHero)

void ExpeditionChooseHeroCell::ChangeData(int index, const Value& item) {
    HeroItemBaseInfoShow::ChangeData(index, item);
    selectHero->SetActive(mHeroData && Model<ChapterModel>()->IsSelectedForHeroId(mHeroData->heroId));
}
