#include "patches/Interpreter.h"

#include "engine/CpuTime.h"
#include "engine/data/Lua.h"
#include "engine/data/LuaLibrary.h"
#include "patches/ScriptValues.h"

namespace {

// Each call from the game may use kMaxSteps steps of the interpreter, which takes some hundredths of a second. They are
// counted every kStepsBetweenChecks steps. A step in Lua's libraries can take long, so the time is limited as well.
constexpr int kMaxSteps = 3'000'000, kStepsBetweenChecks = 1000;
// Seconds of processor time for each call from the game; functions of the game that the script calls don't count.
constexpr double kLongestCall = 1;
constexpr size_t kMaxMemory = 32 << 20;

// The functions of Lua's libraries that scripts may use. Functions are left out if they access anything outside, or
// work long in a single step. Functions that catch errors are left out, too, because a script that exceeds a limit is
// stopped by an error.
struct Library {
    const char* name;
    lua_CFunction open;
    std::set<std::string_view> allowed;
};
const Library kLibraries[] = {
    {LUA_GNAME, luaopen_base, {"assert", "error", "ipairs", "next", "pairs", "select", "tonumber", "tostring", "type"}},
    {LUA_TABLIBNAME, luaopen_table, {"concat", "insert", "remove", "sort", "unpack"}},
    {LUA_STRLIBNAME, luaopen_string, {"byte", "char", "format", "len", "lower", "rep", "reverse", "sub", "upper"}},
    {LUA_MATHLIBNAME, luaopen_math, {"abs", "ceil", "floor", "fmod", "huge", "max", "min", "random", "sqrt"}},
};

void Open(lua_State* lua, const Library& library) {
    luaL_requiref(lua, library.name, library.open, true);
    for (lua_pushnil(lua); lua_next(lua, -2);) {
        lua_pop(lua, 1);
        const std::string name = engine::TextAt(lua, -1);
        if (library.allowed.contains(name)) continue;
        lua_pushnil(lua);
        lua_setfield(lua, -3, name.c_str());
    }
    lua_pop(lua, 1);
}

int DoWork(lua_State* lua) {
    const auto& work = *static_cast<const Interpreter::Work*>(lua_touserdata(lua, 1));
    return work(lua), 0;
}

}  // namespace

Interpreter::Interpreter() : lua_(lua_newstate(&Allocate, this)) {
    if (!lua_) throw std::bad_alloc();
    *static_cast<Interpreter**>(lua_getextraspace(lua_)) = this;
    Run([](lua_State* lua) {
        for (const Library& library : kLibraries) Open(lua, library);
        RegisterValues(lua);
    });
}

Interpreter::~Interpreter() { lua_close(lua_); }

Interpreter& Interpreter::Of(lua_State* lua) { return **static_cast<Interpreter**>(lua_getextraspace(lua)); }

void* Interpreter::Allocate(void* self, void* old, size_t oldSize, size_t size) {
    Interpreter& interpreter = *static_cast<Interpreter*>(self);
    if (!old) oldSize = 0;  // for new memory, Lua passes the type of the value here instead of a size
    const size_t used = interpreter.memory_ - oldSize + size;
    if (size > oldSize && used > kMaxMemory && interpreter.depth_ > 0) return nullptr;
    if (size == 0) std::free(old);
    void* memory = size == 0 ? nullptr : std::realloc(old, size);
    if (memory || size == 0) interpreter.memory_ = used;
    return memory;
}

void Interpreter::Run(const Work& work) {
    // Checks the limits. After one is exceeded, each further step fails, too, so that the script can't go on before the
    // outermost call of `Run` has thrown the error.
    const auto look = [](lua_State* lua, lua_Debug*) {
        Interpreter& self = Of(lua);
        self.steps_ += kStepsBetweenChecks;
        if (!self.isExhausted_ && self.steps_ < kMaxSteps &&
            self.spent_ + engine::CpuTime() - self.since_ < kLongestCall)
            return;
        self.isExhausted_ = true;
        lua_sethook(lua, lua_gethook(lua), LUA_MASKCOUNT, 1);
        luaL_error(lua, "it takes too long");
    };
    if (depth_++ == 0) {
        isExhausted_ = false;
        steps_ = 0;
        spent_ = 0;
        lua_sethook(lua_, look, LUA_MASKCOUNT, kStepsBetweenChecks);
    }
    since_ = engine::CpuTime();
    lua_pushcfunction(lua_, engine::ForLua<&DoWork>);
    lua_pushlightuserdata(lua_, const_cast<Work*>(&work));
    const int status = lua_pcall(lua_, 1, 0, 0);
    spent_ += engine::CpuTime() - since_;
    --depth_;
    if (status == LUA_OK) return;
    const std::string fault = engine::TextAt(lua_, -1);
    lua_pop(lua_, 1);
    if (isExhausted_ || status == LUA_ERRMEM) throw Exhausted(fault);
    throw std::runtime_error(fault);
}

void Interpreter::Load(const std::string& name, std::string_view text) {
    Run([&](lua_State* lua) {
        constexpr const char* kOnlyText = "t";  // compiled scripts could bypass the limits
        if (luaL_loadbufferx(lua, text.data(), text.size(), ("=" + name).c_str(), kOnlyText) != LUA_OK) lua_error(lua);
        lua_call(lua, 0, 0);
    });
}

Value Interpreter::CallGame(lua_State* lua, const LooseFunction& function, const Values& arguments) {
    struct Pause {
        explicit Pause(Interpreter& script) : script(script) { script.spent_ += engine::CpuTime() - script.since_; }
        ~Pause() { script.since_ = engine::CpuTime(); }
        Interpreter& script;
    };
    const Pause pause(Of(lua));
    return function.call(arguments);
}

LooseFunction Interpreter::Keep(lua_State* lua, int index) {
    // Refers to a function of the script, so that Lua doesn't delete the function while the game holds it. The game may
    // hold it longer than the interpreter exists.
    struct Reference {
        std::weak_ptr<Interpreter> interpreter;
        int key;
        ~Reference() {
            if (const auto owner = interpreter.lock()) luaL_unref(owner->lua_, LUA_REGISTRYINDEX, key);
        }
    };
    lua_pushvalue(lua, index);
    const auto kept = std::make_shared<Reference>(Of(lua).weak_from_this(), luaL_ref(lua, LUA_REGISTRYINDEX));
    return {[kept](const Values& arguments) {
        const auto interpreter = kept->interpreter.lock();
        if (!interpreter) throw std::runtime_error("the script has ended");
        Value result;
        interpreter->Run([&](lua_State* lua) {
            lua_rawgeti(lua, LUA_REGISTRYINDEX, kept->key);
            for (const Value& argument : arguments) Push(lua, argument);
            lua_call(lua, static_cast<int>(arguments.size()), 1);
            result = Read(lua, -1);
        });
        return result;
    }};
}
