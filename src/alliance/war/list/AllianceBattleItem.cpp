/*
 * Shows one war in a list cell and lets the player look at it, join the rally or reinforce the
 * garrison. InitData settles whether the war is an attack, a defence or history, and that choice
 * decides the buttons, the picture and the key of the time text. For a war that still runs, the
 * timer then updates the time and the colour of the distance. The distance itself comes from the
 * page, which calls SetMinTime after InitData if IsShowDistance allows it. When the time is up,
 * the cell sends a message so that the page can ask for new data.
 */
#include "alliance/war/list/AllianceBattleItem.h"

#include "alliance/war/rally/GroupJoining.h"
#include "content/AssetManager.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/text/TimeSince.h"
#include "ui/windows/UIManager.h"
#include "world/marches/dispatch/WorldMarchContainer.h"
#include "world/model/WorldItemModel.h"

BIND(AllianceBattleItem, aRallyInfoGo, normalLeftGo, dRallyInfoGo, normalRightGo, buttons, buttonTexts, historyText,
     timeText, disText, stateImage, OnCheck, OnJoinRally, OnReinforce)

namespace {

// A side with a userCount of 0 has no team to count, so it gets the simple panel; any other gets
// the one with players and soldiers. The other panel is hidden, as a reused cell may still show
// it.
void ShowSide(const Ref<Msg::AllianceBattleTeam>& side, AllianceBattleHead& group, AllianceBattleHead& single,
              int64_t allianceId) {
    const bool isGroup = side->userCount != 0;
    group.Owner().SetActive(isGroup);
    single.Owner().SetActive(!isGroup);
    isGroup ? group.InitDataGroup(side, allianceId) : single.InitData(side);
}

bool IsLedByPlayer(const Msg::AllianceBattleTeam& side) { return Model<PlayerInfoModel>()->IsMe(side.userId); }

}  // namespace

void AllianceBattleItem::ChangeData(int, const Value&) { handlerItemData(Handle<BaseItemData>(this)); }

void AllianceBattleItem::InitData(const Ref<Msg::AllianceBattle>& battle, AllianceBattleType type, int64_t allianceId) {
    using enum AllianceBattleType;
    allianceBattle = battle;
    if (!battle) return;
    // Cells are reused, so the distance of the previous war must go. With both texts empty, the
    // old minTime has no visible effect until SetMinTime sets a new one.
    whiteDis = redDis = "";
    if (disText) disText->SetText("");
    // In the list of all wars each cell works out its own side. For alliance 7, a war with
    // attacker 7 is an attack and any other a defence, so attackType never holds the value for all
    // wars.
    if (type == AllianceBattleType_All)
        type = battle->attacker->allianceId == allianceId ? AllianceBattleType_Attack : AllianceBattleType_Defence;
    attackType = type;
    ShowSide(battle->attacker, *aRallyInfoGo, *normalLeftGo, allianceId);
    ShowSide(battle->defence, *dRallyInfoGo, *normalRightGo, allianceId);
    historyText->Owner().SetActive(type == AllianceBattleType_History);

    // Removed before the returns below, so that a cell reused for a finished war gets no more
    // ticks. It is added again only after the key of the time text has been chosen.
    OvrenTimeManager::Instance()->RemoveListener(this);
    if (type == AllianceBattleType_History) return ShowHistory(allianceId);
    if (type == AllianceBattleType_None) return;
    type == AllianceBattleType_Attack ? ShowAttack() : ShowDefence();
    OvrenTimeManager::Instance()->AddListener(this);
}

void AllianceBattleItem::ShowHistory(int64_t allianceId) {
    for (const auto& button : buttons) button->Owner().SetActive(false);
    TimeSince::Show(*historyText, allianceBattle->endTime);
    // The result is read from the side of the player's alliance: the attacker has won only with
    // kAttackerWon, the defender only with kDefenderWon, and every other value counts as a defeat.
    // If the alliance is on neither side, the picture is hidden and the text is empty.
    const int result = allianceBattle->result;
    if (allianceId == allianceBattle->attacker->allianceId) {
        ShowState("UI_Deco_AttackBar");
        timeText->SetText(Word(result == kAttackerWon ? "allianceBattle.attakWin" : "allianceBattle.attakDefeat"));
    } else if (allianceId == allianceBattle->defence->allianceId) {
        ShowState("UI_Deco_DefenseBar");
        timeText->SetText(Word(result == kDefenderWon ? "allianceBattle.defenceWin" : "allianceBattle.defencDefeat"));
    } else {
        stateImage->Owner().SetActive(false);
        timeText->SetText("");
    }
}

void AllianceBattleItem::ShowDefence() {
    const Msg::AllianceBattleTeam& ours = *allianceBattle->defence;
    // Full means no free place for a player or no room for more soldiers. A totalScore of 0 isn't
    // taken as a limit: 3 of 5 players with 0 of 0 soldiers still leaves room.
    const bool isFull =
        ours.userCount == ours.userTotalCount || (ours.soliderScore == ours.totalScore && ours.totalScore != 0);
    // The player who leads this side can't reinforce it, and a garrison without players has no
    // details to check.
    buttons[kReinforce]->Owner().SetActive(!IsLedByPlayer(ours));
    buttons[kCheck]->Owner().SetActive(ours.userCount != 0);
    buttons[kJoin]->Owner().SetActive(false);
    ShowJoining(kReinforce, isFull, "Btn.Reinforce");
    ShowState("UI_Deco_DefenseBar");
    ChooseKeyWord("allianceBattle.DefenceAttack");
}

