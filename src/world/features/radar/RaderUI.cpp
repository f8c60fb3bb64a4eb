/*
 * Lists the marches on the radar and lets the player silence the warnings, open a march's details
 * or call the alliance for help. The window rebuilds its rows whenever Change_RaderData arrives,
 * and sends that event itself after a change of the silencing. A row takes its look from the march
 * type and then refreshes its entry and countdown each second by itself.
 */
#include "world/features/radar/RaderUI.h"

#include "alliance/members/AllianceModel.h"
#include "content/AssetManager.h"
#include "core/EventName.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "player/RoleModel.h"
#include "social/chat/ChatData.h"
#include "social/chat/ChatModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIName.h"
#include "world/features/RaderModel.h"

BIND(RaderItem, photo, fillImg, Name, lv, desc, coordina, time, slider, Check_btn, CallBackTeam, CoordinaJump,
     OpenArmyDetails, CallBakupTeam)
BIND(RaderUI, scrollView, Ignore, Line, NoItem, IgnoreText, ChangeIgnoreBtn, OpenSkyScan)

namespace {

constexpr int kRadarSeesArmies = 3;  // lowest radar level that shows hostile armies
constexpr int kCallForHelp = 14;     // value of RallyType in a chat line that calls the alliance for help

struct RadarRowLook {
    std::string_view key, bar, window;
};

// Gives the text key, bar sprite and detail window for a march type. An empty window means that
// there are no details to open, as for Detect; an unknown type leaves all three empty, and
// ChangeData then shows neither text, bar nor button.
RadarRowLook RowLookOf(const Msg::RaderInfo& march) {
    switch (static_cast<RaderType>(march.raderType)) {
        case RaderType::Attack: return {"UI.AttackRaid", "Main_prs_Red", UIName::UI_TroopDetail2_win};
        case RaderType::Detect: return {"UI.SpyRaid", "Main_prs_Yellow", ""};
        case RaderType::Transport: return {"UI.TransportRaid", "Main_prs_Blue", UIName::UI_TroopDetail3_win};
        case RaderType::Support: return {"UI.DefendRaid", "Main_prs_Green", UIName::UI_SupportTroopDetail_win};
        case RaderType::Mass: return {"UI.MassAttackRaid", "Main_prs_Red", UIName::UI_TroopRallyDetail_win};
    }
    return {};
}

}  // namespace

// ---- The window ----

void RaderUI::InitUIData(const Values&) {
    AddEventHandler(EventName::Change_RaderData, &RaderUI::ReloadScrollView);
    LabelIgnoreButton();
    ReloadScrollView();
}

void RaderUI::LabelIgnoreButton() {
    IgnoreText->SetText(Word(Model<RaderModel>()->GetIsIgnore() ? "UI.CancelNeglect" : "Btn.IgnoreAll"));
}

void RaderUI::ReloadScrollView() {
    std::vector<Ref<Msg::RaderInfo>> marches;
    for (const auto& [id, march] : Model<RaderModel>()->GetRadarModelData()) marches.push_back(march);
    // The order follows needTime, the whole travel time rather than the time left. The sort is
    // stable, so marches with equal times keep the order of the model.
    std::ranges::stable_sort(marches, {}, [](const auto& march) { return march->needTime; });
    FillCells(scrollView, marches);
    NoItem->SetActive(marches.empty());
    Line->SetActive(!marches.empty());
    Ignore->SetActive(!marches.empty());
}

void RaderUI::ChangeIgnoreBtn() {
    const auto radar = Model<RaderModel>();
    // Has to read the old state, so it comes before the switch below: ending the silence resets
    // the list, beginning it clears the list.
    radar->GetIsIgnore() ? radar->ResetIgnoreList() : radar->ClearIgnoreList();
    radar->SetIsIgnore(!radar->GetIsIgnore());
    LabelIgnoreButton();
    // Sent without a value on purpose: HitMaskUI listens too, and a value that counts as true
    // would make it lift the silence that was just set.
    OvrenEventManager::SendMessage(EventName::Change_RaderData);
}

void RaderUI::OpenSkyScan() { UIManager::OpenMenuUI(UIName::UI_SkyScan); }

// ---- A row ----

