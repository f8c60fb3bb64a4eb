#pragma once
#include "engine/canvas/Graphic.h"

// The name of the game in cut letters, as large as fits into its rectangle. A dark rim keeps it readable over any
// picture.
class GameLogo : public Graphic {
public:
    void BuildMesh(UIMesh& mesh) override;

private:
    BOUND(GameLogo)
};
