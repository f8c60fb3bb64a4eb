/*
 * Lays out the winners of past seasons as one flat list. Once the window has its data,
 * ProcessRankData puts a heading before the winners of each season and hands the entries to the
 * scroll list. The same cell class draws both kinds of entry, switching its two halves and its
 * height in ChangeData.
 */
#include "events/activities/contest/LoopHistoryRankUI.h"

#include "core/OvrenUtils.h"
#include "engine/canvas/LayoutElement.h"
#include "events/activities/RankBadge.h"
#include "player/RoleModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(LoopHistoryRankUI, scrollRect)
BIND(LoopHistoryRankCell, titleGo, infoGo, layoutElement, badge, pic, title, name, allianceName, score)

static constexpr float kSeasonHeight = 48, kWinnerHeight = 146;

void LoopHistoryRankUI::InitUIData(const Values& parameters) {
    rankInfos = parameters[0].As<Ref<Msg::ActHistoryRankInfo>>();
    // The data is read only when the delay has passed, so it has to stay in rankInfos until then.
    CallAfter(0.1, &LoopHistoryRankUI::ProcessRankData);
}

void LoopHistoryRankUI::ProcessRankData() {
    const auto date = [](int64_t time) { return OvrenUtils::GetFormatTime(time, "yyyy.MM.dd"); };
    std::vector<ActivityHistoryRankEntity> entityList;
    for (const auto& season : rankInfos->ranks) {
        entityList.push_back(
            {nullptr, Word("UI.TaskSeason", {season->season, date(season->startTime), date(season->endTime)})});
        for (const auto& place : season->ranks) entityList.push_back({place, ""});
    }
    FillCells(scrollRect, entityList);
}

void LoopHistoryRankCell::ChangeData(int /*index*/, const Value& item) {
    const auto entity = item.As<ActivityHistoryRankEntity>();
    // The title alone tells the two kinds apart. A winner carries an empty one, and a heading has
    // no rankInfo, so a heading without text would end in a null dereference below.
    const bool isHeading = !entity.title.empty();
    layoutElement->SetPreferredSize({-1, isHeading ? kSeasonHeight : kWinnerHeight});
    titleGo->SetActive(isHeading);
    infoGo->SetActive(!isHeading);
    if (isHeading) return title->SetText(entity.title);
    const Msg::RankInfo& info = *entity.rankInfo;
    RoleModel::SetHeadImage(pic, info.playerHead);
    name->SetText(OvrenUtils::CovrtToALlName(info.allianceShortName, info.playerName));
    allianceName->SetText(info.allianceName);
    score->SetText(OvrenUtils::GetStrForNumber(info.rankValue));
    badge->InitRankTitle(info.rank);
}
