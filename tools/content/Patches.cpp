#include "Patches.h"

#include <filesystem>

#include "content/ContentNames.h"
#include "engine/data/Crypto.h"
#include "engine/device/Files.h"

static Bytes PrivateKey(const std::string& package) {
    const std::string folder = package + "-keys", file = folder + "/patches";
    if (!Files::Exists(file)) {
        // Nobody else may look into the folder, not even while the key is being written.
        Files::CreateFolder(folder);
        std::filesystem::permissions(folder, std::filesystem::perms::owner_all);
        Files::Write(file, engine::RandomBytes(32));
    }
    return Files::Read(file);
}

void WritePatches(const std::string& assets, const std::string& package) {
    const Bytes key = PrivateKey(package);
    Files::Write(package + "/System/PatchKey.txt", engine::ToBase64(engine::PublicKeyOf(key)));

    const std::string source = assets + "/patches/HotFix.lua";
    const std::string target = package + "/" + ContentNames::GameDll_path + ContentNames::GameDll_filename;
    if (!Files::Exists(source)) return Files::Delete(target);
    const Bytes script = Files::Read(source);
    Bytes signedScript = engine::Sign(script, key);
    signedScript.insert(signedScript.end(), script.begin(), script.end());
    Files::Write(target, signedScript);
}
