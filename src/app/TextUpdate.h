#pragma once
#include "engine/data/Json.h"

struct OvrenDownload;

// A text file that the server offers. The game downloads it if its own copy differs.
struct OfferedText {
    std::string fileName;  // name of the file without ".txt"
    std::string url;       // address of the packed file
    std::string md5;       // checksum of the unpacked file
};

// Keeps the downloaded text files of a folder up to date with the server's list. A downloaded file replaces the game's
// own file. Files that the server no longer lists are deleted. A list of checksums is stored in the same folder.
class TextUpdate : public Object {
public:
    using Action = Delegate<void()>;

    int GetTotalRequestCount() const { return totalRequestTaskCount; }
    int GetWaitRequestTaskCount() const { return static_cast<int>(waiting_.size()); }
    // Returns the files whose download has failed or was damaged.
    const std::vector<OfferedText>& GetErrorGdsList() const { return failed_; }
    int ProgressVal() const;  // returns the percent of the launch's progress bar that each file fills

protected:
    struct Kind {
        const char* subject;     // name for the files of this update in the log
        std::string folder;      // folder of the downloaded files, with a "/" at its end
        std::string manifest;    // name of the file with the checksums
        const char* checkPoint;  // number of the event that is logged if there is something to download
        const char* upToDate;    // number of the event that is logged if there is nothing to download; may be null
        int progress;            // percent of the launch's progress bar for all files together
    };
    explicit TextUpdate(Kind kind) : kind_(std::move(kind)) {}

    // Downloads the texts that have changed. `handle` is called after each file, and at once if there is nothing to do.
    void Begin(const std::vector<OfferedText>& offered, Action handle);
    // Removes the file from those that the update waits for, because it has arrived or the game goes on without it.
    // Then calls the handler of Begin.
    void EndWaiting(const OfferedText& text);

    // ReadOffers converts the server's list by calling `read` for each entry. It leaves out malformed entries, and
    // names that lead out of the folder.
    using ReadOffer = std::function<OfferedText(const Json& entry)>;
    static std::vector<OfferedText> ReadOffers(const Json& list, const ReadOffer& read);

    // Returns the checksum of the file that came with the game; empty if there is none.
    virtual std::string OwnMd5(const std::string& /*fileName*/) const { return ""; }
    virtual void OnFailed(const OfferedText& text, bool isDamaged) = 0;

private:
    static std::string PlainName(std::string fileName);  // removes ".txt"; throws if the name is a path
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
