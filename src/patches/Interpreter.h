#pragma once
#include "patches/Loose.h"

struct lua_State;

// Runs Lua scripts. They can't access anything outside of the game, and their time and memory are limited.
class Interpreter : public std::enable_shared_from_this<Interpreter> {
public:
    // Thrown when a script has used up its time or memory. The patch that was running is then removed, because it would
    // do so each time.
    class Exhausted : public std::runtime_error {
        using std::runtime_error::runtime_error;
    };

    Interpreter();
    ~Interpreter();
    Interpreter(const Interpreter&) = delete;

    // A function that works with the Lua state. Only `Run` calls such functions; it throws errors of the script as
    // std::runtime_error.
    using Work = std::function<void(lua_State* lua)>;
    void Run(const Work& work);
    void Load(const std::string& name, std::string_view text);

    // Calls a function of the game for a script. Its time doesn't count as the script's.
    static Value CallGame(lua_State* lua, const LooseFunction& function, const Values& arguments);
    // Returns a script's function that the game can keep. Its calls throw like `Run`.
    static LooseFunction Keep(lua_State* lua, int index);

private:
    static Interpreter& Of(lua_State* lua);
    static void* Allocate(void* self, void* old, size_t oldSize, size_t size);

    size_t memory_ = 0;
    int depth_ = 0;  // depth of nested calls: a script calls the game, which calls a script, and so on
    int steps_ = 0;  // steps that scripts have used since the game's outermost call
    // Processor time that scripts have used since the game's outermost call, and the time at which a script last
    // started or continued.
    double spent_ = 0, since_ = 0;
    bool isExhausted_ = false;
    lua_State* lua_;  // declared last, because its creation already uses the members above
};
