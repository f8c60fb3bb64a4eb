/*
 * Turns text, files and byte content into MD5 digests and writes these as hexadecimal text.
 */
#include "core/OvrenUtils.h"
#include "engine/data/Crypto.h"
#include "engine/data/FileDigest.h"
#include "engine/device/Files.h"

std::string OvrenUtils::EncryptString(std::string_view text) { return ToHex(Md5(AsBytes(text))); }

std::string OvrenUtils::GetMD5HashFromFile(const std::string& fileName) {
    try {
        return ToHex(Md5OfFile(fileName));
    } catch (const std::exception& failure) {
        throw FileError(std::string("GetMD5HashFromFile() fail, error:") + failure.what());
    }
}

std::string OvrenUtils::EncryptByPath(const std::string& filePath) { return ShortMd5(Files::Read(filePath)); }

std::string OvrenUtils::ShortMd5(std::span<const uint8_t> content) {
    std::string text;
    // A byte below 16 gives a single digit, as 0x0a gives "a", so the text can be shorter than 32
    // characters.
    for (const uint8_t byte : Md5(content)) text += fmt::format("{:x}", byte);
    return text;
}
