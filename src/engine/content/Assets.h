#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <typeindex>
#include <vector>

#include "engine/Delegate.h"
#include "engine/Engine.h"
#include "engine/content/Asset.h"
#include "engine/data/Bytes.h"

namespace engine {

class Bundle;
class SpriteAtlas;

// A file of content, from a folder or out of a bundle.
struct AssetFile {
    std::string name;  // "Prefab2/Shop.xml"
    std::string path;  // on the disk; empty inside a bundle
    Bytes bytes;

    std::string_view Text() const { return AsText(bytes); }
};

// How assets of one class are found and made. The module that has the class says so once:
//
//     static const bool known = Assets::Teach<Texture>({.word = "picture", .suffixes = {".png", ".jpg"},
//                                                       .read = [](const AssetFile& file) { … }});
struct AssetKind {
    std::string word;                                         // for messages
    std::vector<std::string> suffixes;                        // tried in this order
    std::vector<std::string> folders;                         // where a short name is looked for after the plain one
    std::function<Ref<Asset>(const AssetFile& file)> read;    // throws with the reason
    std::function<Ref<Asset>(const std::string& name)> make;  // without a file; may return nothing
    // For one that somebody will bring as soon as he hears of it; may return nothing.
    std::function<Ref<Asset>(const std::string& name)> await;
    std::function<Ref<Asset>(const std::string& name)> standIn;  // shown in place of an unknown one
    bool isUsual = true;                   // what a file with such a suffix becomes when nobody asks for another class
    const std::type_info* type = nullptr;  // filled in by Teach
};

// An asset, or all of a bundle, that is being loaded over several frames.
class AssetRequest : public Object {
public:
    float Progress() const { return progress_; }
    bool IsDone() const { return progress_ >= 1; }
    Ref<Asset> Result() const { return assets_.empty() ? nullptr : assets_.front(); }  // nothing if there is none
    const std::vector<Ref<Asset>>& All() const { return assets_; }
    void Abort();

private:
    friend class Assets;
    std::vector<std::function<Ref<Asset>()>> steps_;
    size_t nextStep_ = 0;
    float progress_ = 0;
    std::vector<Ref<Asset>> assets_;
};

// Files that come from elsewhere than a folder, such as downloaded ones, by their full names: "figures/elder.xml".
class AssetSource : public Object {
public:
    virtual bool HasFile(std::string_view name) = 0;
    virtual std::optional<Bytes> ReadFile(std::string_view name) = 0;
    virtual std::vector<std::string> ListFiles(const std::string& folder) = 0;  // perhaps all in lower case
};

// Finds everything that the game loads by name, without its suffix: "Prefab2/Shop". It looks into the open
// bundles first, the one opened last before the others, then into the source, then into the folders. An asset stays
// loaded as long as somebody holds it, and until UnloadUnused.
class Assets : public Module {
public:
    static Assets& Current() { return Engine::Get<Assets>(); }
    Assets();
    ~Assets() override;

    template <class T>
    static bool Teach(AssetKind kind) {
        return Teach(typeid(T), std::move(kind));
    }

    // The asset of that name, or nothing.
    template <class T>
    Ref<T> Find(std::string_view name) {
        return Cast<T>(Find(typeid(T), name));
    }
    // The same, but for an unknown name it logs a line and gives a visible stand-in.
    template <class T>
    Ref<T> Get(std::string_view name) {
        return Cast<T>(Get(typeid(T), name));
    }
    Ref<Asset> Find(const std::type_info& type, std::string_view name);
    Ref<Asset> Get(const std::type_info& type, std::string_view name);
    // Loads it in a later frame. Only a few milliseconds of each frame go into such loads.
    template <class T>
    Ref<AssetRequest> LoadLater(std::string name) {
        return LoadLater(typeid(T), std::move(name));
    }
    Ref<AssetRequest> LoadLater(const std::type_info& type, std::string name);

    // Whether a file describes it. Some assets are made without.
    bool HasFile(const std::type_info& type, const std::string& name) const { return HasFile(KindOf(type), name); }
    // What a file usually becomes; nothing for an unknown suffix.
    static const std::type_info* ClassOfFile(std::string_view name);

    // Drops what nobody but this module holds.
    void UnloadUnused();
    // Forgets an asset at once; the next load reads it again.
    void Forget(const Ref<Asset>& asset);
    // Files have changed. All that is asked for from now on is read anew; whoever shows something keeps it.
    void ForgetAll();
    Signal<> onForgetAll;

    void AddFolder(std::string folder);
    void SetSource(AssetSource* source) { source_ = source; }
    // A file by its full name: "language/lang_en.txt".
    std::optional<AssetFile> Open(std::string_view name) const;
    bool Has(std::string_view name) const;
    std::vector<std::string> List(const std::string& folder) const;  // full names, sorted

    // A sprite of an atlas that is not loaded is wanted. Whoever has the atlas hands it to the answer, now or
    // later; until then the sprite shows a stand-in.
    using AtlasAnswer = Delegate<void(Ref<SpriteAtlas>)>;
    Signal<const std::string&, const AtlasAnswer&> onAtlasWanted;

    void OnPhase(Phase phase) override;

private:
    friend class Bundle;
    using Key = std::pair<std::type_index, std::string>;

    static bool Teach(const std::type_info& type, AssetKind kind);
    static AssetKind& KindOf(const std::type_info& type);
    // What becomes of a file: the wanted class if it can, else the usual one; nothing for an unknown suffix.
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
    std::vector<Bundle*> bundles_;  // that are open
    std::map<Key, Ref<Asset>> loaded_;
    std::map<Key, std::string> fullNames_;  // of short and of unknown names, as of the sources that are open
    std::map<Key, Ref<Asset>> standIns_;
    std::vector<Key> loading_;  // to notice an asset that consists of itself
    std::vector<Ref<AssetRequest>> requests_;
};

}  // namespace engine
