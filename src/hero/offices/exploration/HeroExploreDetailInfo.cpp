/*
 * Fills and places the window for one exploration site, and lists the effects of all sites in
 * another window. InitUIData and RefreshDetailUi both store a site's id and screen position and
 * then call Refresh, which looks up the mission and its buff and hands them to the methods that
 * place and fill the window. The item cells register tap areas with maskManager, which OnClick
 * later asks what was hit. The list window collects the missions, and its cells turn them into
 * texts and marks.
 */
#include "hero/offices/exploration/HeroExploreDetailInfo.h"

#include "city/bag/BuffModel.h"
#include "city/bag/ItemCell.h"
#include "city/bag/ItemInfoDataCell.h"
#include "city/bag/ItemInfoEntity.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "gds/ExpeditionMission.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/campaign/GameChapter.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/EventTriggerListener.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIMaskManager.h"
#include "ui/windows/UIName.h"

BIND(HeroExploreDetailInfo, BattleName, Desc, anchor, arrowImg, bgGo, infoTransform, ItemScrollRect, maskManager,
     triggerListener, challengeBtn, OpenHeroExplore)
BIND(ExploreBuffCell, BattleName, RewardTips, Nowlevel, HadGotten)
BIND(HeroExploreBuffInfo, LoopScroll)

namespace {

// Logs an error and returns null if the mission names a buff that isn't in the table, so callers
// must check the result before use.
Ref<Ovren::GDS::BuffState> BuffOf(const Ovren::GDS::ExpeditionMission& mission) {
    const auto buff = BuffStateManager::Instance()->GetDataByID(mission.GetArchaeologyUnlock());
    if (!buff) OvrenDebug::LogError(fmt::format("{} is null in buffState", mission.GetArchaeologyUnlock()));
    return buff;
}

}  // namespace

void HeroExploreDetailInfo::InitUIData(const Values& parameters) {
    triggerListener->onPointerClick.Add(this, &HeroExploreDetailInfo::OnClick);
    position = parameters[0].As<Vector3>();
    expeditionId = parameters[1].As<int>();
    clickEvent = parameters[2].Or(UIMaskManager::OvrenUiClickEvent());
    // Refresh must come before PlayAnimation: Place puts the anchor straight onto the site, and
    // the animation then moves it back to its start and lets it glide there.
    Refresh();
    PlayAnimation();
}

void HeroExploreDetailInfo::RefreshDetailUi(const Handle<GameChapter>& node) {
    expeditionId = node->Eid();
    position = node->Owner().Position();
    Refresh();
}

void HeroExploreDetailInfo::Refresh() {
    const auto mission = ExpeditionMissionManager::Instance()->GetDataByID(expeditionId);
    const auto buff = BuffOf(*mission);
    if (!buff) return CloseImmediate(false);
    Place();
    InitCommonDatas(*mission, *buff);
    InitItemDatas(*mission);
}

void HeroExploreDetailInfo::InitCommonDatas(const Ovren::GDS::ExpeditionMission& mission,
                                            const Ovren::GDS::BuffState& buff) {
    BattleName->SetText(Word(mission.GetBattleFieldName()));
    Desc->SetText(BuffModel::TextOf(buff, buff.GetDes()));
    UIManager::SetButtonInteractable(challengeBtn, Model<ChapterModel>()->IsOpenHeroExploreObj());
}

// Places the window beside the site, so that it opens towards the middle of the screen.
void HeroExploreDetailInfo::Place() {
    // In the left half of the screen the background stands at x = -14 + 598 = 584, in the right
    // half at -14. In the upper half the body is shifted to y = -200, otherwise to 200.
    constexpr float kGap = -14, kToOtherSide = 598, kTowardsMiddle = 200;
    const bool isLeft = position.x < Screen::Width() / 2;
    const bool isHigh = position.y > Screen::Height() / 2;
    anchor->SetPosition(position);
    arrowImg->SetLocalAngles({0, isLeft ? -180 : 0, 0});
    bgGo->SetLocalPosition({kGap + (isLeft ? kToOtherSide : 0), 0, 0});
    Vector3 body = infoTransform->LocalPosition();
    body.y = isHigh ? -kTowardsMiddle : kTowardsMiddle;
    infoTransform->SetLocalPosition(body);
}

