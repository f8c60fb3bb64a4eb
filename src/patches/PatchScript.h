#pragma once
#include <deque>

#include "patches/PatchSlot.h"

class Interpreter;
struct lua_State;

// A package of patches: a script that changes what the game's operations do. docs/patches.md tells how it looks.
class PatchScript {
public:
    // Throws std::runtime_error when the script fails.
    PatchScript(const std::string& name, std::string_view text);
    ~PatchScript();

    // A method of one of its objects: FindMethod("HotFix.HotFixLoop", "Update"). Its `call` is empty if there is none.
    LooseFunction FindMethod(const std::string& object, const std::string& name) const;

private:
    // They stay to the end, because one of them may just be running. Then all operations are themselves again.
    struct Patches : std::deque<Patch> {
        ~Patches();
    };

    std::shared_ptr<Interpreter> interpreter_;
    Patches patches_;
};
