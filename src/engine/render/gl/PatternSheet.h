#pragma once

namespace engine {

// The pictures of all patterns on the graphics device, as layers of one texture.
class PatternSheet {
public:
    static void Bind(int unit);
};

}  // namespace engine
