#pragma once
#include <vector>

#include "engine/canvas/Layout.h"

namespace engine {
class ScrollView;
}

// A row of a few cells that shows any number of pages, such as the chapters of the campaign: the cell that leaves on
// one side comes in on the other with the next page. It stands on the content of a scroll view, whose grid says how
// large the cells are.
class ReuseGridLayoutGroup : public Component {
public:
    static constexpr CanvasRole kCanvasRole = CanvasRole::Layout;
    static constexpr int kFrameOrder = 1;  // after the scroll view has moved

    using UpdateChildrenCallbackDelegate = Delegate<void(int index, Handle<SceneObject> cell)>;
    UpdateChildrenCallbackDelegate updateChildrenCallback;  // fills a cell with a page
    float Factor = 1;  // how fast it moves when another row is scrolled; see OvrenGridFactor

    void Init(int count, float ratio = 1);  // `ratio`: how much larger the cells are than in the template
    // Goes to a page, at once or in a glide, and calls back with its cell. Only the pages between the two can be
    // reached.
    void SetStartIndex(int index, float speed, bool isGliding, Delegate<void(Handle<SceneObject>)> callback,
                       int minIndex, int maxIndex);
    Handle<SceneObject> GetCenterObject() const;  // the cell of the page that is shown

    void OnLeft() { Turn(-1); }
    void OnRight() { Turn(1); }

    void UpdateChildren();  // after it has been moved by something else

    void OnLateFrame() override;

private:
    BOUND(ReuseGridLayoutGroup)
    struct Cell {
        Handle<UIRect> rect;
        std::optional<int> place;  // in the row
    };
    void FindCells();
    float Place() const;  // how many pages lie before the edge of the view
    void SetPlace(float place);
    void GoTo(float place, float speed);
    void Turn(int pages);
    void Show(Cell& cell, int place);

    bool loop = false;              // after the last page comes the first
    bool UseCenterOnChild = false;  // comes to rest with a whole page in view
    float springback_factor = 5;

    Handle<ScrollView> scrollRect;
    std::vector<Cell> cells_;
    int amount = 0;
    Vector2 templateSize_{0}, cellSize_{0}, spacing_{0};
    float limitMin = std::numeric_limits<float>::lowest(), limitMax = std::numeric_limits<float>::max();

    bool isDrag = false;
    float dragBegin_ = 0;
    std::optional<float> goal_;  // where it glides to
    float speed_ = 0;
    Delegate<void(Handle<SceneObject>)> start_cb;
};
