#include "alliance/members/joining/AllianceCreateUiInfo.h"

#include "alliance/members/AllianceModel.h"
#include "city/screen/ResourceModel.h"
#include "core/OvrenUtils.h"
#include "engine/controls/InputField.h"
#include "engine/text/Text.h"
#include "engine/text/Unicode.h"
#include "gds/ServerConfig.h"
#include "net/AskServer.h"
#include "net/ModelManager.h"
#include "protocol/RouteName.h"
#include "social/chat/BlockWordsManager.h"
#include "ui/windows/UIManager.h"

BIND(AllianceCreateUiInfo, NameField, InputShortField, CreatCostText, CreatAlliance)
TEMPLATES(AllianceCreateUiInfo, "CreateAlliance_win")

namespace {

constexpr size_t kShortest = 4, kLongest = 14, kTag = 3;

bool IsGoodName(const std::string& name) {
    std::string reason;
    return BlockWordsManager::Instance()->VerifyName(name, reason);
}

void OpenAlliance(bool closeNow = true) {
    UIManager::CloseAllUi(closeNow);
    UIManager::OpenMenuUI(UIName::UI_Alliance);
}

// He may have been accepted somewhere since the window opened.
bool LeadToHisAlliance(bool closeNow) {
    if (!Model<AllianceModel>()->IsInAlliance()) return false;
    UIManager::ShowNoticeByLangueKey("Tips.HaveJoinLeague");
    OpenAlliance(closeNow);
    return true;
}

}  // namespace

void AllianceCreateUiInfo::InitUIData(const Values&) {
    costNeed = ServerConfigManager::Instance()->GetCreatLeagueCostDiamondNum();
    CreatCostText->SetText(ResourceModel::GetMoneyTxt(costNeed));
}

std::string AllianceCreateUiInfo::FindMistake() const {
    const std::string &name = NameField->GetText(), &tag = InputShortField->GetText();
    const size_t length = ToUtf16(name).size();
    if (!IsGoodName(name)) return "UI.InputError";
    if (length < kShortest || length > kLongest) return "Balloon.AllianceNameTips";
    if (!IsGoodName(tag)) return "UI.InputError";
    return ToUtf16(tag).size() == kTag ? "" : "Balloon.AllianceAbbreviationTips";
}

void AllianceCreateUiInfo::CreatAlliance() {
    if (const std::string mistake = FindMistake(); !mistake.empty()) return UIManager::ShowNoticeByLangueKey(mistake);
    if (LeadToHisAlliance(/*closeNow=*/false)) return;
    OvrenUtils::OpenPurchaseUi(costNeed, {this, &AllianceCreateUiInfo::CreatNow});
}

void AllianceCreateUiInfo::CreatNow() {
    if (LeadToHisAlliance(/*closeNow=*/true)) return;
    const Msg::CreateAlliance request{.name = NameField->GetText(),
                                      .logo = AllianceModel::GetDefaltLogoString(),
                                      .shortName = InputShortField->GetText()};
    AskOnce<Msg::CreateAllianceResult>(RouteName::CreateAlliance, request, [](const Msg::CreateAllianceResult& answer) {
        answer.errorCode < 1 ? OpenAlliance() : OvrenUtils::ErrorCodeShow(answer.errorCode);
    });
}
