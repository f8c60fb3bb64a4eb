#include "ui/windows/SnugFrame.h"

#include "engine/canvas/RoundedPanel.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(SnugFrame, content, floor, view)

static constexpr float kLeastHeight = 340;
static constexpr float kGap = 24;  // least distance between what stands at the top and the buttons at the bottom
static constexpr float kHalfScreen = 1920 * 1080 / 2;
static constexpr float kLeastView = 240;  // height of free space in which the view is shown
static constexpr double kAppears = 0.2;   // seconds in which a window appears; it can still become lower meanwhile

namespace {

// Heights that the elements of a window need together.
struct Heights {
    float above = 0, below = 0;  // for the elements at the upper edge, and for those at the lower edge
    float others = 0;            // for the highest of the other elements
    bool isCentred = false;      // whether an element stands in the middle

    float Together() const { return std::max(others, above + (above > 0 && below > 0 ? kGap : 0) + below); }
};

// Returns the height that a text, a list, or a row or column with its children needs. Returns nothing if it is unknown.
std::optional<float> HeightOf(const SceneObject& object) {
    if (const auto text = object.GetComponent<Text>()) return text->PreferredHeight();
    if (object.GetComponent<LayoutGroup>()) {
        if (!object.GetComponentsInChildren<ScrollView>().empty()) return std::nullopt;
        return Layout::PreferredSize(*object.Rect(), Axis::Vertical) * object.LocalScale().y;
    }
    const auto list = object.GetComponent<ScrollView>();
    if (!list || !list->vertical || !list->Content()) return std::nullopt;
    const auto loop = Cast<LoopScrollRect>(list);
    // If the list has more items than cells, its full height is unknown.
    if (loop && loop->ItemTypeEnd() < loop->totalCount) return std::nullopt;
    return list->Content()->Height();
}

// Adds what the container's children need. `top` and `bottom` are the container's distances from the edges of the
// window's content. Returns false if the height of a stretched child is unknown.
bool Measure(const SceneObject& container, float top, float bottom, Heights& heights) {
    if (container.GetComponent<LayoutGroup>()) return false;
    for (const SceneObject* child : container.Children()) {
        const UIRect* rect = child->Rect();
        if (!rect || !child->IsActive()) continue;
        // A row or column can be higher than its rectangle.
        const float over = child->GetComponent<LayoutGroup>()
                               ? std::max(Layout::PreferredSize(*rect, Axis::Vertical) - rect->Height(), 0.0f)
                               : 0;
        const float low = rect->OffsetMin().y, high = rect->OffsetMax().y;
        const bool holdsTop = rect->AnchorMax().y == 1, holdsBottom = rect->AnchorMin().y == 0;
        if (holdsTop && holdsBottom) {
            if (const std::optional<float> height = HeightOf(*child)) {
                heights.others = std::max(heights.others, *height + top - high + bottom + low);
            } else if (child->GetComponent<ScrollView>()) {
                return false;
            } else if (!child->Children().empty()) {
                if (!Measure(*child, top - high, bottom + low, heights)) return false;
            } else if (!child->GetComponent<RoundedPanel>()) {  // a panel without children is only a background
                return false;
            }
        } else if (holdsTop) {
            heights.above = std::max(heights.above, top + over - low);
        } else if (holdsBottom) {
            heights.below = std::max(heights.below, bottom + over + high);
        } else {  // stands in the middle, or above or below it
            heights.others = std::max(heights.others, top + bottom + over + 2 * std::max(high, -low));
            heights.isCentred = true;
        }
    }
    return true;
}

bool IsStretched(const SceneObject* object) {
    const UIRect* rect = object->Rect();
    return rect && object->IsActive() && rect->AnchorMax().y == 1 && rect->AnchorMin().y == 0;
}

// Returns the heights of the window's content. Returns nothing if no element is stretched, or if the height of a
// stretched element is unknown.
std::optional<Heights> Measure(const SceneObject& content) {
    Heights heights;
    if (std::ranges::none_of(content.Children(), IsStretched) || !Measure(content, 0, 0, heights)) return std::nullopt;
    return heights;
}

}  // namespace

void SnugFrame::OnCreate() { fullHeight_ = Owner().Rect()->Height(); }

void SnugFrame::OnEnable() {
    height_ = 0;
    openedAt_ = Clock::RealTime();
    Owner().Rect()->SetHeight(fullHeight_);
}

void SnugFrame::OnLateFrame() {
    const bool isAppearing = Clock::RealTime() - openedAt_ < kAppears;
    const std::optional<Heights> heights = isAppearing && AwaitsList() ? std::nullopt : Measure(content->Owner());
    float needed = fullHeight_;
    if (heights) {
        const float around = Owner().Rect()->Height() - content->Height();
        needed = std::clamp(heights->Together() + around, std::min(kLeastHeight, fullHeight_), fullHeight_);
    }
    if (needed != height_ && (needed > height_ || isAppearing)) SetHeight(needed);

    const bool endsAbove = heights && !heights->isCentred && heights->below == 0;
    ShowPicture(endsAbove ? Owner().Rect()->Height() - needed : 0);
}

void SnugFrame::SetHeight(float height) {
    height_ = height;
    Owner().Rect()->SetHeight(height);
}

// Shows the window's picture: brightly in the free space below the content if that is large enough, otherwise dimly
// behind all of the content.
void SnugFrame::ShowPicture(float freeHeight) {
    const bool isLarge = Owner().Rect()->Width() * height_ >= kHalfScreen,
               hasView = isLarge && freeHeight >= kLeastView && !AwaitsList();
    floor->SetEnabled(isLarge && !hasView);
    view->Owner().SetActive(hasView);
    if (hasView) view->SetHeight(freeHeight);
}

bool SnugFrame::AwaitsList() const {
    return std::ranges::any_of(content->Owner().GetComponentsInChildren<LoopScrollRect>(),
                               [](const auto& list) { return list->vertical && !list->WasFilled(); });
}
