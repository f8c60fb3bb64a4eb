#include "Patches.h"

#include <filesystem>

#include "content/ContentNames.h"
#include "engine/content/TemplateValue.h"
#include "engine/data/Crypto.h"
#include "engine/device/Files.h"
#include "patches/PatchPackage.h"
#include "patches/PatchScript.h"

static Bytes PrivateKey(const std::string& assets) {
    const std::string folder = assets + "/../keys", file = folder + "/patches";
    if (!Files::Exists(file)) {
        // Only the owner may open the folder, even while the key is being written.
        Files::CreateFolder(folder);
        std::filesystem::permissions(folder, std::filesystem::perms::owner_all);
        Files::Write(file, engine::RandomBytes(32));
    }
    return Files::Read(file);
}

// Returns whether the script has more than comments and empty lines.
static bool HasPatches(std::string_view script) {
    const auto lines = engine::Split(script, "\n");
    return std::ranges::any_of(lines, [](std::string_view line) { return !line.starts_with("--"); });
}

// Loads the script as the game does. The game refuses the whole script if it has a single mistake, such as a misspelt
// name.
static void Try(const std::string& script) {
    const bool isPatchable = !PatchSlot::All().empty();  // a quick build has no slots for patches
    if (isPatchable) PatchScript("HotFix.lua", script);
}

void WritePatches(const std::string& assets, const std::string& package) {
    const Bytes key = PrivateKey(assets), publicKey = engine::PublicKeyOf(key);
    Files::Write(package + "/System/PatchKey.txt", engine::ToBase64(publicKey));

    const std::string source = assets + "/patches/HotFix.lua";
    const std::string target = package + "/" + ContentNames::GameDll_path + ContentNames::GameDll_filename;
    if (!Files::Exists(source)) return Files::Delete(target);
    const std::string script(AsText(Files::Read(source)));
    Try(script);
    const auto former =
        Files::Exists(target) ? PatchPackage::Read(AsText(Files::Read(target)), publicKey) : std::nullopt;
    if (former && former->time > 0 && former->script == script) return;
    if (HasPatches(script) && !(former && HasPatches(former->script)))
        fmt::print(
            "Note: the patches are signed with the key in keys/patches. Keep a copy of this file: apps accept only "
            "patches that are signed with the key they were built with.\n");
    // Devices refuse a package that is older than their own. So each package gets a later time than the one before,
    // even if this machine's clock is wrong.
    const int64_t now = std::llrint(Clock::UnixTime());
    Files::Write(target, PatchPackage{script, former ? std::max(now, former->time + 1) : now}.Sign(key));
}
