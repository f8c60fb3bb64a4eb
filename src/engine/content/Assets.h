#pragma once
#include <typeindex>

#include "engine/Engine.h"
#include "engine/data/Bytes.h"

namespace engine {

class Bundle;
class SpriteAtlas;

// A file of content, from a folder or out of a bundle.
struct AssetFile {
    std::string name;  // full name: "Prefab2/Shop.xml"
    std::string path;  // path on the disk; empty if the file comes from a bundle or an AssetSource
    Bytes bytes;

    std::string_view Text() const { return AsText(bytes); }
};

// How assets of one class are found and created. The module with the class registers it once:
//
//     static const bool known = Assets::Teach<Texture>({.word = "picture", .suffixes = {".png", ".jpg"},
//                                                       .read = [](const AssetFile& file) { … }});
struct AssetKind {
    std::string word;                   // name of the class in log messages
    std::vector<std::string> suffixes;  // endings of the files' names, tried in this order
    // Folders in which a short name is searched if no file has exactly that name.
    std::vector<std::string> folders;
    std::function<Ref<Asset>(const AssetFile& file)> read;  // reads an asset; throws with the reason if it is damaged
    // Creates an asset that has no file; may return null.
    std::function<Ref<Asset>(const std::string& name)> make;
    // Called if an asset isn't found but may still arrive, such as a sprite whose atlas isn't loaded yet. Returns a
    // stand-in that later becomes the real asset, or null.
    std::function<Ref<Asset>(const std::string& name)> await;
    // Returns a visible replacement for an asset that is missing or damaged.
    std::function<Ref<Asset>(const std::string& name)> standIn;
    // Whether files with these suffixes are loaded as this class if no class is requested.
    bool isUsual = true;
    const std::type_info* type = nullptr;  // the class of these assets; filled in by Teach
};

// The loading of one asset, or of all assets in a bundle, over several frames.
class AssetRequest : public Object {
public:
    float Progress() const { return progress_; }
    bool IsDone() const { return progress_ >= 1; }
    // Returns the first loaded asset; null if there is none.
    Ref<Asset> Result() const { return assets_.empty() ? nullptr : assets_.front(); }
    const std::vector<Ref<Asset>>& All() const { return assets_; }
    void Abort();

private:
    friend class Assets;
    std::vector<std::function<Ref<Asset>()>> steps_;
    size_t nextStep_ = 0;
    float progress_ = 0;
    std::vector<Ref<Asset>> assets_;
};

// A source of files that lie in no folder, such as downloaded ones. It knows them by their full names:
// "scenes/MainPlain.xml".
class AssetSource : public Object {
public:
    virtual bool HasFile(std::string_view name) = 0;
    virtual std::optional<Bytes> ReadFile(std::string_view name) = 0;
    // Returns the full names of the files in this folder, perhaps in lower case.
    virtual std::vector<std::string> ListFiles(const std::string& folder) = 0;
};

// Finds everything that the game loads by name, without its suffix: "Prefab2/Shop". The open bundles are searched
// first, the latest one before the others, then the AssetSource, then the folders. An asset stays loaded until
// UnloadUnused finds that nothing else refers to it.
class Assets : public Module {
public:
    static Assets& Current() { return Engine::Get<Assets>(); }
    Assets();
    ~Assets() override;

    template <class T>
    static bool Teach(AssetKind kind) {
        return Teach(typeid(T), std::move(kind));
    }

    // Returns the asset with this name, or nothing.
    template <class T>
    Ref<T> Find(std::string_view name) {
        return Cast<T>(Find(typeid(T), name));
    }
    // Returns the asset with this name. If there is none, returns a visible stand-in, and logs an error unless the
    // asset can still arrive with its atlas.
    template <class T>
    Ref<T> Get(std::string_view name) {
        return Cast<T>(Get(typeid(T), name));
    }
    Ref<Asset> Find(const std::type_info& type, std::string_view name);
    Ref<Asset> Get(const std::type_info& type, std::string_view name);
    // Loads the asset in later frames. Only a few milliseconds of each frame go into such loads.
    template <class T>
    Ref<AssetRequest> LoadLater(std::string name) {
        return LoadLater(typeid(T), std::move(name));
    }
    Ref<AssetRequest> LoadLater(const std::type_info& type, std::string name);

    // Returns whether the asset has a file. Some assets are created without one.
    bool HasFile(const std::type_info& type, const std::string& name) const { return HasFile(KindOf(type), name); }
    // Returns the class as which a file is loaded if none is requested; null for an unknown suffix.
    static const std::type_info* ClassOfFile(std::string_view name);

    // Frees all assets to which nothing else refers.
    void UnloadUnused();
    // Forgets an asset at once; the next load reads it again.
    void Forget(const Ref<Asset>& asset);
    // To be called when files have changed: each later request reads its file again. Assets that are in use stay as
    // they are.
    void ForgetAll();
    Signal<> onForgetAll;

    void AddFolder(std::string folder);
    void SetSource(AssetSource* source) { source_ = source; }
    // Returns a file by its full name, such as "language/lang_en.txt", or nothing.
    std::optional<AssetFile> Open(std::string_view name) const;
    bool Has(std::string_view name) const;
    std::vector<std::string> List(const std::string& folder) const;  // returns the full names of the files, sorted

    // Emitted with the name of an atlas that isn't loaded, when one of its sprites is requested. The receiver passes
    // the atlas to the AtlasAnswer, at once or later. Until then the sprite shows a stand-in.
    using AtlasAnswer = Delegate<void(Ref<SpriteAtlas>)>;
    Signal<const std::string&, const AtlasAnswer&> onAtlasWanted;

    void OnPhase(Phase phase) override;

private:
    friend class Bundle;
    using Key = std::pair<std::type_index, std::string>;

    static bool Teach(const std::type_info& type, AssetKind kind);
    static AssetKind& KindOf(const std::type_info& type);
    // Returns how a file is loaded: as the class `wanted` if that has the file's suffix, otherwise as the default class
    // for the suffix. Null for an unknown suffix.
    static const AssetKind* KindOfFile(std::string_view name, const std::type_info& wanted);

    bool HasFile(const AssetKind& kind, const std::string& name) const;
    std::string FullName(const AssetKind& kind, const std::string& name) const;
    Ref<Asset> Load(const AssetKind& kind, const std::string& name);
    Ref<Asset> Read(const AssetKind& kind, const AssetFile& file, const std::string& name);
    template <class Step>
    static Ref<Asset> Make(const AssetKind& kind, const std::string& name, const Step& step);
    Ref<AssetRequest> Enqueue(std::vector<std::function<Ref<Asset>()>> steps);

    std::vector<std::string> folders_;
    Handle<AssetSource> source_;
    std::vector<Bundle*> bundles_;  // open bundles, in the order of opening
    std::map<Key, Ref<Asset>> loaded_;
    // The full name that was found for each requested name; emptied when folders or bundles change.
    std::map<Key, std::string> fullNames_;
    // Replacements for assets that are missing or still to come; emptied by UnloadUnused.
    std::map<Key, Ref<Asset>> standIns_;
    std::vector<Key> loading_;  // the chain of assets that are being loaded, to notice an asset that contains itself
    std::vector<Ref<AssetRequest>> requests_;
};

}  // namespace engine
