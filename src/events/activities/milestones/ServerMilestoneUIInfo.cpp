/*
 * Lays the milestones out side by side in the order of their open rank and plays the opening of
 * the scroll around them. InitUIData fills the list, brings the milestone that matters into view
 * and draws the closed scroll; after startDelayTime a flag lets OnFrame unroll it step by step.
 * OnFrame also compares the list's position with that of the frame before, so that the pictures
 * follow when the list moves.
 */
#include "events/activities/milestones/ServerMilestoneUIInfo.h"

#include "engine/canvas/RawImage.h"
#include "events/activities/milestones/MilestoneModel.h"
#include "events/activities/milestones/ServerMilestoneCell.h"
#include "net/ModelManager.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(ServerMilestoneUIInfo, scrollRect, maskTrans, autoTrans, leftTrans, rightTrans, leftRawImage, rightRawImage,
     centerRawImage, startWidth, startDelayTime, timescale, delta, scrollSpeed)

namespace {

constexpr float kRolledUp = 73;  // distance of each roller from the scroll's middle while the scroll is closed
// In canvas units. If the list seems to have moved farther within a frame, a cell has only been reused at its other
// end, and the scroll's pictures don't follow.
constexpr float kLongestGlide = 200;

std::vector<Ref<Ovren::GDS::Milepost>> MilestonesInOrder() {
    std::vector<Ref<Ovren::GDS::Milepost>> rows;
    for (const auto& [id, row] : MilepostManager::Instance()->GetAllDataDict()) rows.push_back(row);
    // Rows of equal rank keep the order of the dictionary, so an index found by
    // ScrollToWhatMatters fits the cells that InitUIData filled.
    std::ranges::stable_sort(rows, {}, [](const auto& row) { return row->GetOpenRank(); });
    return rows;
}

}  // namespace

void ServerMilestoneUIInfo::InitUIData(const Values& /*parameters*/) {
    const auto model = Model<MilestoneModel>();
    model->InitData();
    scrollRect->RegisterHandler({this, &ServerMilestoneUIInfo::OnItemSelect});
    // The rollers' places in the layout are where they end up, so they must be read before
    // ShowUnrolled(0) moves them.
    leftEndVector = leftTrans->LocalPosition();
    rightEndVector = rightTrans->LocalPosition();
    model->GetMilestoneList();
    FillCells(scrollRect, MilestonesInOrder());
    // Without this, the first OnFrame would take the list's whole distance from 0 as a movement.
    offset = ListPosition();
    ScrollToWhatMatters();
    ShowUnrolled(0);
    CallAfter(startDelayTime, &ServerMilestoneUIInfo::BeginToUnroll);
}

void ServerMilestoneUIInfo::ScrollToWhatMatters() {
    const auto model = Model<MilestoneModel>();
    // An award rank of -1 falls back to the current rank. If no row has the target rank, the list
    // stays where it is.
    const int target = model->GetAwardOpenRank() != -1 ? model->GetAwardOpenRank() : model->GetCurOpenRank();
    const auto rows = MilestonesInOrder();
    const auto found = std::ranges::find(rows, target, [](const auto& row) { return row->GetOpenRank(); });
    if (found != rows.end())
        scrollRect->SrollToCell(static_cast<int>(found - rows.begin()), static_cast<float>(scrollSpeed), true);
}

void ServerMilestoneUIInfo::OnItemSelect(Handle<BaseItemData> cell) {
    Model<MilestoneModel>()->GetMilestoneAward(Cast<ServerMilestoneCell>(cell)->milepost->GetId());
}

void ServerMilestoneUIInfo::BeginToUnroll() { IsOpenAnimation = true; }

float ServerMilestoneUIInfo::ListPosition() const {
    return scrollRect->Owner().FindChild("content")->LocalPosition().x;
}

void ServerMilestoneUIInfo::OnFrame() {
    // The exchange stores the new position and returns the old one: a list that goes from 100 to
    // 85 has moved by -15.
    const float x = ListPosition(), moved = x - std::exchange(offset, x);
    if (moved != 0 && std::abs(moved) < kLongestGlide) {
        shift_ += moved * delta;
        TurnRollers(shift_, shift_);
        centerRawImage->SetUVRect({-shift_, 0, 1, 1});
    }
    if (!IsOpenAnimation) return;
    // The cap at 1 keeps a long frame from carrying the rollers past their ends. The flag drops
    // only after that last state is drawn.
    startAnimatioTime = std::min(1.0f, startAnimatioTime + Clock::DeltaTime() * timescale);
    ShowUnrolled(startAnimatioTime);
    IsOpenAnimation = startAnimatioTime < 1;
}

void ServerMilestoneUIInfo::ShowUnrolled(float part) {
    // With a startWidth of 200 and a full width of 1000, a part of 0.5 makes the mask 600 wide.
    maskTrans->SetSize({std::lerp(startWidth, autoTrans->Width(), part), autoTrans->Height()});
    leftTrans->SetLocalPosition({std::lerp(-kRolledUp, leftEndVector.x, part), leftEndVector.y, 0});
    rightTrans->SetLocalPosition({std::lerp(kRolledUp, rightEndVector.x, part), rightEndVector.y, 0});
    TurnRollers(part / 2, -part / 2);
}

void ServerMilestoneUIInfo::TurnRollers(float left, float right) {
    leftRawImage->SetUVRect({left, 0, 1, 1});
    rightRawImage->SetUVRect({right, 0, 1, 1});
}
