#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Delegate.h"
#include "engine/data/Json.h"

struct OvrenDownload;

// A text file that the server has in a newer version than the game.
struct OfferedText {
    std::string fileName;  // without ".txt"
    std::string url;       // packed
    std::string md5;       // unpacked
};

// Keeps a folder of downloaded texts as the server lists them. What is there takes the place of the game's own file;
// what the server no longer lists goes. A list of their checksums stands beside them.
class TextUpdate : public Object {
public:
    using Action = Delegate<void()>;

    int GetTotalRequestCount() const { return totalRequestTaskCount; }
    int GetWaitRequestTaskCount() const { return static_cast<int>(waiting_.size()); }
    const std::vector<OfferedText>& GetErrorGdsList() const { return failed_; }  // what did not arrive well
    int ProgressVal() const;  // what each file adds to the progress of the launch

protected:
    struct Kind {
        const char* subject;     // for the log
        std::string folder;      // with a "/" at its end
        std::string manifest;    // the name of the list
        const char* checkPoint;  // recorded when something is to be downloaded
        const char* upToDate;    // and when not
        int progress;            // of the launch, for all files together
    };
    explicit TextUpdate(Kind kind) : kind_(std::move(kind)) {}

    // `handle` is called after each file, and at once when there is nothing to do.
    void Begin(const std::vector<OfferedText>& offered, Action handle);
    void EndWaiting(const OfferedText& text);  // the new file is there, or the game's own will do

    // What makes no sense, or would lead out of the folder, is left out.
    using ReadOffer = std::function<OfferedText(const Json& entry)>;
    static std::vector<OfferedText> ReadOffers(const Json& list, const ReadOffer& read);

    virtual std::string OwnMd5(const std::string& /*fileName*/) const { return ""; }  // of the game's own file
    virtual void OnFailed(const OfferedText& text, bool isDamaged) = 0;

private:
    static std::string PlainName(std::string fileName);  // without ".txt"; throws when it is a path
    std::string FileOf(const std::string& fileName) const { return kind_.folder + fileName + ".txt"; }
    void ReadManifest();
    void WriteManifest() const;
    void RemoveLeftovers();
    void RemoveUnlisted(const std::vector<OfferedText>& offered);
    void Request(const std::vector<OfferedText>& texts);
    void DownloadFinish(const OvrenDownload& download);
    void Save(const OfferedText& text, const OvrenDownload& download);

    Kind kind_;
    Json::Members manifest_;  // the checksums of the downloaded files
    std::vector<OfferedText> waiting_, failed_;
    int totalRequestTaskCount = 0;
    Action handle_;
};
