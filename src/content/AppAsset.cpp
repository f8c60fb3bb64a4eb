/*
 * Decides which copy of a content file is used and keeps its path in m_file, where an empty path
 * means that no copy has been accepted yet. Verify, Accept and CopyBaniry set the path, and
 * ClearVerify empties it. A download runs as a separate order, which hands its finished file back
 * through Accept.
 */
#include "content/AppAsset.h"

#include "content/AppAssetDownload.h"
#include "content/AppAssetManager.h"
#include "content/AppFileInfo.h"
#include "content/AppUtils.h"
#include "content/ContentFile.h"
#include "core/OvrenDebug.h"
#include "engine/device/Files.h"

AppAsset::AppAsset(AppAssetManager& parent, std::string key, const AppManifestData::Info& entry)
    : m_parent(parent),
      m_name(std::move(key)),
      m_checksum(entry.checksum),
      m_size(entry.size),
      m_resourceVersion(entry.version),
      m_localStreaming(entry.localStreaming) {}

AppAsset::~AppAsset() {
    if (m_order) m_order->Abort();
}

std::string AppAsset::StoragePath() const { return AppAssetManager::PathOf(m_name); }
std::string AppAsset::PackagePath() const { return AppPath::Streaming() + m_name; }

bool AppAsset::LocalStreaming() const {
    // With a supported version of 12, a file of version 13 doesn't count as packaged, even if its
    // manifest entry has the flag.
    return m_localStreaming && m_resourceVersion <= AppUtils::ManifestSupportVersion();
}

// ---- Checking ----

bool AppAsset::Verify() {
    if (IsFile()) return true;
    // The packaged copy comes before a downloaded one and is accepted without a look at size or
    // checksum.
    if (LocalStreaming()) {
        m_file = PackagePath();
        return true;
    }
    const std::string path = StoragePath();
    if (!Files::Exists(path)) return false;
    if (IsRight(path)) {
        m_file = path;
        return true;
    }
    // Deletes the wrong file, except during an update: it may be the old version, which is still needed if the update
    // isn't finished.
    if (!m_parent.IsUpdating()) AppFileInfo::Of(path).Delete();
    return false;
}

bool AppAsset::IsRight(const std::string& path) const {
    const int64_t size = Files::Size(path);
    // The size is compared first because the checksum has to read the whole file.
    if (size != m_size) {
        OvrenDebug::LogWarning(fmt::format("Size NG: {} size:{} now:{}", path, m_size, size));
        return false;
    }
    if (GetFnv64OfFile(path) == m_checksum) return true;
    OvrenDebug::LogWarning("checksum NG: " + path);
    return false;
}

bool AppAsset::HasCopyOfItsSize() const {
    const std::string path = StoragePath();
    return Files::Exists(path) && Files::Size(path) == m_size;
}

// ---- Downloading and deleting the file ----

Ref<ContentRequest> AppAsset::Download(std::string_view tag, Finished finished) {
    if (tag.empty()) OvrenDebug::LogError("Download tagName null");
    if (IsDownloaded()) {
        auto request = MakeRef<ContentRequest>();
        request->Finish();
        finished(m_name);
        return request;
    }
    // AppAssetDownload::OnDone clears m_order, so a later call starts a new download.
    if (!m_order) {
        const auto order = MakeRef<AppAssetDownload>(*this);
        m_order = order.Get();
        m_parent.AddOrder(order);
    }
    return m_order->Add(tag, std::move(finished));
}

bool AppAsset::Accept(const std::string& downloaded) {
    AppFileInfo file = AppFileInfo::Of(downloaded);
    // The check comes before the move, so a wrong download can't replace the stored copy.
    if (!IsRight(downloaded) || !file.MoveTo(StoragePath())) {
        file.Delete();
        return false;
    }
    m_file = file.FullName();
    return true;
}

bool AppAsset::CopyBaniry() {
    if (!LocalStreaming() || Files::Exists(StoragePath())) return true;
    if (!AppFileInfo::Of(PackagePath()).CopyTo(StoragePath())) return false;
    m_file = StoragePath();
    return true;
}

void AppAsset::Destroy() {
    Release();
    if (m_order) m_order->Abort();
    AppFileInfo::Of(StoragePath()).Delete();
    // Without this, Verify would still report the deleted file as usable.
    ClearVerify();
}
