#pragma once
#include "engine/canvas/UIRect.h"

// The place of an element on its canvas, and who wants to hear of taps there.
class ClickedBounds {
public:
    using UiClickEvent = Delegate<void(ClickedBounds& area)>;
    // `allNotice`: it also hears of taps beside it, and only of the first one inside.
    ClickedBounds(const UIRect& element, UiClickEvent callback, const UIRect& canvas, bool allNotice);

    int id = 0;
    bool IsClick = false;  // the last tap was inside
    bool UseOnce;

    bool IsContain(Vector2 pos) const;
    void OnClick(Vector2 pos);

private:
    Rect _bounds;
    UiClickEvent m_callback;
    bool m_allNotice;
};

// Hands a tap to the first of its areas that it falls into.
class AreaClick {
public:
    static AreaClick* Instance();

    Ref<ClickedBounds> CurrentArea;  // that the last tap has hit

    int AddCheck(Ref<ClickedBounds> area);  // returns its id
    void CancelCheck(int id) { m_deletes.insert(id); }
    void ClearClick() { *this = {}; }
    bool OnClickScreen(Vector2 pos);

private:
    std::vector<Ref<ClickedBounds>> m_rects;
    std::set<int> m_deletes;  // go before the next tap
    int m_index = 0;
};
