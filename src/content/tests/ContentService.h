#pragma once
#include <gtest/gtest.h>

#include <thread>

#include "content/AppAssetManager.h"
#include "content/AppDownloadProgress.h"
#include "content/AppResourceManager.h"
#include "content/AppSaveDataManager.h"
#include "content/ContentFile.h"
#include "engine/Engine.h"
#include "engine/content/Bundle.h"
#include "engine/device/Files.h"
#include "server/host/WebServer.h"

// A content service on this machine, and the parts of the game that use it.
class ContentService {
public:
    ContentService() {
        Clock::SetManual(1'700'000'000);
        web.onRequest = [this](const server::WebRequest& request) {
            requests.push_back(request.path);
            if (mischief)
                if (auto answer = mischief(request)) return *answer;
            const auto file = files.find(request.path);
            return file == files.end() ? server::WebAnswer{.status = 404, .body = "nothing here"}
                                       : server::WebAnswer{.body = file->second};
        };
        SetLines(1);
        AppAssetManager::ServerResourseVersion = 0;
        const auto root = SceneObject::Create("GameRoot");
        root->AddComponent<AppSaveDataManager>();
        root->AddComponent<AppResourceManager>();
        root->AddComponent<AppDownloadProgress>();
        content = AppResourceManager::AssetManager();
    }

    // Gives the game `count` addresses of the content service, which all lead to this server.
    void SetLines(size_t count) {
        AppAssetManager::ResourceUrl =
            LocalizedString::ServerURL(std::vector<std::string>(count, web.Address("http") + "prod"));
        AppAssetManager::NextLine();
    }

    // Adds a bundle to the next version of the content, or replaces the bundle with this key.
    void Put(const std::string& key, const Bytes& file, std::vector<uint32_t> dependencies = {},
             bool isMasked = false) {
        const auto old =
            std::ranges::find(manifest.assets, key, [&](const auto& entry) { return manifest.KeyOf(entry); });
        AppManifestData::Asset& entry = old == manifest.assets.end() ? manifest.assets.emplace_back() : *old;
        manifest.SetKey(entry, key);
        entry.checksum = GetFnv64(file);
        entry.size = static_cast<uint32_t>(file.size());
        entry.version = manifest.version + 1;
        entry.dependencies = std::move(dependencies);
        entry.isProtect = isMasked;
        files[fmt::format("/prod/master/Android-{}/resource/{}", entry.version, key)] = AsText(file);
    }
    void PutText(const std::string& key, const std::string& text) { Put(key, {text.begin(), text.end()}); }
    // Publishes a new version of the content, with all files that were put before.
    void Publish() {
        AppAssetManager::ServerResourseVersion = ++manifest.version;
        files[fmt::format("/prod/master/Android-{}/manifest", manifest.version)] = AsText(manifest.Write());
    }

    // Runs frames without advancing the clock until `isSo` returns true. Returns false after too many frames. Sleeps
    // between frames, because the connection needs real time.
    template <class Condition>
    bool Wait(Engine& engine, const Condition& isSo) {
        for (int i = 0; i < 50'000 && !isSo(); ++i) {
            web.Poll();
            engine.Frame(0);
            if (i > 100) std::this_thread::sleep_for(std::chrono::microseconds(100));
        }
        return isSo();
    }

    // Carries out an update. `frame` is called in each frame while it waits.
    template <class Frame>
    bool Update(Engine& engine, Frame frame) {
        const auto isReady = [&](bool isSo) {
            frame();
            return isSo;
        };
        content->DownloadManifest();
        if (!Wait(engine, [&] { return isReady(!content->IsDownload()); })) return false;
        if (const auto* needed = content->GetNeedUpdateBundleList())
            for (const std::string& key : std::vector(*needed))
                AppResourceManager::Download(key, "Update", {content, &AppAssetManager::RecordUpdateDone});
        if (!Wait(engine, [&] { return isReady(!content->IsDownload()); })) return false;
        content->DeleteUpdateDonesConfig();
        content->SetupManifest();
        return content->Version() == manifest.version;
    }

    server::WebServer web;
    std::map<std::string, std::string> files;  // content of the files on the server, by path
    std::function<std::optional<server::WebAnswer>(const server::WebRequest&)> mischief;
    std::vector<std::string> requests;
    AppManifestData manifest;
    Handle<AppAssetManager> content;
};

class ContentServiceTest : public testing::Test {
protected:
    ContentServiceTest() { Files::SetPackageFolder(Files::PrivateFolder() + "/package"); }
    template <class Condition>
    bool Wait(const Condition& isSo) {
        return service.Wait(engine, isSo);
    }
    bool Update() {
        return service.Update(engine, [] {});
    }
    static std::string Stored(const std::string& key) {
        const std::string path = AppAssetManager::PathOf(key);
        return Files::Exists(path) ? Files::ReadText(path) : "";
    }

    Engine engine;
    ContentService service;
    AppAssetManager& content = *service.content;
};
