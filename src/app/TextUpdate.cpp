#include "app/TextUpdate.h"

#include "app/OvrenHttpRequest.h"
#include "core/OvrenDebug.h"
#include "engine/data/Crypto.h"
#include "engine/data/Zip.h"
#include "engine/device/Files.h"
#include "platform/OvrenLocalEventLogManager.h"

namespace {

constexpr std::string_view kSuffix = ".txt";
constexpr uint64_t kLargest = 64 << 20;  // maximum size of an unpacked file in bytes

}  // namespace

std::string TextUpdate::PlainName(std::string fileName) {
    for (size_t at = fileName.find(kSuffix); at != fileName.npos; at = fileName.find(kSuffix))
        fileName.erase(at, kSuffix.size());
    if (fileName.empty() || fileName[0] == '.' || fileName.find_first_of("/\\") != fileName.npos)
        throw WrongJson(fileName + " is no name for a file");
    return fileName;
}

std::vector<OfferedText> TextUpdate::ReadOffers(const Json& list, const ReadOffer& read) {
    std::vector<OfferedText> offers;
    for (const Json& entry : list.Elements())
        Guarded("the list of newer texts", [&] {
            OfferedText text = read(entry);
            text.fileName = PlainName(text.fileName);
            offers.push_back(std::move(text));
        });
    return offers;
}

int TextUpdate::ProgressVal() const { return totalRequestTaskCount > 0 ? kind_.progress / totalRequestTaskCount : 0; }

void TextUpdate::Begin(const std::vector<OfferedText>& offered, Action handle) {
    handle_ = std::move(handle);
    ReadManifest();
    Guarded("what is left of older texts", [&] {  // the update goes on even if deleting fails
        RemoveLeftovers();
        RemoveUnlisted(offered);
    });
    for (const OfferedText& text : offered) {
        const auto stored = std::ranges::find(manifest_, text.fileName, &Json::Members::value_type::first);
        const std::string md5 = stored != manifest_.end() ? stored->second.AsText() : OwnMd5(text.fileName);
        const bool isAsked = std::ranges::count(waiting_, text.fileName, &OfferedText::fileName) > 0;
        if (md5 == text.md5 || isAsked) continue;
        OvrenDebug::Log(fmt::format("need download {} name={}", kind_.subject, text.fileName));
        waiting_.push_back(text);
    }
    totalRequestTaskCount = GetWaitRequestTaskCount();
    if (const char* checkPoint = waiting_.empty() ? kind_.upToDate : kind_.checkPoint)
        OvrenLocalEventLogManager::RecordEvent(checkPoint);
    if (waiting_.empty()) return handle_();
    Request(waiting_);
}

void TextUpdate::Request(const std::vector<OfferedText>& texts) {
    for (const OfferedText& text : texts)
        OvrenHttpRequest::Instance()->AddRequestTask(
            {.id = text.fileName, .url = text.url, .callBack = {this, &TextUpdate::DownloadFinish}});
}

void TextUpdate::EndWaiting(const OfferedText& text) {
    std::erase_if(waiting_, [&](const OfferedText& each) { return each.fileName == text.fileName; });
    handle_();
}

// ---- Files on the device ----

void TextUpdate::ReadManifest() {
    manifest_.clear();
    if (!Files::Exists(FileOf(kind_.manifest))) return;
    Guarded("the list of downloaded texts", [&] {
        const Json stored = Json::Parse(Files::ReadText(FileOf(kind_.manifest)));
        for (const auto& entry : stored.GetMembers())
            if (Files::Exists(FileOf(PlainName(entry.first)))) manifest_.push_back(entry);
    });
}

void TextUpdate::WriteManifest() const { Files::Write(FileOf(kind_.manifest), Json(manifest_).ToText()); }

// Deletes downloaded files that the list of checksums lacks, because their update was interrupted. They may be of any
// age, and would replace the game's own files.
void TextUpdate::RemoveLeftovers() {
    if (!Files::FolderExists(kind_.folder)) return;
    for (const std::string& name : Files::ListAll(kind_.folder)) {
        const auto isKnown = [&](const auto& entry) { return name == entry.first + std::string(kSuffix); };
        if (name != kind_.manifest + std::string(kSuffix) && std::ranges::none_of(manifest_, isKnown))
            Files::Delete(kind_.folder + name);
    }
}

void TextUpdate::RemoveUnlisted(const std::vector<OfferedText>& offered) {
    const size_t count = std::erase_if(manifest_, [&](const auto& entry) {
        if (std::ranges::count(offered, entry.first, &OfferedText::fileName) > 0) return false;
        Files::Delete(FileOf(entry.first));
        return true;
    });
    if (count > 0) WriteManifest();
}

// ---- Downloads ----

void TextUpdate::DownloadFinish(const OvrenDownload& download) {
    const auto found = std::ranges::find(waiting_, download.id, &OfferedText::fileName);
    if (found == waiting_.end()) return;
    const OfferedText text = *found;
    if (download.IsFinished() && Guarded("zip error==", [&] { Save(text, download); })) return EndWaiting(text);
    failed_.push_back(text);
    OnFailed(text, /*isDamaged=*/download.IsFinished());
}

// Unpacks, checks and stores a downloaded file. The old file stays until the new one has been checked.
void TextUpdate::Save(const OfferedText& text, const OvrenDownload& download) {
    const std::string name = text.fileName + std::string(kSuffix);
    const auto files = Unzip(download.content, kLargest);
    const auto file = std::ranges::find(files, name, &ZipEntry::name);
    if (file == files.end()) throw ZipError("there is no " + name + " in its archive");
    if (ToHex(Md5(file->content)) != ToLower(text.md5)) throw ZipError(name + " is damaged");
    Files::Write(FileOf(text.fileName), file->content);
    std::erase_if(manifest_, [&](const auto& entry) { return entry.first == text.fileName; });
    manifest_.emplace_back(text.fileName, text.md5);
    WriteManifest();
}
