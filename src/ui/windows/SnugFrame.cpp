#include "ui/windows/SnugFrame.h"

#include "ui/widgets/LoopScrollRect.h"

BIND(SnugFrame, content)

static constexpr float kLeastHeight = 420;

// Returns the height that a list or a text needs, or nothing if it is unknown.
static std::optional<float> HeightOf(const SceneObject& object) {
    if (const auto text = object.GetComponent<Text>()) return text->PreferredHeight();
    const auto list = object.GetComponent<ScrollView>();
    if (!list || !list->vertical || !list->Content()) return std::nullopt;
    const auto loop = Cast<LoopScrollRect>(list);
    // If the list has more items than cells, its full height is unknown.
    if (loop && loop->ItemTypeEnd() < loop->totalCount) return std::nullopt;
    return list->Content()->Height();
}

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

// Returns the height that the window needs for its content. This is the full height if no element is stretched, or if
// the height of a stretched element is unknown.
float SnugFrame::HeightNeeded() const {
    float needed = 0, above = 0, below = 0;
    bool isStretched = false;
    for (const SceneObject* child : content->Owner().Children()) {
        const UIRect* rect = child->Rect();
        if (!rect || !child->IsActive()) continue;
        const bool holdsTop = rect->AnchorMax().y == 1, holdsBottom = rect->AnchorMin().y == 0;
        if (holdsTop && holdsBottom) {
            const std::optional<float> wish = HeightOf(*child);
            if (!wish) return fullHeight_;
            isStretched = true;
            needed = std::max(needed, *wish + rect->OffsetMin().y - rect->OffsetMax().y);
        } else if (holdsTop) {
            above = std::max(above, -rect->OffsetMin().y);
        } else if (holdsBottom) {
            below = std::max(below, rect->OffsetMax().y);
        } else {
            needed = std::max(needed, rect->Height());
        }
    }
    if (!isStretched) return fullHeight_;
    return std::max(needed, above + below) + Owner().Rect()->Height() - content->Height();
}
