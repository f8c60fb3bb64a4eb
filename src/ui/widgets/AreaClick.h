#pragma once

// The area of an element on its canvas, with a callback for taps.
class ClickedBounds {
public:
    using UiClickEvent = Delegate<void(ClickedBounds& area)>;
    // Stores the element's area on the canvas. With `allNotice`, OnClick also calls back for taps outside the area, and
    // AreaClick forgets the area after the first tap inside. AreaClick itself passes on only taps inside.
    ClickedBounds(const UIRect& element, UiClickEvent callback, const UIRect& canvas, bool allNotice);

    int id = 0;
    bool IsClick = false;  // for the callback: whether the tap was inside
    bool UseOnce;

    bool IsContain(Vector2 pos) const;
    void OnClick(Vector2 pos);

private:
    Rect _bounds;
    UiClickEvent m_callback;
    bool m_allNotice;
};

// Passes a tap to the first registered area that contains it. The game doesn't use this class; it is kept for patches.
class AreaClick {
public:
    static AreaClick* Instance();

    Ref<ClickedBounds> CurrentArea;  // the area that the latest tap has hit, or nothing

    int AddCheck(Ref<ClickedBounds> area);  // adds an area and returns its id
    void CancelCheck(int id) { m_deletes.insert(id); }
    void ClearClick() { *this = {}; }
    bool OnClickScreen(Vector2 pos);

private:
    std::vector<Ref<ClickedBounds>> m_rects;
    std::set<int> m_deletes;  // ids of areas that are removed before the next tap
    int m_index = 0;
};
