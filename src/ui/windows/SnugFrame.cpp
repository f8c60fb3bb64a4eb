#include "ui/windows/SnugFrame.h"

#include "engine/canvas/UIRect.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(SnugFrame, content)

static constexpr float kLeastHeight = 420;

void SnugFrame::OnCreate() { fullHeight_ = Owner().Rect()->Height(); }

void SnugFrame::OnEnable() {
    height_ = 0;
    Owner().Rect()->SetHeight(fullHeight_);
}

void SnugFrame::OnLateFrame() {
    const float needed = std::clamp(HeightNeeded(), std::min(kLeastHeight, fullHeight_), fullHeight_);
    if (needed <= height_) return;
    height_ = needed;
    Owner().Rect()->SetHeight(height_);
}

// Only lists know how much they would like to show. Where something else grows with the window, it keeps its height.
float SnugFrame::HeightNeeded() const {
    float needed = 0, above = 0, below = 0;
    bool hasList = false;
    for (const SceneObject* child : content->Owner().Children()) {
        const UIRect* rect = child->Rect();
        if (!rect || !child->IsActive()) continue;
        const bool holdsTop = rect->AnchorMax().y == 1, holdsBottom = rect->AnchorMin().y == 0;
        if (holdsTop && holdsBottom) {
            const auto list = child->GetComponent<ScrollView>();
            const auto loop = Cast<LoopScrollRect>(list);
            const bool hasMore = loop && loop->ItemTypeEnd() < loop->totalCount;
            if (!list || !list->vertical || !list->Content() || hasMore) return fullHeight_;
            hasList = true;
            needed = std::max(needed, list->Content()->Height() + rect->OffsetMin().y - rect->OffsetMax().y);
        } else if (holdsTop) {
            above = std::max(above, -rect->OffsetMin().y);
        } else if (holdsBottom) {
            below = std::max(below, rect->OffsetMax().y);
        } else {
            needed = std::max(needed, rect->Height());
        }
    }
    if (!hasList) return fullHeight_;
    return std::max(needed, above + below) + Owner().Rect()->Height() - content->Height();
}
