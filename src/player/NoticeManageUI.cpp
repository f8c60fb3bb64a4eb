#include "player/NoticeManageUI.h"

#include "alliance/members/AllianceModel.h"
#include "city/screen/ResourceModel.h"
#include "content/AssetManager.h"
#include "core/OvrenEventManager.h"
#include "engine/controls/ScrollView.h"
#include "events/tasks/TaskModel.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "player/NoticeItemUI.h"
#include "player/NoticeModel.h"
#include "rules/OwnNoticeId.h"
#include "social/mail/MailModel.h"
#include "ui/text/LocalizationMgr.h"

BIND(NoticeManageUI, list_content, content, collectBtn, OnClickCollect)

// Lists the notices. Selects the first one that has to be shown without a tap; if there is none, the most important
// one.
void NoticeManageUI::InitUIData(const Values&) {
    content->SetText("");
    const auto& notices = Model<NoticeModel>()->GetNotices();
    if (notices.empty()) return;
    auto first = std::find_if(notices.begin(), notices.end(), [](const auto& item) { return item->needForce; });
    if (first == notices.end()) first = notices.begin();
    const auto row = AssetManager::Instance()->LoadPrefab("NoticeInGame_cell");
    for (const auto& item : notices) {
        const auto cell = row->Instantiate(list_content)->GetComponent<NoticeItemUI>();
        cell->Init(item, {this, &NoticeManageUI::SelectItem}, item == *first);
        hasRedItem |= Model<NoticeModel>()->HasRedPoint(*item);
    }
}

void NoticeManageUI::OnClosedByPlayer() {
    if (hasRedItem) OvrenEventManager::SendMessage(EventName::Notice_Change);
}

void NoticeManageUI::SelectItem(const Ref<NoticeInGame>& item) {
    const bool isGreeting = item->notice->id == OwnNoticeId::WhileAway;
    std::string plan = isGreeting ? Model<TaskModel>()->DescribeNextGoal() : "";
    // The plan follows the first news of the night, because the end of a long greeting is below the window's edge.
    std::string text = item->notice->content;
    if (!plan.empty()) {
        plan = "\n\n" + Word("Notice.Plan", {plan});
        const std::string week = Model<TaskModel>()->DescribeGoalOfWeek();
        if (!week.empty()) plan += "\n" + Word("Notice.Plan.Week", {week});
        const size_t news = std::min(text.find("\n\n"), text.size());
        text.insert(std::min(text.find("\n\n", news + 1), text.size()), plan);
    }
    content->SetText(text);
    const auto& mines = Model<ResourceModel>()->GetResProducts();
    collectBtn->SetActive(isGreeting && std::ranges::any_of(mines, [](const auto& mine) { return mine.second >= 1; }));
    if (const auto scroll = content->GetComponentInParents<ScrollView>()) scroll->StopMovement();
}

void NoticeManageUI::OnClickCollect() {
    if (TellWithoutConnection()) return;  // shows one notice, not one for each request
    CloseUI();
    Model<ResourceModel>()->ClickCollectAll();
    Model<MailModel>()->GetItemsOfAllMails();
    const auto alliance = Model<AllianceModel>();
    if (alliance->IsContainsPoint(AllianceRedPointType::Gifts)) alliance->GetAllGift({});
    if (alliance->IsContainsPoint(AllianceRedPointType::Help)) alliance->AllianceHelpAll({});
}
