#include "alliance/members/AllianceJobChangeUi.h"

#include "engine/controls/Toggle.h"
#include "engine/text/Text.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(AllianceJobChangeUi, NameText, JobToggles, JobTexts, SureToChangeJob)
TEMPLATES(AllianceJobChangeUi, "AllianceJobChange_win")

namespace {
constexpr int kMostOfficers = 5;
}

void AllianceJobChangeUi::InitUIData(const Values& parameters) {
    info = parameters[0].As<AllianceModel::Member>();
    NameText->SetText(LocalizationMgr::GetTextForKey("League.AdjustPosition",
                                                     {info->name, AllianceModel::GetAllianceJob(info->position)}));
    const int officers = Model<AllianceModel>()->GetAlliancePositon3Count();
    for (int position = 0; position < static_cast<int>(JobToggles.size()); ++position) {
        std::string name = AllianceModel::GetAllianceJob(position);
        if (position == AllianceModel::kOfficer) name += fmt::format(" ({}/{})", officers, kMostOfficers);
        JobTexts[position]->SetText(name);
        JobToggles[position]->SetInteractable(position == info->position || CanGive(position));
        JobToggles[position]->onChange.Add({this, [this, position](bool on) {
                                                if (on) SetThePosition(position);
                                            }});
    }
    JobToggles[std::min(info->position, AllianceModel::kOfficer)]->SetOn(true);
}

bool AllianceJobChangeUi::CanGive(int position) const {
    const auto model = Model<AllianceModel>();
    const bool hasRoom = position != AllianceModel::kOfficer || model->GetAlliancePositon3Count() < kMostOfficers;
    return position < model->GetAllianceInfo()->position && hasRoom;
}

void AllianceJobChangeUi::SetThePosition(int position) { currentPos = position; }

void AllianceJobChangeUi::SureToChangeJob() {
    if (currentPos == info->position) return CloseImmediate(false);
    const bool isHigher = currentPos > info->position;
    AllianceModel::SetAlliancePosition(info->playerUid, currentPos,
                                       {this, [this, isHigher] {
                                            UIManager::ShowNoticeByLangueKey(
                                                isHigher ? "League.AscensionPosition" : "League.ReducePosition",
                                                {info->name, AllianceModel::GetAllianceJob(currentPos)});
                                            CloseImmediate(false);
                                        }});
}
