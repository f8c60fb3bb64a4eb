#include "ui/widgets/ReuseGridLayoutGroup.h"

#include "engine/canvas/GridLayout.h"
#include "engine/canvas/SizeFitter.h"
#include "engine/canvas/UIRect.h"
#include "engine/controls/ScrollView.h"

BIND(ReuseGridLayoutGroup, Factor, loop, UseCenterOnChild, springback_factor, OnLeft, OnRight)

namespace {

constexpr float kThird = 1 / 3.0f;  // a drag that far turns the page
constexpr float kThere = 0.005f;    // pages

int Wrapped(int number, int count) { return ((number % count) + count) % count; }

}  // namespace

void ReuseGridLayoutGroup::Init(int count, float ratio) {
    if (cells_.empty()) FindCells();
    amount = count;
    cellSize_ = templateSize_ * ratio;
    for (Cell& cell : cells_) cell.place.reset();
    if (!loop) Owner().Rect()->SetWidth(static_cast<float>(amount) * (cellSize_.x + spacing_.x) - spacing_.x);
}

void ReuseGridLayoutGroup::FindCells() {
    for (const SceneObject* child : Owner().Children()) cells_.push_back({child->Rect(), {}});
    const auto grid = GetComponent<GridLayout>();
    templateSize_ = grid->CellSize();
    spacing_ = grid->Spacing();
    grid->SetEnabled(false);
    if (const auto fitter = GetComponent<SizeFitter>()) fitter->SetEnabled(false);
    scrollRect = GetComponentInParents<ScrollView>();
    if (scrollRect) scrollRect->movement = loop ? ScrollView::Movement::Unrestricted : ScrollView::Movement::Clamped;
}

// ---- Where it stands ----

float ReuseGridLayoutGroup::Place() const { return -Owner().Rect()->AnchoredPosition().x / (cellSize_.x + spacing_.x); }

void ReuseGridLayoutGroup::SetPlace(float place) {
    UIRect& rect = *Owner().Rect();
    rect.SetAnchoredPosition({-place * (cellSize_.x + spacing_.x), rect.AnchoredPosition().y});
}

void ReuseGridLayoutGroup::SetStartIndex(int index, float speed, bool isGliding,
                                         Delegate<void(Handle<SceneObject>)> callback, int minIndex, int maxIndex) {
    limitMin = static_cast<float>(minIndex);
    limitMax = static_cast<float>(maxIndex);
    start_cb = std::move(callback);
    const auto place = static_cast<float>(std::min(index, amount));
    isGliding ? GoTo(place, speed) : SetPlace(place);
}

Handle<SceneObject> ReuseGridLayoutGroup::GetCenterObject() const {
    const int place = static_cast<int>(std::round(Place()));
    for (const Cell& cell : cells_)
        if (cell.place == place) return &cell.rect->Owner();
    return nullptr;
}

void ReuseGridLayoutGroup::GoTo(float place, float speed) {
    if (scrollRect) scrollRect->StopMovement();
    goal_ = std::clamp(place, limitMin, limitMax);
    if (!loop) goal_ = std::clamp(*goal_, 0.0f, static_cast<float>(std::max(amount - 1, 0)));
    speed_ = speed;
}

void ReuseGridLayoutGroup::Turn(int pages) {
    if (UseCenterOnChild && !isDrag)
        GoTo(std::round(goal_.value_or(Place())) + static_cast<float>(pages), springback_factor);
}

void ReuseGridLayoutGroup::OnLateFrame() {
    if (cells_.empty() || amount == 0) return;
    const bool wasDrag = std::exchange(isDrag, scrollRect && scrollRect->IsDragged());
    if (isDrag) goal_.reset();
    if (isDrag && !wasDrag) dragBegin_ = Place();
    if (wasDrag && !isDrag && UseCenterOnChild)
        GoTo(std::round(Place() + std::copysign(kThird, Place() - dragBegin_)), springback_factor);

    float place = std::clamp(Place(), limitMin, limitMax);
    if (goal_) place = Lerp(place, *goal_, speed_ * Clock::DeltaTime());
    if (goal_ && std::abs(place - *goal_) < kThere) place = *std::exchange(goal_, std::nullopt);
    if (place != Place()) SetPlace(place);
    UpdateChildren();
    if (start_cb && !goal_) std::exchange(start_cb, {})(GetCenterObject());
}

// ---- Its cells ----

void ReuseGridLayoutGroup::UpdateChildren() {
    const int count = static_cast<int>(cells_.size()), first = static_cast<int>(std::floor(Place())) - 1;
    if (amount == 0) return;
    for (int place = first; place < first + count; ++place)
        if (Cell& cell = cells_[Wrapped(place, count)]; cell.place != place) Show(cell, place);
}

void ReuseGridLayoutGroup::Show(Cell& cell, int place) {
    cell.place = place;
    const bool isPage = loop || (place >= 0 && place < amount);
    cell.rect->Owner().SetActive(isPage);
    if (!isPage) return;
    cell.rect->PlaceAtEdge(Axis::Horizontal, static_cast<float>(place) * (cellSize_.x + spacing_.x), cellSize_.x);
    cell.rect->PlaceAtEdge(Axis::Vertical, 0, cellSize_.y);
    updateChildrenCallback(Wrapped(place, amount), &cell.rect->Owner());
}
