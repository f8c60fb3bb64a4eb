#pragma once
#include "content/AppManifestData.h"
#include "content/ContentRequest.h"

class AppAssetManager;
class AppAssetOrder;

// A file of the downloadable content. It knows its place on the device, checks its size and checksum, and can download
// it.
class AppAsset : public Object {
public:
    AppAsset(AppAssetManager& parent, std::string key, const AppManifestData::Info& entry);
    ~AppAsset() override;

    const std::string& Name() const { return m_name; }  // key of the file: "ui/shop.prefab"
    uint32_t Size() const { return m_size; }
    uint32_t ResourceVersion() const { return m_resourceVersion; }
    bool IsDiff(uint32_t size, uint64_t checksum) const { return m_size == size && m_checksum == checksum; }
    // Returns whether the app's own package holds a copy of the file that is still current.
    bool LocalStreaming() const;

    // Returns whether the device has a usable copy of the file: one in the app's package, or a downloaded one with the
    // right size and checksum. Once a copy is found, it isn't checked again until ClearVerify. A wrong file is deleted,
    // except during an update.
    bool Verify();
    bool IsDownloaded() { return Verify(); }
    bool IsFile() const { return !m_file.empty(); }         // returns whether Verify has found a usable copy
    const std::string& FullName() const { return m_file; }  // path of the copy that Verify found
    void ClearVerify() { m_file.clear(); }
    bool HasCopyOfItsSize() const;  // returns whether a downloaded copy has the right size; its content isn't checked

    using Finished = Delegate<void(const std::string& path)>;
    // Downloads the file, unless there is a usable copy. `finished` gets the file's key after a success. After a
    // failure the player is offered another try, so the returned request ends only with a success or an abort. Calls at
    // the same time share one download.
    Ref<ContentRequest> Download(std::string_view tag, Finished finished);
    // Replaces the old copy if the downloaded file is the right one; otherwise deletes the downloaded file.
    bool Accept(const std::string& downloaded);
    void ClearOrder() { m_order = nullptr; }

    bool CopyBaniry();  // copies the file from the app's package to the downloads; false after a failure
    void Destroy();     // releases what was loaded from the file and deletes the downloaded copy

    virtual void Release() {}

protected:
    std::string StoragePath() const;  // path of the downloaded copy
    std::string PackagePath() const;

private:
    bool IsRight(const std::string& path) const;

    AppAssetManager& m_parent;
    std::string m_name;
    uint64_t m_checksum;
    uint32_t m_size, m_resourceVersion;
    bool m_localStreaming;
    std::string m_file;
    Handle<AppAssetOrder> m_order;
};
