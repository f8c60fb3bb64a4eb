#pragma once

// A line of advice from a guide.
class GuideTextTips : public Component {
public:
    void TextDisplay(const std::string& Desc);  // shows itself, with the text of that key
    void InitText(const std::string& Desc);
    void PlaceHigh(bool isHigh);  // below the clock of a battle, where no hand has to pass

    void OnCreate() override;

private:
    BOUND(GuideTextTips)
    Handle<Text> Tips;
    Vector2 home_{0};
};

// Lines about a kind of soldier that come one after the other, while a frame marks his card. They go at a touch, or
// after a while.
class GuideTextForTeamTips : public Component {
public:
    Delegate<void()> EndAction;

    void TextDisplay(const std::vector<std::string>& Desc, const Handle<SceneObject>& parent);
    void EneShow();  // ends them

    void OnFrame() override;

private:
    BOUND(GuideTextForTeamTips)
    Routine ShowLines(std::vector<std::string> lines);

    Handle<SceneObject> SelectMask, GridRect;
    std::vector<Handle<GuideTextTips>> Tips;
    bool canClick = false;
};
