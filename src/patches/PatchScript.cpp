#include "patches/PatchScript.h"

#include "core/OvrenDebug.h"
#include "engine/data/Lua.h"
#include "engine/data/LuaLibrary.h"
#include "patches/Interpreter.h"
#include "patches/Members.h"
#include "patches/ScriptValues.h"
#include "protocol/AES.h"

using engine::ForLua;
using engine::TextAt;

namespace {

int Log(lua_State* lua) { return OvrenDebug::Log(TextAt(lua, 1)), 0; }
int GetInstance(lua_State* lua) { return Push(lua, FindInstance(TextAt(lua, 1))), 1; }

// ---- The game's classes: tables of operations that a script can replace ----

PatchSlot& SlotAt(lua_State* lua) {
    const std::string type = TextAt(lua, lua_upvalueindex(1)), operation = TextAt(lua, 2);
    PatchSlot* slot = PatchSlot::Find(type, operation);
    return slot ? *slot : throw WrongValue(fmt::format("{} has no operation {}", type, operation));
}

int GetOperation(lua_State* lua) { return Push(lua, SlotAt(lua).operation->AsFunction()), 1; }

int ReplaceOperation(lua_State* lua) {
    auto& patches = *static_cast<std::deque<Patch>*>(lua_touserdata(lua, lua_upvalueindex(2)));
    PatchSlot& slot = SlotAt(lua);
    slot.patch = lua_isnil(lua, 3) ? nullptr : &patches.emplace_back(Patch{Interpreter::Keep(lua, 3)});
    return 0;
}

// Makes a cipher function callable for scripts. A text returns a text, a list of bytes returns a list of bytes.
LooseFunction CipherCall(std::string (*ofText)(const std::string&), Bytes (*ofBytes)(const Bytes&)) {
    return {[ofText, ofBytes](const Values& arguments) -> Value {
        if (!arguments[0].Is<Values>()) return ofText(arguments[0].As<std::string>());
        Bytes given;
        for (const Value& byte : arguments[0].As<Values>()) given.push_back(static_cast<uint8_t>(byte.As<int>()));
        Values result;
        for (const int byte : ofBytes(given)) result.push_back(byte);
        return result;
    }};
}

// Adds the class AES to the script. Like everything in the protocol it has no patch slots, so scripts can call its
// functions, but not replace them.
void OfferCipher(lua_State* lua) {
    lua_newtable(lua);
    Push(lua, CipherCall(&AES::AESEncrypt, &AES::AESEncrypt));
    lua_setfield(lua, -2, "AESEncrypt");
    Push(lua, CipherCall(&AES::AESDecrypt, &AES::AESDecrypt));
    lua_setfield(lua, -2, "AESDecrypt");
    lua_setglobal(lua, "AES");
}

// Returns the class with this name, as a table of its operations. Lua calls it for names that the script hasn't
// defined.
int FindClass(lua_State* lua) {
    if (!PatchSlot::HasClass(TextAt(lua, 2))) return 0;
    lua_newtable(lua);
    lua_createtable(lua, 0, 2);
    lua_pushvalue(lua, 2);
    lua_pushcclosure(lua, ForLua<&GetOperation>, 1);
    lua_setfield(lua, -2, "__index");
    lua_pushvalue(lua, 2);
    lua_pushvalue(lua, lua_upvalueindex(1));
    lua_pushcclosure(lua, ForLua<&ReplaceOperation>, 2);
    lua_setfield(lua, -2, "__newindex");
    lua_setmetatable(lua, -2);
    return 1;
}

// Calls a method of an object for a script. Lua keeps the method's function as the first upvalue and the object as the
// second one, which becomes the function's first argument.
int CallMethod(lua_State* lua) {
    lua_pushvalue(lua, lua_upvalueindex(1));
    lua_pushvalue(lua, lua_upvalueindex(2));
    lua_rotate(lua, 1, 2);
    lua_call(lua, lua_gettop(lua) - 1, 1);
    return 1;
}

}  // namespace

PatchScript::Patches::~Patches() {
    for (PatchSlot& slot : PatchSlot::All()) slot.patch = nullptr;
}

PatchScript::PatchScript(const std::string& name, std::string_view text)
    : interpreter_(std::make_shared<Interpreter>()) {
    interpreter_->Run([this](lua_State* lua) {
        lua_register(lua, "Log", ForLua<&Log>);
        lua_register(lua, "Instance", ForLua<&GetInstance>);
        OfferCipher(lua);
        lua_pushglobaltable(lua);
        lua_newtable(lua);
        lua_pushlightuserdata(lua, static_cast<std::deque<Patch>*>(&patches_));
        lua_pushcclosure(lua, ForLua<&FindClass>, 1);
        lua_setfield(lua, -2, "__index");
        lua_setmetatable(lua, -2);
    });
    interpreter_->Load(name, text);
}

PatchScript::~PatchScript() = default;

LooseFunction PatchScript::FindMethod(const std::string& object, const std::string& name) const {
    LooseFunction method;
    interpreter_->Run([&](lua_State* lua) {
        lua_pushglobaltable(lua);
        for (size_t start = 0, end; start <= object.size(); start = end + 1) {
            end = std::min(object.find('.', start), object.size());
            if (lua_getfield(lua, -1, object.substr(start, end - start).c_str()) != LUA_TTABLE) return;
        }
        if (lua_getfield(lua, -1, name.c_str()) != LUA_TFUNCTION) return;
        lua_insert(lua, -2);
        lua_pushcclosure(lua, ForLua<&CallMethod>, 2);
        method = Interpreter::Keep(lua, -1);
    });
    return method;
}
