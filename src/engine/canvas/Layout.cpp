#include "engine/canvas/Layout.h"

#include "engine/Engine.h"
#include "engine/canvas/UIRect.h"

namespace engine {

namespace {

// Maximum number of layout rounds in a frame: a new size can require others elsewhere. Remaining changes wait for the
// next frame.
constexpr int kMaxLayoutRounds = 8;

// The rectangles and components that wait for the next layout, and the state of the running one.
struct LayoutQueue : Module {
    std::vector<Handle<UIRect>> marked;
    std::vector<Handle<Component>> listeners;
    // `settling` and `roots` are working lists of the function `Layout::Settle`, kept between layouts to reuse their
    // memory.
    std::vector<Handle<UIRect>> settling;
    std::vector<std::pair<int, UIRect*>> roots;
    bool isRunning = false;
    // Number of the current layout pass. A pass sets either the widths or the heights of rectangles. The sizes that it
    // has measured stay valid until it ends.
    uint32_t pass = 0;
    int passDepth = 0;
};

LayoutQueue& Queue() { return Engine::Get<LayoutQueue>(); }

template <class Visit>
void ForEachController(const UIRect& rect, const Visit& visit) {
    const SceneObject& object = rect.Owner();
    for (size_t i = 0; i < object.Components().size(); ++i) {
        Component* component = object.Components()[i];
        if (component == &rect || !component->IsActive() || component->GetClass()->canvasRole == CanvasRole::Graphic)
            continue;
        if (auto* controller = dynamic_cast<LayoutController*>(component)) visit(*component, *controller);
    }
}

bool HasController(const UIRect& rect) {
    bool found = false;
    ForEachController(rect, [&](Component&, LayoutController&) { found = true; });
    return found;
}

UIRect* ParentOf(const UIRect& rect) {
    const auto parent = rect.Owner().Parent();
    return parent ? parent->Rect() : nullptr;
}

// Returns the outermost rectangle, up to `limit`, whose layout may depend on this one; null if neither this rectangle
// nor its parent has a component that lays out rectangles.
UIRect* RootOf(UIRect& rect, const UIRect* limit) {
    UIRect* root = HasController(rect) ? &rect : nullptr;
    for (UIRect* at = &rect; at != limit;) {
        at = ParentOf(*at);
        if (!at || !HasController(*at)) break;
        root = at;
    }
    return root;
}

int DepthOf(const UIRect& rect) {
    int depth = 0;
    for (auto object = rect.Owner().Parent(); object; object = object->Parent()) ++depth;
    return depth;
}

// Combines the sizes for which the SizeAdvisors of a rectangle ask. For each size, the advisor with the highest
// priority that asks for one decides.
struct Opinions {
    LayoutSizes sizes{Vector2(-1), Vector2(-1), Vector2(-1)};
    glm::ivec2 priorities[3]{glm::ivec2(INT32_MIN), glm::ivec2(INT32_MIN), glm::ivec2(INT32_MIN)};