void HeroExploreDetailInfo::InitItemDatas(const Ovren::GDS::ExpeditionMission& mission) {
    std::vector<Ref<ItemInfoEntity>> finds;
    // The two lists run in parallel: item i of the first has its number at i in the second, which
    // must not be shorter.
    for (size_t i = 0; i < mission.GetDropShow().size(); ++i)
        finds.push_back(ItemInfoEntity::Of(mission.GetDropShow()[i], mission.GetDropNumShow().at(i)));
    OvrenUtils::AddItems(finds, ItemScrollRect, dropItems, "NoItemName_cell");
    // The cells change with the site, so the areas of the previous site's items must go before the
    // new ones are added; otherwise OnClick could find an item that is no longer shown.
    maskManager->ClearAllClickArea();
    for (const auto& [place, cell] : dropItems) {
        Cast<ItemCell>(cell)->MaskClickEvent = maskManager->GetClickEvent();
        maskManager->AddClickArea(cell->Owner().Rect());
    }
}

void HeroExploreDetailInfo::PlayAnimation() {
    constexpr float kSeconds = 0.2f;
    anchor->SetLocalScale(Vector3(0));
    anchor->SetPosition(uiFromLocalPosition);
    Tweener::Scale(anchor, 1, kSeconds).SetEase(Ease::OutQuart);
    Tweener::Move(anchor, position, kSeconds).SetEase(Ease::OutQuart);
}

void HeroExploreDetailInfo::OnClick() {
    const Vector2 point = Input::Current().PointerPosition();
    // Items are asked first, because the window may cover missions of the map, and a tap on an
    // item must not reach a mission behind it.
    if (const auto find = maskManager->OnClickScreen(point))
        if (const auto cell = find->GetComponent<ItemInfoDataCell>()) return cell->ClickShowTips();
    if (const auto place = clickEvent(point))
        if (const auto node = place->GetComponent<GameChapter>()) return node->OnClick();
    CloseOnlyInCode();
}

void HeroExploreDetailInfo::OpenHeroExplore() {
    // The button got its state at the last Refresh, so the unlocking is checked again at the tap.
    if (!Model<ChapterModel>()->IsOpenHeroExploreObj()) return UIManager::ShowNoticeByLangueKey("Balloon.LockUnlocked");
    CloseOnlyInCode();
    UIManager::OpenMenuUI(UIName::UI_HeroExplore);
}

void ExploreBuffCell::ChangeData(int, const Value& item) {
    const auto mission = item.As<Ref<Ovren::GDS::ExpeditionMission>>();
    const auto buff = BuffOf(*mission);
    if (!buff) return;
    const int current = Model<ChapterModel>()->GetCurrentExpeditionId();
    BattleName->SetText(Word("UI.HeroExploreMissionName", {OvrenUtils::GetExpeditionChapterId(mission->GetID()),
                                                           Word(mission->GetBattleFieldName())}));
    const std::string& key = buff->GetBuffTypeSimpleName();
    RewardTips->SetText(key == "na" ? Word("UI.HeroExploration1.10") : BuffModel::TextOf(*buff, key));
    // For a site whose next chapter is 5, Nowlevel is on exactly while the current expedition id
    // is 5. HadGotten needs an id of 5 or more and also the buff in the server's list, which may
    // still be null.
    Nowlevel->SetActive(current == mission->GetNextChapter());
    const auto list = Model<HeroModel>()->GetArchaeologysTaskList();
    const auto isThisOne = [&](const auto& held) { return held->Id == buff->GetEffect().at(0).at(0); };
    HadGotten->SetActive(current >= mission->GetNextChapter() && list && std::ranges::any_of(list->Buffs, isThisOne));
}

void HeroExploreBuffInfo::InitUIData(const Values&) {
    std::vector<Ref<Ovren::GDS::ExpeditionMission>> places;
    for (const auto& [id, mission] : ExpeditionMissionManager::Instance()->GetAllDataDict())
        if (mission->GetType() == ExpeditionMissionType::HeroArchaeology) places.push_back(mission);
    // Sites with the same next chapter keep the order in which the table gave them.
    std::ranges::stable_sort(places, {}, [](const auto& mission) { return mission->GetNextChapter(); });
    FillCells(LoopScroll, places);
}
