#pragma once
#include "patches/Loose.h"

struct lua_State;

// Runs Lua scripts that reach nothing outside of the game, and keep to their share of time and memory.
class Interpreter : public std::enable_shared_from_this<Interpreter> {
public:
    // A script used up its share. It would do so again.
    class Exhausted : public std::runtime_error {
        using std::runtime_error::runtime_error;
    };

    Interpreter();
    ~Interpreter();
    Interpreter(const Interpreter&) = delete;

    // Whatever is done with the Lua state is done in here. Errors of the script are thrown as std::runtime_error.
    using Work = std::function<void(lua_State* lua)>;
    void Run(const Work& work);
    void Load(const std::string& name, std::string_view text);

    // Calls a function of the game for a script. Its time doesn't count as the script's.
    static Value CallGame(lua_State* lua, const LooseFunction& function, const Values& arguments);
    // A function of a script, for the game to keep. It throws as Run does.
    static LooseFunction Keep(lua_State* lua, int index);

private:
    static Interpreter& Of(lua_State* lua);
    static void* Allocate(void* self, void* old, size_t oldSize, size_t size);

    size_t memory_ = 0;
    int depth_ = 0;                 // scripts that call the game that calls scripts…
    int steps_ = 0;                 // of all scripts in this call from the game
    double spent_ = 0, since_ = 0;  // the processor's time that they took, and since when a script runs again
    bool isExhausted_ = false;
    lua_State* lua_;  // the last one, because it allocates memory when it is made
};