    void Hear(SizeAdvisor& advisor) {
        const int priority = advisor.SizePriority();
        Weigh(sizes.min, priorities[0], advisor.MinSize(), priority);
        Weigh(sizes.preferred, priorities[1], advisor.PreferredSize(), priority);
        Weigh(sizes.flexible, priorities[2], advisor.FlexibleSize(), priority);
    }
    static void Weigh(Vector2& size, glm::ivec2& priority, Vector2 said, int saidPriority) {
        for (int i = 0; i < 2; ++i) {
            if (said[i] < 0 || saidPriority < priority[i]) continue;
            size[i] = saidPriority > priority[i] ? said[i] : std::max(size[i], said[i]);
            priority[i] = saidPriority;
        }
    }
};

}  // namespace

void Layout::Mark(UIRect& rect) {
    if (rect.layoutMarked_) return;
    rect.layoutMarked_ = true;
    Queue().marked.push_back(&rect);
}

void Layout::CallInNext(Component& listener) {
    auto& listeners = Queue().listeners;
    if (std::find(listeners.begin(), listeners.end(), Handle(&listener)) == listeners.end())
        listeners.push_back(&listener);
}

bool Layout::IsRunning() { return Queue().isRunning; }

LayoutSizes Layout::Measure(const UIRect& rect) {
    LayoutQueue& queue = Queue();
    if (queue.passDepth == 0) ++queue.pass;
    if (rect.measuredIn_ == queue.pass) return rect.measured_;
    ++queue.passDepth;
    Opinions opinions;
    for (Component* component : rect.Owner().Components()) {
        if (component == &rect || !component->IsActive()) continue;
        if (auto* advisor = dynamic_cast<SizeAdvisor*>(component))
            Guarded(*component, "its size", [&] { opinions.Hear(*advisor); });
    }
    --queue.passDepth;
    LayoutSizes sizes = opinions.sizes;
    sizes.min = glm::max(sizes.min, Vector2(0));
    sizes.preferred = glm::max(sizes.preferred, sizes.min);
    sizes.flexible = glm::max(sizes.flexible, Vector2(0));
    rect.measured_ = sizes;
    rect.measuredIn_ = queue.pass;
    return sizes;
}

// Arranges the tree from the outside in: first all widths, then all heights, which may depend on the widths.
void Layout::Run(UIRect& root) {
    LayoutQueue& queue = Queue();
    ++queue.passDepth;
    for (const Axis axis : {Axis::Horizontal, Axis::Vertical}) {
        ++queue.pass;
        Arrange(root, axis, true);
    }
    --queue.passDepth;
}

void Layout::Arrange(UIRect& rect, Axis axis, bool isRoot) {
    rect.layoutMarked_ = false;
    if (!HasController(rect)) return;
    ForEachController(rect, [&](Component& component, LayoutController& controller) {
        Guarded(component, "fitting its size", [&] { controller.FitItself(axis); });
    });
    // `FitItself` may have marked the rectangle, so that the layout group around it places it again. The outermost
    // rectangle is in no such group, so its mark is removed.
    if (isRoot) rect.layoutMarked_ = false;
    ForEachController(rect, [&](Component& component, LayoutController& controller) {
        Guarded(component, "placing its children", [&] { controller.PlaceChildren(axis); });
    });
    const SceneObject& object = rect.Owner();
    for (size_t i = 0; i < object.Children().size(); ++i)
        if (const SceneObject* child = object.Children()[i]; child->IsActive() && child->Rect())
            Arrange(*child->Rect(), axis, false);
}

// Lays out the marked rectangles inside `within`, until none is marked; all marked rectangles if `within` is null.
void Layout::Settle(UIRect* within) {
    LayoutQueue& queue = Queue();
    // Takes the lists out of the queue while they are in use, because a component may call `Rebuild`, which calls this
    // function again.
    auto settling = std::move(queue.settling);
    auto roots = std::move(queue.roots);
    for (int round = 0; round < kMaxLayoutRounds && !queue.marked.empty(); ++round) {
        roots.clear();
        settling.clear();
        settling.swap(queue.marked);
        for (Handle<UIRect>& mark : settling) {
            if (!mark || !mark->layoutMarked_) continue;
            if (within && !mark->Owner().IsInside(within->Owner())) {
                queue.marked.push_back(std::move(mark));
                continue;
            }
            mark->layoutMarked_ = false;
            if (UIRect* root = RootOf(*mark, within)) roots.emplace_back(DepthOf(*root), root);
        }
        if (roots.empty()) break;
        std::sort(roots.begin(), roots.end());
        roots.erase(std::unique(roots.begin(), roots.end()), roots.end());
        for (const auto& [depth, root] : roots)
            if (root->IsAlive()) Run(*root);
    }
    queue.settling = std::move(settling);
    queue.roots = std::move(roots);
}

void Layout::Rebuild(UIRect& rect) {
    Run(rect);
    Settle(&rect);
}

void Layout::Rebuild(const SceneObject& object) {
    if (UIRect* rect = object.Rect()) Rebuild(*rect);
}

void Layout::RebuildMarked() {
    LayoutQueue& queue = Queue();
    if (queue.isRunning) return;
    queue.isRunning = true;
    const auto listeners = std::exchange(queue.listeners, {});
    const auto tell = [&](const char* what, void (LayoutListener::*call)()) {
        for (const auto& component : listeners)
            if (const auto listener = Cast<LayoutListener>(component))
                Guarded(*component, what, [&] { (*listener.*call)(); });
    };
    tell("OnBeforeLayout", &LayoutListener::OnBeforeLayout);
    Settle(nullptr);
    queue.isRunning = false;
    tell("OnAfterLayout", &LayoutListener::OnAfterLayout);
    if (!listeners.empty()) Settle(nullptr);
}

}  // namespace engine
