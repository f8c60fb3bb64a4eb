/*
 * Fills a cell with one present and keeps its countdown current. ChangeData stores the present,
 * shows its name and icon from the LeagueGift table, and starts ShowCd as a repeated call. ShowCd
 * switches between button and expired label by the server's time, and GetGift passes the stored
 * present's id to AllianceModel.
 */
#include "alliance/services/AllianceGiftCellInfo.h"

#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "gds/LeagueGift.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"

BIND(AllianceGiftCellInfo, Icon, NameText, CdText, getButton, expiredLabel, GetGift)

static std::string WithGiver(const std::string& name, const Msg::AllianceGift& gift) {
    // A present without a giver keeps its plain name; with hideName, a general text takes the
    // giver's place.
    if (gift.fromName.empty()) return name;
    const std::string giver = gift.hideName ? Word("UI.RewardConcealmentOfName") : gift.fromName;
    return Word("UI.TextAndRest", {name, Word("UI.BracketsBehind", {giver})});
}

void AllianceGiftCellInfo::ChangeData(int, const Value& item) {
    info = item.As<AllianceModel::Gift>();
    if (const auto row = LeagueGiftManager::Instance()->GetDataByID(info->cid)) {
        NameText->SetText(WithGiver(Word(row->GetName()), *info));
        if (row->GetIcon() != "na")
            Icon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(row->GetIcon(), AssetManager::Atlas_UI));
    } else {
        LogError("{}:id 不存在于LeagueGift配置中，策划改一下 ", info->cid);
    }
    // A cell can be given another present, so the earlier countdown is dropped before a new one
    // starts.
    CancelCall(&AllianceGiftCellInfo::ShowCd);
    CallEvery(1, &AllianceGiftCellInfo::ShowCd, 1);
    // Shows the right state at once, not only at the first tick.
    ShowCd();
}

void AllianceGiftCellInfo::ShowCd() {
    const int64_t left = info->endTime - OvrenUtils::GetCurrentSeverTime();
    getButton->SetActive(left > 0);
    expiredLabel->SetActive(left <= 0);
    CdText->SetText(left > 0 ? Word("UI.Countdown", {OvrenUtils::GetHoursString(static_cast<int>(left))})
                             : Word("UI.ExpiredGiftBag"));
    // An expired present can't become open again, so the ticking ends here.
    if (left <= 0) CancelCall(&AllianceGiftCellInfo::ShowCd);
}

// Opens the present and hides the button. If the present is still in the list a second later, the cell's countdown
// shows the button again.
void AllianceGiftCellInfo::GetGift() {
    getButton->SetActive(false);
    Model<AllianceModel>()->GetAllianceGift(info->giftId);
}
