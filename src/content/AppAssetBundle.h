#pragma once
#include "content/AppAsset.h"
#include "content/AppTagPointer.h"

namespace engine {
class AssetRequest;
class Bundle;
}  // namespace engine

// A content file that holds one object of the game, such as a window's XML file. It may need other bundles. Callers
// identify themselves by a tag. The bundle counts each tag's references to the open file and to the loaded object, and
// releases either of them when no tag refers to it any more.
class AppAssetBundle : public AppAsset {
public:
    AppAssetBundle(AppAssetManager& parent, std::string key, const AppManifestData::Asset& entry);
    ~AppAssetBundle() override;

    // Other bundles that this one needs; opened before it, in this order.
    std::vector<Ref<AppAssetBundle>> Dependencies;

    enum class Use { Itself, Dependency };
    void Open(std::string_view tag, Use use = Use::Itself);
    // Removes one of the tag's references to the open file. The dependencies stay open until the tag is released.
    void Close(std::string_view tag);
    // Returns the file's content without the protection by MaskBundle; throws if the file can't be read.
    Bytes ReadFile() const;

    // Returns the object from the open file: the one of the class `type`, otherwise the first one. Returns nothing if
    // the file isn't open or holds no object.
    Ref<Asset> Load(const std::type_info& type);
    Ref<AssetRequest> LoadAsync(const std::type_info& type);

    const Ref<Asset>& Obj() const { return m_obj; }
    void SetObj(Ref<Asset> object) { m_obj = std::move(object); }
    Ref<Asset> GetObj(std::string_view tag);  // returns the loaded object and adds a reference of the tag
    void ReleaseObject(std::string_view tag);

    void ReleaseTag(std::string_view tag);
    void Release() override;  // closes the file and frees the object, even if callers still hold references

private:
    bool IsMasked() const { return m_isProtect && !LocalStreaming(); }
    void OpenFile();
    void DropUnused();

    bool m_isProtect;
    Ref<Bundle> m_assetBundle;
    Ref<AssetRequest> m_loading;
    Ref<Asset> m_obj;
    AppTagPointer m_tagOpen, m_tagDependencyOpen, m_tagObject;
};
