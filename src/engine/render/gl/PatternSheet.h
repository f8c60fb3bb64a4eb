#pragma once

namespace engine {

// The pictures of all patterns on the graphics device, one above the other.
class PatternSheet {
public:
    static void Bind(int unit);
};

}  // namespace engine
