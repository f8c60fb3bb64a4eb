/*
 * Sets up the coronation scene from the king's name, and gives the figure on the throne a fitting
 * head. If the player is king, the portrait is known at once. Otherwise the scene starts with
 * portrait 0, and ShowLeader replaces the head after the alliance's members have arrived. The
 * scene must be shown before its object is fetched, since the flags and `heads` are found inside
 * it.
 */
#include "alliance/kingdom/castles/CoronationUI.h"

#include "alliance/members/AllianceLogoImageGroup.h"
#include "alliance/members/AllianceModel.h"
#include "content/AssetManager.h"
#include "gds/HeadIcon.h"
#include "gds/HeroNew.h"
#include "gds/ModelShowParameter.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(CoronationUI, kingName, meaning, logo)

void CoronationUI::InitUIData(const Values& parameters) {
    const auto king = parameters[0].As<std::string>();
    const auto& player = Model<PlayerInfoModel>()->GetPlayerInfo();
    const auto& alliance = Model<AllianceModel>()->GetAllianceInfo();
    const bool isOwn = king == player->name;
    kingName->SetText(king);
    meaning->SetText(Word(isOwn ? "UI.YouAreKing" : "UI.AllyIsKing"));
    UIManager::ShowWorldModel("Coronation", AssetManager::Platform_Model_Path, 2);
    UIManager::ResetModelCamera(0, 2.2f, -18.3f, 33.5f);
    const auto court = UIManager::GetWorldModelObject();
    if (alliance) {
        logo->InitLogo(alliance->logo);
        AllianceLogoImageGroup::PaintFlags(*court, alliance->logo);
    }
    heads = court->FindInside("heads");
    ShowHead(isOwn ? player->HeadId : 0);
    if (alliance && !isOwn) Model<AllianceModel>()->AskMembers(alliance->allianceId, {this, &CoronationUI::ShowLeader});
}

void CoronationUI::ShowLeader() {
    // Finds the king by the text in kingName, so that text must stay the bare name. Without a
    // match the first head remains.
    for (const auto& member : Model<AllianceModel>()->GetMembers())
        if (member->name == kingName->GetText()) ShowHead(member->headIconId);
}

void CoronationUI::ShowHead(int portrait) {
    if (!heads) return;
    const auto row = HeadIconManager::Instance()->GetDataByID(portrait);
    const auto hero = row ? HeroNewManager::Instance()->GetDataByID(row->GetUnLockHeroIcon()) : nullptr;
    if (hero) {
        const auto look = ModelShowParameterManager::Instance()->GetDataByID(hero->GetModelID());
        const auto figure = AssetManager::Instance()
                                ->LoadPrefab(look->GetModel(), AssetManager::Lanceguard_Model_Path)
                                ->Instantiate(heads->Parent());
        // The head moves out of the hero's figure before DestroyNow, which would otherwise destroy
        // it too. It becomes a sibling of `heads`, so the loop below doesn't touch it.
        const auto head = figure->FindInside("head");
        head->SetParent(heads->Parent());
        head->SetLocalAngles(Vector3(0));
        head->SetLocalScale(Vector3(1.05f));  // the crown has one size
        figure->DestroyNow();
    }
    const std::string name = row ? row->GetHeadIconName() : "";
    bool isFound = bool(hero);
    // Shows the first child whose name begins the icon's name: for the icon "abc", a child "a"
    // wins over a later "ab". A hero's head sets `isFound` beforehand, which hides all the
    // children.
    for (SceneObject* head : heads->Children()) {
        head->SetActive(!isFound && name.starts_with(head->Name()));
        isFound |= head->IsActive();
    }
    if (!isFound) heads->Children().front()->SetActive(true);
}

void CoronationUI::OnExit() {
    UIManager::DestroyWorldModel();
    BaseUI::OnExit();
}
