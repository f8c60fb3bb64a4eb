/*
 * Measures loading a prefab that is already loaded, reading a manifest of 2,000 entries, and
 * checking a file of 64 MB. PackagedGame writes a small package into the private folder and sets
 * the resource manager up on it, which the benchmarks other than HashMemory need. HashMemory gives
 * the speed of the checksum alone, so the gap to VerifyFile is what the file access and the rest
 * of the check cost.
 */
#include <benchmark/benchmark.h>

#include "content/AppAssetManager.h"
#include "content/AppResourceManager.h"
#include "content/AppSaveDataManager.h"
#include "content/AssetManager.h"
#include "content/ContentFile.h"
#include "engine/Engine.h"
#include "engine/content/Bundle.h"
#include "engine/device/Files.h"

namespace {

// A game whose package has a bundle for each window, and some more.
class PackagedGame {
public:
    // The order matters: the package folder is set and the manifest written before Setup, which
    // runs once the components of the root exist.
    PackagedGame() {
        const std::string package = Files::PrivateFolder() + "/package";
        Files::SetPackageFolder(package);
        AppManifestData manifest;
        for (int i = 0; i < 2000; ++i) {
            auto& entry = manifest.assets.emplace_back();
            manifest.SetKey(entry, fmt::format("prefab2/window{}.prefab", i));
            entry.localStreaming = true;
        }
        const std::string_view window = "<object><object name='title'/></object>";
        // Of the 2,000 windows in the manifest, only this one has a bundle on disk, so it is the
        // only one that LoadPrefab is asked for.
        Files::Write(package + "/AssetBundle/prefab2/window7.prefab",
                     Bundle::Pack({{"Prefab2/Window7.xml", {window.begin(), window.end()}}}));
        Files::Write(package + "/AssetBundle/manifest", manifest.Write());
        const auto root = SceneObject::Create("GameRoot");
        root->AddComponent<AppSaveDataManager>();
        root->AddComponent<AppResourceManager>();
        AppResourceManager::Setup();
    }

private:
    Engine engine_;
};

void LoadLoadedWindow(benchmark::State& state) {
    const PackagedGame game;
    // Loads it once outside the timing, so that the loop measures just the repeated request.
    if (!AssetManager::Instance()->LoadPrefab("Window7")) return state.SkipWithError("it is not there");
    for (auto _ : state) benchmark::DoNotOptimize(AssetManager::Instance()->LoadPrefab("Window7"));
}
BENCHMARK(LoadLoadedWindow)->Unit(benchmark::kMicrosecond);

void ReadManifestOf2000Files(benchmark::State& state) {
    const PackagedGame game;
    for (auto _ : state) AppResourceManager::Setup();
}
BENCHMARK(ReadManifestOf2000Files)->Unit(benchmark::kMillisecond);

// 64 * 1,048,576 = 67,108,864 bytes.
constexpr size_t kLargeFile = 64 << 20;

// As fast as checking can be.
void HashMemory(benchmark::State& state) {
    const Bytes content(kLargeFile, 7);
    for (auto _ : state) benchmark::DoNotOptimize(GetFnv64(content));
    state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * kLargeFile));
}
BENCHMARK(HashMemory)->Unit(benchmark::kMillisecond);

void VerifyFile(benchmark::State& state) {
    const PackagedGame game;
    const Bytes content(kLargeFile, 7);
    Files::Write(AppAssetManager::PathOf("sound/large.ogg"), content);
    AppManifestData::Info entry;
    // Size and checksum are taken from the very content written above, so the check has to read
    // the file to its end and succeed.
    entry.size = kLargeFile;
    entry.checksum = GetFnv64(content);
    AppAsset file(*AppResourceManager::AssetManager(), "sound/large.ogg", entry);
    for (auto _ : state) {
        // Drops the result of the previous round, so that each iteration checks the file anew.
        file.ClearVerify();
        if (!file.Verify()) return state.SkipWithError("the file is refused");
    }
    state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * kLargeFile));
}
BENCHMARK(VerifyFile)->Unit(benchmark::kMillisecond);

}  // namespace
