#include "alliance/members/AllianceNoticeEditUi.h"

#include "alliance/members/AllianceModel.h"
#include "engine/controls/InputField.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "social/chat/BlockWordsManager.h"

BIND(AllianceNoticeEditUi, NoticeInputField, ReleaseNotice)

void AllianceNoticeEditUi::InitUIData(const Values&) {
    NoticeInputField->SetText(Model<AllianceModel>()->GetAllianceInfo()->announcement);
}

void AllianceNoticeEditUi::ReleaseNotice() {
    const std::string& text = NoticeInputField->GetText();
    if (text.empty() || text == Model<AllianceModel>()->GetAllianceInfo()->announcement) return;
    SendOrder(Msg::ModifyAnnouncement{.announcement = BlockWordsManager::Instance()->ConvertToFilterWords(text)},
              {this, [this] { CloseImmediate(false); }});
}