void RaderItem::ChangeData(int, const Value& item) {
    raderInfo = item.Maybe<Ref<Msg::RaderInfo>>();
    // A row can be given new data or none. Stopping the timer first keeps CalTime from running on
    // an empty raderInfo.
    CancelCall(&RaderItem::CalTime);
    const bool isAttack = raderInfo && static_cast<RaderType>(raderInfo->raderType) == RaderType::Attack;
    // Help can be called only against a direct attack, and only by a member of an alliance. A row
    // without data hides the button as well.
    if (CallBackTeam) CallBackTeam->SetActive(isAttack && Model<AllianceModel>()->IsInAlliance());
    if (!raderInfo) return;

    const RadarRowLook look = RowLookOf(*raderInfo);
    desc->SetText(look.key.empty() ? "" : Word(look.key, {RaderModel::AttackType(*raderInfo)}));
    fillImg->SetSprite(look.bar.empty()
                           ? nullptr
                           : AssetManager::Instance()->LoadSpriteFromAtlas(look.bar, AssetManager::Atlas_Common));
    // Friendly marches can be opened at any radar level. A hostile one is locked at level 2 and
    // opens from level 3.
    isCanCheck = !RaderModel::IsHostile(*raderInfo) || RaderModel::GetRadarLevel() >= kRadarSeesArmies;
    Check_btn->Owner().SetActive(!look.window.empty());
    // A locked march keeps its button, but greyed out; the button disappears only if the type has
    // no detail window.
    UIManager::SetButtonInteractableWithGray(Check_btn, !isCanCheck);

    RoleModel::SetHeadImage(photo, raderInfo->photo);
    lv->SetText(Word("UI.Level", {raderInfo->playLevel}));
    Name->SetText(OvrenUtils::CovrtToALlName(raderInfo->allianceName, raderInfo->userName));
    coordina->SetText(Word("UI.LeagueCoordinate", {RaderModel::PlaceText(raderInfo->x, raderInfo->y)}));
    CallEvery(1.0, &RaderItem::CalTime);
    CalTime();
}

void RaderItem::CalTime() {
    // Replaces the row's entry with the newest one, so the jump and the details also use current
    // data.
    raderInfo = Model<RaderModel>()->Newest(raderInfo);
    const auto left = static_cast<int>(RaderModel::ArrivalOf(*raderInfo) - OvrenUtils::GetCurrentSeverTime());
    time->SetText(left < 0 ? Word("UI.NoDisplayTime") : OvrenUtils::GetHoursString(left));
    // With 150 of 600 seconds left, the bar stands at 0.75. The lower bound of 1 avoids a division
    // by zero for a needTime of 0.
    slider->SetValue(left < 0 ? 0 : 1 - static_cast<double>(left) / std::max(raderInfo->needTime, 1));
}

void RaderItem::CoordinaJump() {
    // Only the pair 0, 0 counts as an unknown place; a tile with a single 0 can still be visited.
    if (raderInfo->x != 0 || raderInfo->y != 0)
        OvrenUtils::CheckPointOfWorldMap({.x = raderInfo->x, .y = raderInfo->y});
}

void RaderItem::OpenArmyDetails() {
    const std::string_view window = RowLookOf(*raderInfo).window;
    // Repeats the conditions that ChangeData applied to the button, so a locked march or one
    // without a window opens nothing.
    if (isCanCheck && !window.empty()) UIManager::OpenMenuUI(window, {raderInfo});
}

void RaderItem::CallBakupTeam() {
    if (!Model<AllianceModel>()->IsInAlliance()) return;
    // The march is captured by value, because the row may show another one before the player
    // confirms. The coordinates sent are those of the player's own city, read at the moment of
    // confirmation.
    UIManager::OpenConfirmPopupUI({Word("Tips.UnderAttack"), 0, Word("Btn.Confirm")}, [attack = raderInfo] {
        const Msg::WPoint& home = *Model<PlayerInfoModel>()->GetPlayerInfo()->point;
        const Msg::MsgContentAllianceRally call{.RallyType = kCallForHelp,
                                                .MapType = attack->mapType,
                                                .Cid = attack->targetId,
                                                .DefenceName = attack->userName,
                                                .X = home.x,
                                                .Y = home.y};
        Model<ChatModel>()->Share(
            ChatChannelType::ChatTypeAlliance,
            {.MsgType = ChatContentType::CallBackTeam, .RallyMsg = MakeRef<Msg::MsgContentAllianceRally>(call)});
    });
}
