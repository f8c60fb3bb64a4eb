#include "content/AppAssetManager.h"
#include "content/AppFileInfo.h"
#include "content/AppSaveDataManager.h"
#include "content/AppUtils.h"
#include "content/ContentFile.h"
#include "core/OvrenDebug.h"
#include "engine/content/Assets.h"
#include "engine/data/WholeNumber.h"
#include "engine/device/Files.h"

namespace {

constexpr const char* kChecksum = "ManifestChecksum";
constexpr const char* kVersion = "ManifestVersion";

std::optional<AppManifestData> ReadManifest(const std::string& path) {
    try {
        if (static_cast<size_t>(Files::Size(path)) > AppManifestData::kLargest) throw WrongManifest("it is too large");
        return AppManifestData::Read(Files::Read(path));
    } catch (const std::exception& fault) {
        OvrenDebug::LogWarning(fmt::format("load NG: {}: {}", path, fault.what()));
        return std::nullopt;
    }
}

}  // namespace

// ---- Which manifest is in force ----

// Returns the checksum of the manifest in force, as the save file has it. Returns nothing if it is missing or
// malformed.
std::optional<uint64_t> AppAssetManager::GetChecksum() const {
    if (!AppSaveDataManager::IsInt(kVersion)) return std::nullopt;
    return ParseWhole<uint64_t>(AppSaveDataManager::GetString(kChecksum, ""));
}

void AppAssetManager::DeleteSaveData() {
    AppSaveDataManager::DeleteString(kChecksum);
    AppSaveDataManager::DeleteInt(kVersion);
    AppSaveDataManager::Save();
    IsLocalOnly = true;
}

bool AppAssetManager::IsStoredManifestGood() const {
    const auto checksum = GetChecksum();
    if (!checksum) return false;
    if (GetFnv64OfFile(PathManifest()) != checksum) {
        OvrenDebug::LogWarning("checksum NG: " + PathManifest());
        return false;
    }
    if (static_cast<uint32_t>(AppSaveDataManager::GetInt(kVersion, 0)) >= AppUtils::ManifestSupportVersion())
        return true;
    OvrenDebug::LogWarning("ManifestSupport NG: " + PathManifest());
    return false;
}

void AppAssetManager::LoadStorageManifest() {
    OvrenDebug::Log("LoadStorageManifest");
    FinishSetup();
    m_isUpdating = Files::Exists(PathManifestProgress());
    m_manifest = std::nullopt;
    m_needUpdateAssets = std::nullopt;
    const bool isStored = Files::Exists(PathManifest());
    if (!isStored) {
        DeleteSaveData();
        OvrenDebug::Log("Load local Manifest");
    }
    if (!isStored || IsStoredManifestGood())
        m_manifest = ReadManifest(isStored ? PathManifest() : AppPath::Streaming() + "manifest");
    if (!m_manifest) {
        AppFileInfo::Of(PathManifest()).Delete();
        DeleteSaveData();
    }
    m_assets.clear();
    m_dropped.clear();
    BuildRecords(m_manifest.value_or(AppManifestData()));
    IsLocalOnly = !m_manifest;
    if (!m_assets.empty()) Assets::Current().ForgetAll();
}

// ---- Downloading and reading a newer manifest ----

void AppAssetManager::DownloadManifest() {
    IsLocalOnly = true;
    DownloadUrl(UrlRoot() + "manifest", PathManifestTemp(), "TestTag", {this, &AppAssetManager::CheckManifestUpdate});
}

void AppAssetManager::CheckManifestUpdate(const std::string& path) {
    if (!Files::Exists(path)) return AppResource::OpenErrorDialog(AppResource::ErrorType::FileNotFound, path);
    auto manifest = ReadManifest(path);
    if (!manifest) {
        AppFileInfo::Of(path).Delete();
        return AppResource::OpenErrorDialog(AppResource::ErrorType::NoAssetBundle, path);
    }
    m_isUpdating = true;
    const auto before = std::exchange(m_needUpdateAssets, std::nullopt);
    if (m_manifest) m_needUpdateAssets.emplace();
    BuildRecords(*manifest);
    // An earlier update in this run may have stopped before all its bundles had arrived. They are still needed, even if
    // the newest manifest doesn't change them.
    for (const std::string& key : before.value_or(std::vector<std::string>()))
        if (m_assets.Contains(key) && !std::ranges::count(*m_needUpdateAssets, key)) m_needUpdateAssets->push_back(key);
    MergeNeedUpdateAssets();
    m_manifest = std::move(manifest);
    IsDownloadManifest = true;
}

