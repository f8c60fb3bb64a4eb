#pragma once
#include <string>
#include <string_view>

#include "content/AppManifestData.h"
#include "content/ContentRequest.h"

class AppAssetManager;
class AppAssetOrder;

// A file of the downloadable content: where it is on the device, whether it is the right one, and how to get it.
class AppAsset : public Object {
public:
    AppAsset(AppAssetManager& parent, std::string key, const AppManifestData::Info& entry);
    ~AppAsset() override;

    const std::string& Name() const { return m_name; }  // key of the file: "ui/shop.prefab"
    uint32_t Size() const { return m_size; }
    uint32_t ResourceVersion() const { return m_resourceVersion; }
    bool IsDiff(uint32_t size, uint64_t checksum) const { return m_size == size && m_checksum == checksum; }
    // Returns whether the app was delivered with a copy that is still new enough.
    bool LocalStreaming() const;

    // Looks for the file and checks it, unless that has been done. A wrong file is deleted.
    bool Verify();
    bool IsDownloaded() { return Verify(); }
    bool IsFile() const { return !m_file.empty(); }         // the file was found and checked
    const std::string& FullName() const { return m_file; }  // path of the checked file; empty before
    void ClearVerify() { m_file.clear(); }
    bool HasCopyOfItsSize() const;  // a file of the right size exists; its content isn't checked

    using Finished = Delegate<void(const std::string& path)>;
    // Downloads the file. The request ends when it has arrived; `finished` gets its key. Simultaneous requests share
    // one download.
    Ref<ContentRequest> Download(std::string_view tag, Finished finished);
    // Replaces the old copy if the downloaded file is the right one; otherwise deletes the downloaded file.
    bool Accept(const std::string& downloaded);
    void ClearOrder() { m_order = nullptr; }

    bool CopyBaniry();  // copies the file out of the app's package, so that other libraries can open it
    void Destroy();     // deletes the downloaded copy, too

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
