#include "BuildRecord.h"

#include "engine/data/Crypto.h"
#include "engine/data/Json.h"
#include "engine/device/Files.h"

namespace {
constexpr const char* kRecord = "/.made-of.json";
}

BuildRecord::BuildRecord(std::string folder) : folder_(std::move(folder)) {
    if (!Files::Exists(folder_ + kRecord)) return;
    const Json record = Json::Parse(Files::ReadText(folder_ + kRecord));
    for (const auto& [file, digest] : record.GetMembers()) known_[file] = digest.AsText();
}

bool BuildRecord::Make(const std::string& file, std::string_view madeOf, const std::function<Bytes()>& make) {
    const std::string path = folder_ + "/" + file;
    const std::string digest = ToHex(Md5(AsBytes(madeOf)));
    {
        const std::lock_guard lock(wantedLock_);
        wanted_[file] = digest;
    }
    const auto known = known_.find(file);
    if (known != known_.end() && known->second == digest && Files::Exists(path)) return false;
    Files::Write(path, make());
    return true;
}

void BuildRecord::Finish() {
    for (const auto& [file, digest] : known_)
        if (!wanted_.contains(file)) Files::Delete(folder_ + "/" + file);
    Json record = Json::Object();
    for (const auto& [file, digest] : wanted_) record.Set(file, digest);
    Files::Write(folder_ + kRecord, record.ToText());
    known_ = std::move(wanted_);
}
