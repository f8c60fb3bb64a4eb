/*
 * Shows one of five help pages, each tied to a toggle. The page functions serve both the toggles
 * and InitUIData, and all run through Turn, which fills the window only for the page that is
 * opened.
 */
#include "world/features/WorldHelpUI.h"

#include "content/AssetManager.h"
#include "gds/Help.h"
#include "ui/text/LocalizationMgr.h"

BIND(WorldHelpUI, Title, Desc, Icon, Tog1, Tog2, Tog3, Tog4, Tog5, WarShipHelp, CollectionHelp, EnemyHelp, UnionHelp,
     AggreGationHelp)

void WorldHelpUI::InitUIData(const Values& parameters) {
    for (const auto& tab : {Tog1, Tog2, Tog3, Tog4, Tog5}) tab->SetOn(false);
    const int page = parameters[0].Or(0);
    // At most one comparison is true: 46 opens CollectionHelp alone. The default 0 matches none,
    // so no page is filled in here.
    WarShipHelp(page == kMonsters);
    CollectionHelp(page == kGathering);
    EnemyHelp(page == kScouting);
    UnionHelp(page == kAllianceBuildings);
    AggreGationHelp(page == kRallies);
}

void WorldHelpUI::Turn(bool isOpen, const Handle<Toggle>& tab, Page page) {
    if (!isOpen) return;
    tab->SetOn(true);
    HelpDesc(page);
}

void WorldHelpUI::HelpDesc(int type) {
    const auto help = HelpManager::Instance()->GetDataByID(type);
    Icon->SetSprite(AssetManager::Instance()->LoadSprite(help->GetHelpIcon(), "UISprite/big_image/"));
    Title->SetText(Word(help->GetTitle()));
    Desc->SetText(Word(help->GetDesc()));
}
