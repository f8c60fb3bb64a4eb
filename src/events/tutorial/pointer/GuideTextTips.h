#pragma once

// A line of advice from a guide.
class GuideTextTips : public Component {
public:
    void TextDisplay(const std::string& Desc);  // shows the tips with the text of this key
    void InitText(const std::string& Desc);
    // With `isHigh`, moves the text up to just below the clock of a battle; otherwise back to its place.
    void PlaceHigh(bool isHigh);

    void OnCreate() override;

private:
    BOUND(GuideTextTips)
    Handle<Text> Tips;
    Vector2 home_{0};
};

// Tips about a kind of soldiers that appear one after the other, while a frame marks the soldiers' card. They disappear
// at a touch, or after a while.
class GuideTextForTeamTips : public Component {
public:
    Delegate<void()> EndAction;

    void TextDisplay(const std::vector<std::string>& Desc, const Handle<SceneObject>& parent);
    void EneShow();  // removes the tips and calls EndAction

    void OnFrame() override;

private:
    BOUND(GuideTextForTeamTips)
    Routine ShowLines(std::vector<std::string> lines);

    Handle<SceneObject> SelectMask, GridRect;
    std::vector<Handle<GuideTextTips>> Tips;
    bool canClick = false;
};
