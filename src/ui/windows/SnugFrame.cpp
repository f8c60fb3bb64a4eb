#include "ui/windows/SnugFrame.h"

#include "engine/canvas/RoundedPanel.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(SnugFrame, content)

static constexpr float kLeastHeight = 420;

static std::optional<float> HeightWithin(const SceneObject& container);

// Returns the height that a stretched element needs for its content, or nothing if it is unknown.
static std::optional<float> HeightOf(const SceneObject& object) {
    if (const auto text = object.GetComponent<Text>()) return text->PreferredHeight();
    const auto list = object.GetComponent<ScrollView>();
    if (!list) {
        if (!object.Children().empty()) return HeightWithin(object);
        if (object.GetComponent<RoundedPanel>()) return 0;  // only a background
        return std::nullopt;
    }
    if (!list->vertical || !list->Content()) return std::nullopt;
    const auto loop = Cast<LoopScrollRect>(list);
    // If the list has more items than cells, its full height is unknown.
    if (loop && loop->ItemTypeEnd() < loop->totalCount) return std::nullopt;
    return list->Content()->Height();
}

// Returns the height that the container needs for its children, or nothing if that of a stretched child is unknown.
static std::optional<float> HeightWithin(const SceneObject& container) {
    if (container.GetComponent<LayoutGroup>()) return std::nullopt;
    float needed = 0, above = 0, below = 0;
    for (const SceneObject* child : container.Children()) {
        const UIRect* rect = child->Rect();
        if (!rect || !child->IsActive()) continue;
        // A row or column can be higher than its rectangle.
        const float over = child->GetComponent<LayoutGroup>()
                               ? std::max(Layout::PreferredSize(*rect, Axis::Vertical) - rect->Height(), 0.0f)
                               : 0;
        const bool holdsTop = rect->AnchorMax().y == 1, holdsBottom = rect->AnchorMin().y == 0;
        if (holdsTop && holdsBottom) {
            const std::optional<float> wish = HeightOf(*child);
            if (!wish) return std::nullopt;
            needed = std::max(needed, *wish + rect->OffsetMin().y - rect->OffsetMax().y);
        } else if (holdsTop) {
            above = std::max(above, over - rect->OffsetMin().y);
        } else if (holdsBottom) {
            below = std::max(below, over + rect->OffsetMax().y);
        } else {
            needed = std::max(needed, over + rect->Height());
        }
    }
    return std::max(needed, above + below);
}

static bool IsStretched(const SceneObject* object) {
    const UIRect* rect = object->Rect();
    return rect && object->IsActive() && rect->AnchorMax().y == 1 && rect->AnchorMin().y == 0;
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
    if (std::ranges::none_of(content->Owner().Children(), IsStretched)) return fullHeight_;
    const std::optional<float> needed = HeightWithin(content->Owner());
    return needed ? *needed + Owner().Rect()->Height() - content->Height() : fullHeight_;
}
