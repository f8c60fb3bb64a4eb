#include "content/AppAssetBundle.h"

#include "content/AppAssetManager.h"
#include "content/ContentFile.h"
#include "core/OvrenDebug.h"
#include "engine/content/Bundle.h"
#include "engine/device/Files.h"

AppAssetBundle::AppAssetBundle(AppAssetManager& parent, std::string key, const AppManifestData::Asset& entry)
    : AppAsset(parent, std::move(key), entry), m_isProtect(entry.isProtect) {}
AppAssetBundle::~AppAssetBundle() = default;

// ---- The file ----

void AppAssetBundle::Open(std::string_view tag, Use use) {
    // If the tag has already opened this bundle as a dependency, the bundle's own dependencies are open, too. But if
    // the file was missing then, it may have been downloaded since, so it is opened again.
    if (use == Use::Dependency && m_assetBundle && m_tagDependencyOpen.Has(tag)) return;
    (use == Use::Dependency ? m_tagDependencyOpen : m_tagOpen).Add(tag);
    for (const auto& dependency : Dependencies) dependency->Open(tag, Use::Dependency);
    if (!m_assetBundle) OpenFile();
}

void AppAssetBundle::OpenFile() {
    if (!IsDownloaded()) {
        const double space = static_cast<double>(Files::FreeSpace(Files::CacheFolder())) / (1 << 20);
        OvrenDebug::LogError(fmt::format("未下载: {}/剩余:{:.2f}MB", Name(), space));
        return AppResource::OpenErrorDialog(AppResource::ErrorType::RePair, "");
    }
    try {
        m_assetBundle = Bundle::Open(ReadFile());
    } catch (const FileError&) {
        OvrenDebug::LogWarning((IsMasked() ? "数据被锁定 :" : "未找到文件:") + FullName());
    } catch (const std::exception& fault) {
        OvrenDebug::LogWarning(fmt::format("加载时出错: {} :{}", fault.what(), FullName()));
    }
}

Bytes AppAssetBundle::ReadFile() const {
    Bytes file = Files::Read(FullName());
    if (IsMasked()) UnmaskBundle(file);
    return file;
}

void AppAssetBundle::Close(std::string_view tag) {
    m_tagOpen.Sub(tag);
    DropUnused();
}

// ---- The object ----

Ref<Asset> AppAssetBundle::Load(const std::type_info& type) {
    if (!m_assetBundle) return nullptr;
    const std::vector<Ref<Asset>> all = m_assetBundle->LoadAll(type);
    if (all.empty()) {
        OvrenDebug::LogError("Load assetbundle error:" + FullName());
        return nullptr;
    }
    const auto exact = std::ranges::find_if(all, [&](const auto& asset) { return typeid(*asset) == type; });
    return exact == all.end() ? all.front() : *exact;
}

Ref<AssetRequest> AppAssetBundle::LoadAsync(const std::type_info& type) {
    if (!m_assetBundle) return nullptr;
    if (!m_loading || m_loading->IsDone()) m_loading = m_assetBundle->LoadAllLater(type);
    return m_loading;
}

Ref<Asset> AppAssetBundle::GetObj(std::string_view tag) {
    m_tagObject.Add(tag);
    return m_obj;
}

void AppAssetBundle::ReleaseObject(std::string_view tag) {
    m_tagObject.Sub(tag);
    DropUnused();
}

// ---- Releasing ----

void AppAssetBundle::ReleaseTag(std::string_view tag) {
    for (AppTagPointer* holders : {&m_tagObject, &m_tagOpen, &m_tagDependencyOpen}) holders->Clear(tag);
    DropUnused();
}

void AppAssetBundle::Release() {
    for (AppTagPointer* holders : {&m_tagObject, &m_tagOpen, &m_tagDependencyOpen}) holders->Clear();
    DropUnused();
}

// Releases the object and the file if no tag refers to them. Code that still uses the object keeps it; the next load
// reads the file again.
void AppAssetBundle::DropUnused() {
    if (m_obj && !m_tagObject.IsUse()) Assets::Current().Forget(std::exchange(m_obj, nullptr));
    if (m_assetBundle && !m_tagOpen.IsUse() && !m_tagDependencyOpen.IsUse())
        std::exchange(m_assetBundle, nullptr)->Close();
}
