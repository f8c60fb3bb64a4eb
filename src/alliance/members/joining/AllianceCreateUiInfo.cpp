#include "alliance/members/joining/AllianceCreateUiInfo.h"

#include "alliance/members/AllianceModel.h"
#include "city/screen/ResourceModel.h"
#include "core/OvrenUtils.h"
#include "engine/controls/InputField.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "rules/NameRules.h"
#include "social/chat/BlockWordsManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(AllianceCreateUiInfo, NameField, InputShortField, nameHint, tagHint, CreatCostText, CreatAlliance)

namespace {

// Returns the shortest and longest length of an alliance's name and the length of its tag, as parameters of texts.
Values Lengths() { return {NameRules::kOfAlliance.least, NameRules::kOfAlliance.most, NameRules::kLengthOfTag}; }

bool IsGoodName(const std::string& name) {
    std::string reason;
    return BlockWordsManager::Instance()->VerifyName(name, reason);
}

void OpenAlliance(bool closeNow = true) {
    UIManager::CloseAllUi(closeNow);
    UIManager::OpenMenuUI(UIName::UI_Alliance);
}

// If an alliance has accepted the player while this window was open, opens the window of that alliance and returns
// true.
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
    NameField->characterLimit = NameRules::kOfAlliance.most;
    InputShortField->characterLimit = NameRules::kLengthOfTag;
    nameHint->SetText(Word("UI.NameLength", Lengths()));
    tagHint->SetText(Word("Balloon.AllianceAbbreviationTips", Lengths()));
}

std::string AllianceCreateUiInfo::FindMistake() const {
    const std::string &name = NameField->GetText(), &tag = InputShortField->GetText();
    if (!IsGoodName(name)) return "UI.InputError";
    if (!NameRules::kOfAlliance.Fits(name)) return "Balloon.AllianceNameTips";
    if (!IsGoodName(tag)) return "UI.InputError";
    return std::ssize(ToUtf16(tag)) == NameRules::kLengthOfTag ? "" : "Balloon.AllianceAbbreviationTips";
}

void AllianceCreateUiInfo::CreatAlliance() {
    if (const std::string mistake = FindMistake(); !mistake.empty())
        return UIManager::ShowNoticeByLangueKey(mistake, Lengths());
    if (LeadToHisAlliance(/*closeNow=*/false)) return;
    OvrenUtils::OpenPurchaseUi(costNeed, {this, &AllianceCreateUiInfo::CreatNow});
}

void AllianceCreateUiInfo::CreatNow() {
    if (LeadToHisAlliance(/*closeNow=*/true)) return;
    const Msg::CreateAlliance request{.name = NameField->GetText(),
                                      .logo = AllianceModel::GetDefaltLogoString(),
                                      .shortName = InputShortField->GetText()};
    SendUnlessPending<Msg::CreateAllianceResult>(request, [](const Msg::CreateAllianceResult& answer) {
        answer.errorCode < 1 ? OpenAlliance() : OvrenUtils::ErrorCodeShow(answer.errorCode);
    });
}
