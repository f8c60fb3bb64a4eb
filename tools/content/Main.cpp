// Builds what the game loads from its readable sources, and checks them:
//
//     content_builder ASSETS PACKAGE     writes tables, sounds, films, pictures of places and signed patches
//     content_builder ASSETS PACKAGE DOWNLOADS    and what the server offers to apps that are installed already
//     content_builder ASSETS             only checks; "--missing" lists the windows that are still to be made
//     content_builder ASSETS --sprites FOLDER     draws the atlases as pictures to look at
//     content_builder ASSETS --films FOLDER       the same for the films, with a picture of each second
#include <cstdio>
#include <future>

#include "BuildRecord.h"
#include "ContentCheck.h"
#include "Downloads.h"
#include "Films.h"
#include "MediaWriter.h"
#include "Patches.h"
#include "Places.h"
#include "SoundLook.h"
#include "SpriteSheets.h"
#include "Synthesizer.h"
#include "engine/Engine.h"
#include "engine/content/XmlFile.h"
#include "engine/data/Crypto.h"
#include "engine/data/Json.h"
#include "engine/device/Files.h"
#include "engine/media/SoundStream.h"

namespace {

void WriteTables(const std::vector<DescribedTable>& tables, const std::string& folder) {
    Json digests = Json::Object();
    for (const DescribedTable& table : tables) {
        const std::string text = TextOf(table);
        Files::Write(fmt::format("{}/{}.txt", folder, table.name), text);
        digests.Set(table.name, ToHex(Md5(AsBytes(text))));
    }
    Files::Write(folder + "/gdsManifest.txt", digests.ToText());
}

// Returns a short piece of music with all kinds of parts and effects, a short sound, and a silence that is as long as
// music. If they change, the synthesizer or the encoder has changed, and all sounds have to be built again.
std::string SampleOfAllSounds() {
    SoundLook look{.length = 1, .drive = 1.5f, .room = 0.5f, .chords = "A3 C4"};
    for (int wave = 0; wave <= static_cast<int>(SoundPart::Wave::Speech); ++wave)
        look.parts.push_back({.wave = static_cast<SoundPart::Wave>(wave),
                              .notes = "1 2",
                              .to = "A4",
                              .length = 0.02f,
                              .hold = 0.2f,
                              .pan = 0.3f,
                              .bright = 2000,
                              .brightTo = 500});
    look.parts.push_back({.wave = SoundPart::Wave::Pad, .notes = "1", .length = 1});  // lasting notes are wider
    for (const char* instrument : {"Harp", "Oboe"})
        look.parts.push_back({.instrument = instrument, .notes = "1+2 1 2 -", .step = 0.2f, .length = 0.4f});
    look.parts.push_back({.instrument = "Flute", .notes = "1", .length = 1});         // a soloist
    look.parts.push_back({.instrument = "Bowed Glass", .notes = "F5", .length = 1});  // has rules of its own
    look.parts.push_back({.recording = "perc_snap", .notes = "1", .length = 0.1f});
    look.parts.push_back({.wave = SoundPart::Wave::Noise, .notes = "1", .length = 0.02f, .bright = 900, .narrow = 3});
    const SoundLook shots{.takes = 2, .parts = {{.wave = SoundPart::Wave::Noise, .notes = "C4 C4", .length = 0.02f}}};
    constexpr size_t kAsMusic = 25;  // seconds
    const std::vector<float> silence(2 * kAsMusic * engine::kSoundRate);
    std::string all;
    for (const auto& sound : {Synthesize(look), Synthesize(shots), silence}) all += AsText(EncodeOgg(sound));
    return all;
}

void WriteSounds(const std::string& assets, const std::string& package) {
    BuildRecord record(package + "/Sound");
    const std::string sample = SampleOfAllSounds();
    std::vector<DescribedSound> sounds;
    for (const std::string& name : Files::List(assets + "/sounds"))
        std::ranges::move(ReadSounds(XmlFile(name, Files::ReadText(assets + "/sounds/" + name))),
                          std::back_inserter(sounds));
    // Music takes seconds each, so all cores share the work.
    std::atomic<size_t> next = 0;
    const auto makeSounds = [&] {
        for (size_t i = next++; i < sounds.size(); i = next++) {
            const SoundLook& look = sounds[i].look;
            const bool isTuned = look.vary > 0 && IsTuned(look);
            record.Make(sounds[i].file, sample + sounds[i].text + (isTuned ? "tuned" : ""),
                        [&] { return EncodeOgg(Synthesize(look), look.vary, look.climb, look.takes, isTuned); });
        }
    };
    std::vector<std::future<void>> workers(std::max(1u, std::thread::hardware_concurrency()));
    for (auto& worker : workers) worker = std::async(std::launch::async, makeSounds);
    for (auto& worker : workers) worker.get();
    record.Finish();
}

// Prints all errors. Of things that have stand-ins, prints the number, and with `isWhole` the list as well. Returns the
// number of errors.
int Report(const std::vector<Complaint>& complaints, bool isWhole) {
    std::map<std::string, std::map<std::string, std::string>> missing;
    int errors = 0;
    for (const auto& [weight, kind, name, place] : complaints) {
        if (weight == Weight::Error)
            ++errors, fmt::print("Note: {}: {}: {}\n", place, kind, name);
        else
            missing[kind].emplace(name, place);
    }
    for (const auto& [kind, names] : missing) {
        fmt::print("{}: {}\n", kind, names.size());
        if (isWhole)
            for (const auto& [name, place] : names) fmt::print("    {}  ({})\n", name, place);
    }
    return errors;
}

}  // namespace

int main(int argc, char** argv) {
    const std::vector<std::string> arguments(argv + 1, argv + argc);
    if (arguments.empty())
        return fmt::print(
                   stderr,
                   "content_builder ASSETS [PACKAGE [DOWNLOADS] | --missing | --sprites FOLDER | --films FOLDER]\n"),
               2;
    try {
        Engine engine;
        if (arguments.size() > 2 && arguments[1] == "--sprites") return DrawSpriteSheets(arguments[2]), 0;
        if (arguments.size() > 2 && arguments[1] == "--films") return DrawFilmSheets(arguments[0], arguments[2]), 0;
        const std::vector<DescribedTable> tables = RunTableScripts(arguments[0] + "/tables");
        const bool isWhole = arguments.size() > 1 && arguments[1] == "--missing";
        if (arguments.size() > 1 && !isWhole) {
            WriteTables(tables, arguments[1] + "/gds");
            WriteSounds(arguments[0], arguments[1]);
            WritePatches(arguments[0], arguments[1]);
            WriteFilms(arguments[0], arguments[1], arguments.size() > 2 ? arguments[2] : "");
            WritePlaces(arguments[0], arguments[1]);
            WritePackagedManifest(arguments[1]);
            if (arguments.size() == 2) return 0;
            WriteOtherDownloads(tables, arguments[0], arguments[2]);
            WriteBundles(arguments[0], arguments[1], arguments[2]);
            Report(CheckContent(tables, arguments[0]), isWhole);  // an error doesn't stop the build, but ./test
            return 0;
        }
        return Report(CheckContent(tables, arguments[0]), isWhole) ? 1 : 0;
    } catch (const std::exception& fault) {
        fmt::print(stderr, "{}\n", fault.what());
        return 1;
    }
}
