#include "patches/HotFixManager.h"

#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "engine/content/TextAsset.h"
#include "engine/data/Crypto.h"
#include "engine/device/Files.h"

namespace {

constexpr size_t kSignatureSize = 64;  // the first bytes of a package; the script follows

// The key came with the app, and only from there: what is downloaded can't vouch for itself.
bool IsOurs(std::string_view package) {
    const std::string keyFile = Files::PackageFolder() + "/System/PatchKey.txt";
    if (package.size() < kSignatureSize || !Files::Exists(keyFile)) return false;
    return engine::IsSignedBy(engine::FromBase64(Files::ReadText(keyFile)), AsBytes(package.substr(kSignatureSize)),
                              AsBytes(package.substr(0, kSignatureSize)));
}

// Whether all went well, or there was nothing to do.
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
    const auto package =
        AssetManager::Instance()->LoadTextAsset(AssetManager::GameDll_filename, AssetManager::GameDll_path);
    if (!package) return OvrenDebug::LogError("hotfix.dll.bytes can not find !"), false;
    if (!IsOurs(package->text)) return OvrenDebug::LogError("the patches are not signed by the game's makers"), false;
    return engine::Guarded("patches", [&] { m_Assembly.emplace(name, package->text.substr(kSignatureSize)); });
}

void HotFixManager::Update() {
    // It would fail in every frame.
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