// Makes a record for each file of the manifest. Unchanged files keep their old records. The others have to be
// downloaded; their old files stay until the new ones arrive.
void AppAssetManager::BuildRecords(const AppManifestData& manifest) {
    OvrenDebug::Log(fmt::format("createAssets ManifestVer: {}", manifest.version));
    m_bundleManager.ReleaseAll();
    m_bundles.clear();
    const auto old = std::exchange(m_assets, {});
    const auto findOld = [&](const std::string& key) {
        const Ref<AppAsset>* known = old.Find(key);
        return known ? *known : nullptr;
    };
    for (const auto& entry : manifest.binarys) {
        const std::string key = manifest.KeyOf(entry);
        m_assets.Set(key, BuildFile(entry, key, findOld(key)));
    }
    for (const auto& entry : manifest.assets) {
        const std::string key = manifest.KeyOf(entry);
        m_bundles.push_back(BuildBundle(entry, key, Cast<AppAssetBundle>(findOld(key))));
        m_assets.Set(key, m_bundles.back());
    }
    for (size_t i = 0; i < m_bundles.size(); ++i) {
        m_bundles[i]->Dependencies.clear();
        for (const uint32_t needed : manifest.assets[i].dependencies)
            m_bundles[i]->Dependencies.push_back(m_bundles[needed]);
    }
    for (const auto& [key, asset] : old)
        if (!m_assets.Contains(key)) m_dropped.push_back(asset);
}

Ref<AppAsset> AppAssetManager::BuildFile(const AppManifestData::Info& entry, const std::string& key,
                                         const Ref<AppAsset>& old) {
    const bool isSame = old && !Cast<AppAssetBundle>(old) && old->IsDiff(entry.size, entry.checksum);
    return isSame ? old : MakeRef<AppAsset>(*this, key, entry);
}

Ref<AppAssetBundle> AppAssetManager::BuildBundle(const AppManifestData::Asset& entry, const std::string& key,
                                                 const Ref<AppAssetBundle>& old) {
    if (old && old->ResourceVersion() == entry.version && old->IsDiff(entry.size, entry.checksum)) return old;
    if (m_needUpdateAssets) m_needUpdateAssets->push_back(key);
    return MakeRef<AppAssetBundle>(*this, key, entry);
}

// ---- Progress of the update, which outlasts a restart ----

const std::vector<std::string>* AppAssetManager::GetNeedUpdateBundleList() const {
    return m_needUpdateAssets ? &*m_needUpdateAssets : nullptr;
}

void AppAssetManager::RecordUpdateDone(const std::string& key) {
    Guarded("the progress of the update",
            [&] { Files::Append(PathManifestProgress(), fmt::format("{},{}\n", key, ServerResourseVersion)); });
    if (m_needUpdateAssets) std::erase(*m_needUpdateAssets, key);
}

void AppAssetManager::DeleteUpdateDonesConfig() { AppFileInfo::Of(PathManifestProgress()).Delete(); }

std::map<std::string, uint32_t> AppAssetManager::GetUpdateDones() {
    std::map<std::string, uint32_t> dones;
    if (!Files::Exists(PathManifestProgress())) return dones;
    std::istringstream lines(Files::ReadText(PathManifestProgress()));
    for (std::string line; std::getline(lines, line);) {
        const size_t comma = line.rfind(',');
        if (comma == line.npos) continue;
        if (const auto version = ParseWhole<uint32_t>(std::string_view(line).substr(comma + 1)))
            dones[line.substr(0, comma)] = *version;
    }
    return dones;
}

// Removes the bundles that an interrupted update has already downloaded from the list of needed ones. They count if
// their file exists and has the offered version.
void AppAssetManager::MergeNeedUpdateAssets() {
    if (!m_needUpdateAssets || m_needUpdateAssets->empty()) return;
    const auto dones = GetUpdateDones();
    const size_t count = std::erase_if(*m_needUpdateAssets, [&](const std::string& key) {
        const auto done = dones.find(key);
        return done != dones.end() && done->second == ServerResourseVersion && m_assets[key]->HasCopyOfItsSize();
    });
    OvrenDebug::Log(
        fmt::format("MergeNeedUpdateAssets Done Count:{} Result Count:{}", count, m_needUpdateAssets->size()));
}

// ---- Switching to the new manifest ----

// Replaces the old manifest by the downloaded one. Its checksum is saved first. If the game ends before the file is
// moved, the next start recognizes the file by the checksum and moves it.
void AppAssetManager::SetupManifest() {
    m_isUpdating = false;
    if (!IsDownloadManifest || !Files::Exists(PathManifestTemp())) return;
    IsLocalOnly = false;
    AppSaveDataManager::SetString(kChecksum, fmt::format("{}", GetFnv64OfFile(PathManifestTemp()).value_or(0)));
    AppSaveDataManager::SetInt(kVersion, static_cast<int32_t>(Version()));
    if (!AppSaveDataManager::Save() || !AppFileInfo::Of(PathManifestTemp()).MoveTo(PathManifest()))
        return AppResource::OpenErrorDialog(AppResource::ErrorType::FileNotFound, PathManifestTemp());
    for (const auto& asset : std::exchange(m_dropped, {}))
        if (!m_assets.Contains(asset->Name())) asset->Destroy();
    Assets::Current().ForgetAll();
}

void AppAssetManager::FinishSetup() {
    if (!Files::Exists(PathManifestTemp())) return;
    AppFileInfo file = AppFileInfo::Of(PathManifestTemp());
    const auto checksum = GetChecksum();
    if (checksum && GetFnv64OfFile(file.FullName()) == checksum)
        file.MoveTo(PathManifest());
    else
        file.Delete();
}
