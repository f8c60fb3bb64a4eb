#pragma once

namespace engine {
class TextMesh;
}

// The sign with the level of a building.
class ShowBuildLevel : public Component {
public:
    void ShowLevel(int level);

private:
    BOUND(ShowBuildLevel)
    Handle<TextMesh> levelText;
};
