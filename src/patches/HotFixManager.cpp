#include "patches/HotFixManager.h"

#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "engine/content/TextAsset.h"
#include "engine/data/Crypto.h"
#include "engine/data/WholeNumber.h"
#include "engine/device/Files.h"
#include "engine/device/Preferences.h"
#include "patches/PatchPackage.h"

namespace {

// Name of the setting with the time at which the newest package that this device has had was signed.
constexpr const char* kNewest = "NewestPatches";

// Returns the key with which packages are checked. It is read only from the installed app, because a downloaded key
// could not be trusted.
Bytes MakersKey() {
    const std::string file = Files::PackageFolder() + "/System/PatchKey.txt";
    return Files::Exists(file) ? engine::FromBase64(Files::ReadText(file)) : Bytes();
}

// Calls a function of the package, if the package has it. Returns false if the function threw an exception.
bool Call(const LooseFunction& function) {
    return !function.call || engine::Guarded("patches", [&] { function.call({}); });
}

}  // namespace

void HotFixManager::Init(const std::string& name) {
    if (std::exchange(isTried_, true)) return;
    if (!Load(name)) return OvrenDebug::LogError("script dll load err");
    const std::string loop = name + ".HotFixLoop";
    const auto find = [&](const char* method) { return m_Assembly->FindMethod(loop, method); };
    m_HotFixDll = {find("Start"), find("Update"), find("OnDestroy"), find("OnApplicationQuit"), find("OnMono2GameDll")};
    Call(m_HotFixDll.Start);
}

bool HotFixManager::Load(const std::string& name) {
    const auto asset =
        AssetManager::Instance()->LoadTextAsset(AssetManager::GameDll_filename, AssetManager::GameDll_path);
    if (!asset) return OvrenDebug::LogError("hotfix.dll.bytes can not find !"), false;
    const auto package = PatchPackage::Read(asset->text, MakersKey());
    if (!package) return OvrenDebug::LogError("the patches are not signed by the game's makers"), false;
    // Refuses a package that is older than one that the device has had. Its signature is still valid, but it may
    // contain the fault for which it was replaced.
    const int64_t newest = ParseWhole<int64_t>(Preferences::GetText(kNewest)).value_or(0);
    if (package->time < newest) return OvrenDebug::LogError("the device has had newer patches than these"), false;
    if (package->time > newest) Preferences::SetText(kNewest, std::to_string(package->time));
    return engine::Guarded("patches", [&] { m_Assembly.emplace(name, package->script); });
}

void HotFixManager::Update() {
    // After a failure the function isn't called again, because it would fail in each frame.
    if (!Call(m_HotFixDll.Update)) m_HotFixDll.Update = {};
}

void HotFixManager::OnApplicationQuit() { Call(m_HotFixDll.OnApplicationQuit); }

void HotFixManager::Destroy() {
    Call(m_HotFixDll.OnDestroy);
    m_HotFixDll = {};
    m_Assembly.reset();
    isTried_ = false;
}

Value HotFixManager::OnMono2GameDll(const std::string& func, const Values& data) {
    return m_HotFixDll.OnMono2GameDll.call ? m_HotFixDll.OnMono2GameDll.call({func, data}) : Value();
}