void AllianceBattleItem::ShowAttack() {
    const Msg::AllianceBattleTeam& ours = *allianceBattle->attacker;
    buttons[kReinforce]->Owner().SetActive(false);
    buttons[kCheck]->Owner().SetActive(ours.userCount != 0);
    // Joining is possible only while the rally gathers; once it marches, the button disappears.
    buttons[kJoin]->Owner().SetActive(ours.userCount != 0 && allianceBattle->result == kWarGathers);
    ShowJoining(kJoin, ours.userCount == ours.userTotalCount || ours.soliderScore == ours.totalScore, "Btn.JoinRally");
    ShowState(ours.userTotalCount < 1 ? "UI_Deco_AttackBar" : "UI_Deco_AttackRally");
    ChooseKeyWord("allianceBattle.Attacking");
}

// Updates a button for taking part. If the player has already joined, the button looks grey, but a tap still shows a
// notice. If there is no room left, the button takes no taps.
void AllianceBattleItem::ShowJoining(Control control, bool isFull, std::string_view label) {
    buttons[control]->SetInteractable(!isFull);
    UIManager::SetButtonInteractable(buttons[control], !isFull && !allianceBattle->join);
    buttonTexts[control]->SetText(Word(allianceBattle->join ? "Btn.AlreadyJoinRally" : label));
}

void AllianceBattleItem::ShowState(std::string_view picture) {
    stateImage->Owner().SetActive(true);
    stateImage->SetSprite(AssetManager::Instance()->LoadSprite(picture, AssetManager::UISprite_Path_Bigimage));
}

void AllianceBattleItem::ChooseKeyWord(std::string_view ofMarching) {
    // An attacker with no places for a team is a single march, so it gets the marching text
    // whatever the result says. A rally gets that text only once it has set out, and a different
    // one while it gathers.
    if (allianceBattle->attacker->userTotalCount < 1 || allianceBattle->result == kWarMarches)
        keyWord = ofMarching;
    else if (allianceBattle->result == kWarGathers)
        keyWord = "allianceBattle.Rallying";
}

// ---- Time and distance

int AllianceBattleItem::Remaining() const {
    return static_cast<int>(allianceBattle->endTime - OvrenUtils::GetCurrentSeverTime());
}

void AllianceBattleItem::OvrenUpdate(float) {
    const int remaining = Remaining();
    // The text stops at 0, but the unclamped value is used below, since a negative one shows that
    // the end has passed. The message then goes out on every tick; AllianceWarUi limits how often
    // it leads to a request.
    timeText->SetText(keyWord.empty() ? "" : Word(keyWord, {OvrenUtils::GetHoursString(std::max(remaining, 0)), true}));
    if (remaining < 0) OvrenEventManager::SendMessage(EventName::AllianceBattle_MarchState_Update);
    UpdateDisColor(remaining);
}

void AllianceBattleItem::OnDisable() {
    if (const auto& timer = OvrenTimeManager::Instance()) timer->RemoveListener(this);
}

bool AllianceBattleItem::IsShowDistance() const {
    return allianceBattle && !allianceBattle->join && attackType == AllianceBattleType::AllianceBattleType_Attack;
}

void AllianceBattleItem::SetMinTime(int time, int distance) {
    // Both colours are prepared here, so that a tick only has to choose between them. The call at
    // the end shows the right one without waiting for the next tick.
    minTime = time;
    whiteDis = Word("UI.RallyDistanceKilometres", {fmt::format("<color=#ffffff>{0}</color>", distance)});
    redDis = Word("UI.RallyDistanceKilometres", {fmt::format("<color=#ff0000>{0}</color>", distance)});
    UpdateDisColor(Remaining());
}

void AllianceBattleItem::UpdateDisColor(int time) {
    // Red means that less time is left than the march takes. With a minTime of 300 the distance is
    // white at 300 seconds left and red at 299. The text is optional in the cell.
    if (disText) disText->SetText(time < minTime ? redDis : whiteDis);
}

// ---- Buttons to take part in the war

void AllianceBattleItem::OnCheck() {
    UIManager::CloseWithOutTime(false);
    const auto world = Model<WorldItemModel>();
    // A garrison is found by its place on the map, a rally by the id of its war. Other types ask
    // for nothing.
    if (attackType == AllianceBattleType::AllianceBattleType_Defence)
        world->GetGarrisonDetail(allianceBattle->defence->point, /*joint=*/false, /*jUpdate=*/false);
    else if (attackType == AllianceBattleType::AllianceBattleType_Attack)
        world->GetRallyDetail(allianceBattle->battleId, /*joint=*/false, /*jUpdate=*/false);
}

void AllianceBattleItem::OnJoinRally() {
    // The checks run before the window closes, so a refused tap leaves it open. A player who has
    // already joined gets a notice, while a rally without a team, or one the player leads, is
    // passed over silently.
    if (!WorldMarchContainer::IsRally(/*showTips=*/true)) return;
    if (allianceBattle->join) return UIManager::ShowNoticeByLangueKey("Rally.AlreadyExistInTeam");
    if (allianceBattle->attacker->userCount == 0 || IsLedByPlayer(*allianceBattle->attacker)) return;
    UIManager::CloseWithOutTime(false);
    GroupJoining::ToRally(allianceBattle->battleId);
}

void AllianceBattleItem::OnReinforce() {
    // Follows the same order as OnJoinRally, but has no check for an empty team, because a
    // garrison without players can be reinforced.
    if (!WorldMarchContainer::IsGarrison(/*showTips=*/true)) return;
    if (allianceBattle->join) return UIManager::ShowNoticeByLangueKey("Garrison.AlreadyExistInTeam");
    if (IsLedByPlayer(*allianceBattle->defence)) return;
    UIManager::CloseWithOutTime(false);
    GroupJoining::ToGarrison(allianceBattle->defence->point);
}
