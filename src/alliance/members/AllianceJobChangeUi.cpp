/*
 * Shows the ranks as toggles, keeps track of the choice and sends it once confirmed. InitUIData
 * stores the member and whether there is room for another officer. The toggles then report to
 * SetThePosition, which either takes the rank into currentPos or lets ShowChoice bring back the
 * previous one. SureToChangeJob sends only currentPos, so a rank that was turned down isn't sent.
 */
#include "alliance/members/AllianceJobChangeUi.h"

#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "rules/AllianceRules.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(AllianceJobChangeUi, NameText, JobToggles, JobTexts, TogglePos0, TogglePos1, TogglePos2, TogglePos3,
     SureToChangeJob)

void AllianceJobChangeUi::InitUIData(const Values& parameters) {
    info = parameters[0].As<AllianceModel::Member>();
    NameText->SetText(LocalizationMgr::GetTextForKey("League.AdjustPosition",
                                                     {info->name, AllianceModel::GetAllianceJob(info->position)}));
    const auto model = Model<AllianceModel>();
    const int officers = model->GetAlliancePositon3Count();
    isNotMax = officers < kMaxOfficers;
    for (int position = 0; position < std::ssize(JobToggles); ++position) {
        JobTexts[position]->SetText(AllianceModel::GetAllianceJob(position));
        // Only the officer's rank is limited in number; the others have room regardless of
        // isNotMax.
        const bool hasRoom = isNotMax || position != AllianceModel::kOfficer;
        // A player may only give ranks below his own: with position 3, the test leaves 0, 1 and 2,
        // as far as hasRoom permits.
        UIManager::SetButtonInteractable(&JobToggles[position]->Owner(),
                                         hasRoom && position < model->GetAllianceInfo()->position);
    }
    const std::string count = OvrenUtils::GetStringWithSpecialColor(OvrenUtils::OutOf(officers, kMaxOfficers),
                                                                    isNotMax ? "FFFFFF" : "FF0000");
    // Replaces the plain label from the loop above, so it has to come after the loop.
    JobTexts[AllianceModel::kOfficer]->SetText(
        Word("UI.TextAndRest", {AllianceModel::GetAllianceJob(AllianceModel::kOfficer),
                                Word(isNotMax ? "UI.BracketsBehind" : "League.PositionFull", {count})}));
    currentPos = info->position;
    ShowChoice();
}

// A rank above kOfficer is shown on the officer's toggle, which keeps the index within the
// toggles.
void AllianceJobChangeUi::ShowChoice() { JobToggles[std::min(currentPos, AllianceModel::kOfficer)]->SetOn(true); }

void AllianceJobChangeUi::SetThePosition(int position, bool on) {
    // Ignores the toggle that is switched off, and the one that ShowChoice itself switches on,
    // because its rank is already the choice.
    if (!on || position == std::min(currentPos, AllianceModel::kOfficer)) return;
    // The member's present rank stays allowed even if the officers are full, so the player can
    // return to it after trying another.
    const bool isOther = position != info->position;
    const bool isFull = isOther && position == AllianceModel::kOfficer && !isNotMax;
    const bool isTooHigh = isOther && position >= Model<AllianceModel>()->GetAllianceInfo()->position;
    if (!isFull && !isTooHigh) {
        currentPos = position;
        return;
    }
    // A full rank needs no notice, because its label already says so.
    if (!isFull) UIManager::ShowNoticeByLangueKey("League.InsufficientPermissions");
    // The tapped rank isn't allowed. Selects the previous choice again, but only after the toggle group has finished
    // switching.
    CallAfter(0, &AllianceJobChangeUi::ShowChoice);
}

void AllianceJobChangeUi::SureToChangeJob() {
    if (currentPos == info->position) return;
    const char* news = currentPos < info->position ? "League.ReducePosition" : "League.AscensionPosition";
    const Values words{info->name, AllianceModel::GetAllianceJob(currentPos)};
    // The handle lets the notice appear even if the window is gone by then; only the closing
    // depends on the window.
    AllianceModel::SetAlliancePosition(info->playerUid, currentPos, [self = Handle(this), news, words] {
        UIManager::ShowNoticeByLangueKey(news, words);
        if (self) self->CloseImmediate(false);
    });
}
