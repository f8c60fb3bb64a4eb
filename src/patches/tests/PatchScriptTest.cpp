/*
 * Runs small Lua scripts against operations of the game and checks what comes out. A PatchScript
 * sets its patches while it is constructed and removes them when it is destroyed, so a test keeps
 * the script alive as long as its patches should act. An error during loading throws from the
 * constructor, whereas one in a running patch is logged and the operation does its own work.
 */
#include "patches/PatchScript.h"

#include <gmock/gmock.h>

#include "core/OvrenUtils.h"
#include "engine/Engine.h"
#include "engine/content/Assets.h"
#include "events/shop/VipModel.h"
#include "hero/roster/HeroData.h"
#include "hero/roster/HeroModel.h"
#include "protocol/AES.h"
#include "ui/effects/SelfRotate.h"

namespace {

class PatchScriptTest : public testing::Test {
protected:
    // The script lives only until the return, so the patch is in force for this one call.
    static std::string Patched(const std::string& body, int time) {
        const PatchScript script("test", "function OvrenUtils.GetShortTimeString(time) " + body + " end");
        return OvrenUtils::GetShortTimeString(time);
    }

    Engine engine;
};

TEST_F(PatchScriptTest, AnOperationDoesWhatItsPatchSays) {
    EXPECT_EQ(Patched("return 'soon'", 125), "soon");
    // The inner call does the original work, as the patch is already running: 126 seconds are 2
    // minutes and 6 seconds.
    EXPECT_EQ(Patched("return 'in ' .. OvrenUtils.GetShortTimeString(time + 1)", 125), "in 02:06");
    // Setting nil empties the slot, but the running function stays alive and still delivers its
    // text.
    EXPECT_EQ(Patched("OvrenUtils.GetShortTimeString = nil return 'once'", 125), "once");
    EXPECT_EQ(OvrenUtils::GetShortTimeString(125), "02:05") << "it outlives its script";
}

TEST_F(PatchScriptTest, PatchesReachObjectsAndMessages) {
    // Over three frames z becomes 1, 2 and 3. As 3 < 3 is false, the third frame deactivates the
    // object.
    const PatchScript script("test", R"(
        function SelfRotate:OnFrame()
            self.z = self.z + 1
            self:GetComponent("Text"):SetText(string.format("turn %d", self.z))
            self:SetActive(self.z < 3)
        end
        function VipModel:ReceiveVipInfo(info)
            info.vipLv = info.vipLv + 1
            self:ReceiveVipInfo(info)
        end)");
    const auto wheel = SceneObject::Create("wheel");
    wheel->AddComponent<SelfRotate>();
    const auto label = wheel->AddComponent<Text>();
    for (const bool isActive : {true, true, false}) {
        engine.Frame(0.1);
        EXPECT_EQ(wheel->IsActive(), isActive);
    }
    EXPECT_EQ(label->GetText(), "turn 3");
    const auto model = MakeRef<VipModel>();
    const auto info = MakeRef<Msg::VipInfo>(Msg::VipInfo{.vipLv = 4});
    // The patch raises vipLv from 4 to 5 in the shared record before it calls the original.
    PatchSlot::Find("VipModel", "ReceiveVipInfo")->operation->AsFunction().call({model.Get(), info});
    EXPECT_EQ(model->GetVipInfo(), info);
    EXPECT_EQ(model->GetVipLevel(), 5);
}

TEST_F(PatchScriptTest, PatchesReachHeadersReferencesAndCallbacks) {
    const PatchScript script("test", R"(
        function VipModel:GetVipLevel() return self:GetVipLevel() + 10 end
        function HeroModel.GetQualityColor(quality) return 'color ' .. quality end
        function OvrenUtils.ColorToHex_1(callback, part) return callback(part) // 15 end)");
    EXPECT_EQ(MakeRef<VipModel>()->GetVipLevel(), 10);
    // Still points to the first result when the next line runs the patch again, so the text must
    // outlive later calls.
    const std::string_view color = HeroModel::GetQualityColor(3);
    EXPECT_STREQ(HeroModel::GetQualityColor(4), "color 4");
    EXPECT_EQ(color, "color 3") << "it lasts";
    // The callback's patch gets the original as its first argument. In Lua, // divides and rounds
    // down: 255 // 15 is 17, or 11 in hex.
    EXPECT_EQ(OvrenUtils::ColorToHex(Color(1)), "<color=#111111>");
}

TEST_F(PatchScriptTest, PatchesReachWhatModelsShare) {
    const PatchScript script("test", R"(
        function HeroData:GetEquipmentid(slot) return self:GetEquipmentid(slot) + 100 end
        Probe = {}
        function Probe:Look(hero) return hero:GetEquipmentid(2) end)");
    const auto hero = MakeRef<HeroData>(MakeRef<Msg::Hero>());
    EXPECT_EQ(hero->GetEquipmentid(1), 100);
    // FindMethod binds Probe as self, so only the hero is passed. The script's call of
    // GetEquipmentid goes through the slot as well: 0 + 100.
    EXPECT_EQ(script.FindMethod("Probe", "Look").call({hero}).As<int>(), 100);
}

TEST_F(PatchScriptTest, AScriptCanUseTheBuiltInCipher) {
    Assets::Current().AddFolder("assets");
    const PatchScript script("test", R"(
        Secrets = {}
        function Secrets:Hide() return AES.AESEncrypt("gate") end
        function Secrets:Back() return AES.AESDecrypt(self:Hide()) .. AES.AESDecrypt(AES.AESEncrypt({7, 200}))[2] end)");
    EXPECT_EQ(script.FindMethod("Secrets", "Hide").call({}).ToText(), AES::AESEncrypt(std::string("gate")));
    // A list comes back as a list: {7, 200} has 200 at place 2 after both conversions, and that is
    // joined to "gate".
    EXPECT_EQ(script.FindMethod("Secrets", "Back").call({}).ToText(), "gate200");
}

TEST_F(PatchScriptTest, WhenAPatchFailsTheOperationDoesItsWork) {
    // Covers a raised error, unsuitable results, unknown names, a list that contains itself, and
    // endless use of time, stack and memory. The + 1 prevents a tail call, which wouldn't fill the
    // stack.
    const char* const failing[] = {
        "error('no')",
        "return {}",
        "return time.seconds",
        "return OvrenUtils.Nothing()",
        "local list = {} list[1] = list return OvrenUtils.GetShortTimeString(list)",
        "while true do end",
        "local function again() return again() + 1 end return again()",
        "local texts = {} while true do texts[#texts + 1] = ('x'):rep(100000 + #texts) end",
    };
    for (const char* body : failing) {
        std::string log;
        const auto before = engine::SetLogSink([&](engine::LogLevel, std::string_view line) { log += line; });
        EXPECT_EQ(Patched(body, 125), "02:05") << body;
        // Has to happen before log goes out of scope, since the sink refers to it.
        engine::SetLogSink(before);
        EXPECT_THAT(log, testing::HasSubstr("GetShortTimeString")) << body;
    }
}

TEST_F(PatchScriptTest, APatchThatTakesTooLongIsTakenOut) {
    const PatchScript script("test", "function OvrenUtils.GetShortTimeString() while true do end end");
    const PatchSlot& slot = *PatchSlot::Find("OvrenUtils", "GetShortTimeString");
    EXPECT_TRUE(slot.patch);
    OvrenUtils::GetShortTimeString(1);
    // The script is still alive here, so it was the failure that emptied the slot, not the
    // destructor.
    EXPECT_FALSE(slot.patch);
}

TEST_F(PatchScriptTest, LongWorkInTheLibraryIsStopped) {
    // The loop has just 30000 steps; the work lies inside the library. Inserting at the front, for
    // instance, shifts about 450 million elements in all.
    for (const char* work : {"table.insert(list, 1, i)", "list[i] = i table.concat(list)", "('x'):rep(1000000)"})
        EXPECT_THROW(PatchScript("test", fmt::format("local list = {{}} for i = 1, 30000 do {} end", work)),
                     std::runtime_error)
            << work;
    EXPECT_NO_THROW(
        PatchScript("test", "local list = {2} table.insert(list, 1, 1) assert(table.remove(list, 1) == 1)"));
}

TEST_F(PatchScriptTest, NothingLeadsOutOfTheGame) {
    // An undefined global ends in FindClass, which returns nothing for a name that isn't a class,
    // so the script sees nil.
    for (const char* name : {"io",          "os",          "load",         "loadfile",     "loadstring",
                             "dofile",      "require",     "package",      "debug",        "pcall",
                             "xpcall",      "coroutine",   "setmetatable", "getmetatable", "collectgarbage",
                             "string.dump", "string.find", "string.gsub",  "table.move",   "('').match"})
        EXPECT_NO_THROW(PatchScript("test", fmt::format("assert(not {})", name))) << name;
    EXPECT_THROW(PatchScript("test", "\x1bLuaT"), std::runtime_error) << "a compiled script";
}

TEST_F(PatchScriptTest, ABrokenScriptLeavesNothingBehind) {
    // The patch is set before the error. Although the constructor throws, its finished member
    // patches_ is destroyed, and that empties the slots.
    EXPECT_THROW(PatchScript("test", "function OvrenUtils.GetShortTimeString() return '?' end error('no')"),
                 std::runtime_error);
    EXPECT_THROW(PatchScript("test", "function OvrenUtils.GetShorterTimeString() end"), std::runtime_error);
    EXPECT_EQ(OvrenUtils::GetShortTimeString(125), "02:05");
}

}  // namespace
