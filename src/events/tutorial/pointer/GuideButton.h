#pragma once

// Marks a button of the main screen that the forced tutorial hides, until a step names it.
class GuideButton : public Component {
    BOUND(GuideButton)
};
