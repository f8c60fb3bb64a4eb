/*
 * Lets the player edit his alliance's announcement, starting from the current text, and sends the
 * filtered result to the server. The window closes in the request's callback, not on sending.
 */
#include "alliance/AllianceNoticeEditUi.h"

#include "alliance/AllianceModel.h"
#include "engine/controls/InputField.h"
#include "net/AskServer.h"
#include "net/ModelManager.h"
#include "protocol/RouteName.h"
#include "social/BlockWordsManager.h"

BIND(AllianceNoticeEditUi, NoticeInputField, ReleaseNotice)
TEMPLATES(AllianceNoticeEditUi, "AllianceNoticeEdit_win")

void AllianceNoticeEditUi::InitUIData(const Values&) {
    NoticeInputField->SetText(Model<AllianceModel>()->GetAllianceInfo()->announcement);
}

void AllianceNoticeEditUi::ReleaseNotice() {
    const std::string& text = NoticeInputField->GetText();
    // Empty or unchanged text sends nothing and leaves the window open. The comparison takes the
    // text as typed, before the filter.
    if (text.empty() || text == Model<AllianceModel>()->GetAllianceInfo()->announcement) return;
    AskServer(RouteName::ModifyAnnouncement,
              Msg::ModifyAnnouncement{.announcement = BlockWordsManager::Instance()->ConvertToFilterWords(text)},
              {this, [this] { CloseImmediate(false); }});
}
