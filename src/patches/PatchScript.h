#pragma once
#include <deque>

#include "patches/PatchSlot.h"

class Interpreter;

// A script that replaces operations of the game. docs/patches.md shows how to write one.
class PatchScript {
public:
    // Runs the script. Throws std::runtime_error if it fails.
    PatchScript(const std::string& name, std::string_view text);
    ~PatchScript();

    // Returns a method of one of the script's objects: FindMethod("HotFix.HotFixLoop", "Update"). Its `call` is empty
    // if there is none.
    LooseFunction FindMethod(const std::string& object, const std::string& name) const;

private:
    // The patches that the script has set. None is removed from the list while the script exists, because it may be
    // running. The destructor restores the game's original operations.
    struct Patches : std::deque<Patch> {
        ~Patches();
    };

    std::shared_ptr<Interpreter> interpreter_;
    Patches patches_;
};
