/*
 * Checks downloads against a web server in the same process that can be told to misbehave. The
 * fixture publishes one file and fetches the manifest; each test then sets `mischief` or changes
 * the server's files, starts a download and lets Wait run server and engine by turns. A test
 * judges the outcome by the stored file, the number of requests, the error of the request and the
 * keys that the callback noted in `finished`. Once the attempts are used up, the error dialog
 * opens, and some tests tap its button to go on.
 */
#include <sys/resource.h>

#include <csignal>

#include "ContentService.h"
#include "content/LoadingErrorPanel.h"

namespace {

using server::WebAnswer;
using ErrorType = AppResource::ErrorType;

// Makes text whose bytes depend on their position, so that a lost, repeated or shifted part shows
// when files are compared. The shift binds tighter than the `^`: for i = 16, 256 >> 7 is 2, and 2
// ^ 16 gives the byte 18. The text is the same in each run.
std::string Noise(size_t size) {
    std::string text(size, ' ');
    for (size_t i = 0; i < size; ++i) text[i] = static_cast<char>(i * i >> 7 ^ i);
    return text;
}

class DownloadTest : public ContentServiceTest {
protected:
    DownloadTest() {
        service.PutText("sound/music.ogg", file);
        service.Publish();
        content.DownloadManifest();
        Wait([&] { return content.IsDownloadManifest && !content.IsDownload(); });
        // Forgets the request for the manifest, so that the tests count only their own.
        service.requests.clear();
    }
    Ref<ContentRequest> Download(std::string_view tag = "Test") {
        // The capital letters are intended: the callback receives the key in lower case, as
        // ExpectArrivalAfter checks.
        return content.Download("Sound/Music.ogg", tag, [this](const std::string& key) { finished += key + ";"; });
    }
    // Downloads a file, and checks that it arrives after exactly this number of requests.
    void ExpectArrivalAfter(size_t requests) {
        const auto request = Download();
        ASSERT_TRUE(Wait([&] { return request->IsDone(); }));
        EXPECT_FALSE(request->IsError());
        EXPECT_TRUE(Stored("sound/music.ogg") == file);
        EXPECT_EQ(service.requests.size(), requests);
        EXPECT_EQ(finished, "sound/music.ogg;");
        // A successful download sets the count of retries back, so earlier faults don't use up the
        // attempts of later downloads.
        EXPECT_EQ(AppAssetManager::ResourceUrl.TotalRetryCount(), 0);
    }

    const std::string file = Noise(700'000);
    std::string finished;
};

// A fault of the content service: it gives the answer `answer` `times` times, then works again.
struct Mischief {
    const char* name;
    int times;
    std::function<WebAnswer(const std::string& file)> answer;
};

TEST_F(DownloadTest, ADownloadSurvivesBadServers) {
    const auto plain = [](std::string_view status, std::string_view headers, const std::string& body) {
        return WebAnswer{
            .raw = fmt::format("HTTP/1.1 {}\r\n{}Content-Length: {}\r\n\r\n{}", status, headers, body.size(), body)};
    };
    const Mischief cases[] = {
        {"errors", 3, [&](const std::string&) { return WebAnswer{.status = 500, .body = std::string(300'000, '!')}; }},
        {"other bytes", 2, [&](std::string body) { return WebAnswer{.body = body.replace(5, 1, "?")}; }},
        {"too few bytes", 1, [&](const std::string& body) { return WebAnswer{.body = body.substr(1)}; }},
        {"too many bytes", 1, [&](const std::string& body) { return WebAnswer{.body = body + "!"}; }},
        {"rubbish", 1, [&](const std::string&) { return WebAnswer{.raw = "\1\2\3"}; }},
        {"another part", 1,
         [&](const std::string& body) {
             // This answer is consistent in itself, as bytes 5 to 699999 are the 699,995 bytes of
             // the body. It is still wrong, because the download began at byte 0.
             return plain("206 Partial Content", "Content-Range: bytes 5-699999/700000\r\n", body.substr(5));
         }},
    };
    for (const Mischief& wrong : cases) {
        SCOPED_TRACE(wrong.name);
        int left = wrong.times;
        service.mischief = [&](const server::WebRequest&) -> std::optional<WebAnswer> {
            // After `times` wrong answers the server falls back to its own files. For "errors"
            // that makes three wrong requests and a fourth that succeeds.
            if (left-- <= 0) return std::nullopt;
            return wrong.answer(file);
        };
        ExpectArrivalAfter(static_cast<size_t>(wrong.times) + 1);
        // Deletes the stored file, so that the next case has to download it again.
        content.getAsset("sound/music.ogg")->Destroy();
        service.requests.clear();
        finished.clear();
    }
}

TEST_F(DownloadTest, ABrokenDownloadGoesOnWhereItStopped) {
    std::vector<uint64_t> ranges;  // first byte of each requested part
    service.mischief = [&](const server::WebRequest& request) -> std::optional<WebAnswer> {
        const auto range = request.headers.find("range");
        // The size of "bytes" includes the closing zero and is 6, so substr also skips the "=".
        // From "bytes=500000-" stoull reads 500000 and stops at the "-". A request without the
        // header starts at byte 0.
        ranges.push_back(range == request.headers.end() ? 0 : std::stoull(range->second.substr(std::size("bytes"))));
        if (ranges.size() == 1) return WebAnswer{.body = file, .cutAfter = 500'000, .bytesPerPoll = 100'000};
        // The second response is cut short like the first one. After that the server can't send parts of a file any
        // more.
        if (ranges.size() == 2) return WebAnswer{.body = file, .cutAfter = 100'000};
        // The answer has status 200 and holds the whole file, although a later part was requested.
        // The download must start over at byte 0; appending this body to the stored part would
        // spoil the file.
        return WebAnswer{.raw = fmt::format("HTTP/1.1 200 OK\r\nContent-Length: {}\r\n\r\n{}", file.size(), file)};
    };
    ExpectArrivalAfter(3);
    EXPECT_EQ(ranges[0], 0u);
    constexpr double kHead = 200;  // maximum size of the response's head in bytes
    // The response's head counts towards the bytes before the cut, so slightly less than 500,000
    // bytes of the file arrive. The same holds for the second cut.
    EXPECT_NEAR(ranges[1], 500'000, kHead);
    EXPECT_NEAR(ranges[2] - ranges[1], 100'000, kHead);
}

TEST_F(DownloadTest, AfterTheLastAttemptThePlayerIsAsked) {
    // With no files left, the server answers each request with 404.
    service.files.clear();
    std::vector<std::string> hosts;
    service.mischief = [&](const server::WebRequest& request) -> std::optional<WebAnswer> {
        hosts.push_back(request.headers.at("host"));
        return std::nullopt;
    };
    // Both names lead to the same server. The Host header shows which of the two addresses the
    // game used.
    const std::string first = fmt::format("localhost:{}", service.web.Port());
    const std::string second = fmt::format("127.0.0.1:{}", service.web.Port());
    AppAssetManager::ResourceUrl =
        LocalizedString::ServerURL({"http://" + first + "/prod", "http://" + second + "/prod"});
    AppAssetManager::NextLine();
    const auto request = Download();
    ASSERT_TRUE(Wait([] { return LoadingErrorPanel::IsActive(); }));
    // Three attempts go to the first address, two to the second and one more to the first; then
    // the dialog opens.
    EXPECT_EQ(hosts, (std::vector{first, first, first, second, second, first}));
    EXPECT_FALSE(request->IsDone());

    service.PutText("sound/music.ogg", file);
    // PutText stores the file under the next version, Android-2. The game still has the manifest
    // of version 1 and asks for that path, so the file is put there as well.
    service.files["/prod/master/Android-1/resource/sound/music.ogg"] = file;
    LoadingErrorPanel::Instance()->GetComponent<OvrenUIDlcTipController>()->OnCenterBtn();
    // The request from before the dialog goes on after the tap; the caller doesn't have to start a
    // new one.
    EXPECT_TRUE(Wait([&] { return request->IsDone(); }));
    EXPECT_TRUE(Stored("sound/music.ogg") == file);
}

TEST_F(DownloadTest, AServerThatOnlyHasWrongFilesIsNotAskedForEver) {
    // The size is right, so only the checksum can tell that the content is wrong.
    service.files["/prod/master/Android-1/resource/sound/music.ogg"] = std::string(file.size(), '?');
    const auto request = Download();
    ASSERT_TRUE(Wait([] { return LoadingErrorPanel::IsActive(); }));
    // With a single address, four wrong files in a row are enough to open the dialog.
    EXPECT_EQ(service.requests.size(), 4u);
    EXPECT_EQ(Stored("sound/music.ogg"), "");
    // Deleting the storage also ends a request that is waiting for the player's answer.
    content.DeleteStorage();
    EXPECT_EQ(request->errorType, ErrorType::Abort);
}

TEST_F(DownloadTest, WithoutThePlayerAFailureReachesTheRequest) {
    const std::string path = AppAssetManager::PathVideoTemp() + "/intro.mp4";
    // The server has no file "intro" and answers 404. The callback would write "never", so an
    // empty `finished` shows that a failed download doesn't call it.
    const auto request = content.DownloadUrlNoUI(service.web.Address("http") + "intro", path, "Test",
                                                 [&](const auto&) { finished = "never"; });
    EXPECT_TRUE(Wait([&] { return request->IsDone(); }));
    EXPECT_EQ(request->errorType, ErrorType::Web);
    EXPECT_FALSE(Files::Exists(path) || LoadingErrorPanel::IsActive());
    EXPECT_EQ(finished, "");
}

TEST_F(DownloadTest, AFileWithoutEndIsNotTaken) {
    service.mischief = [](const server::WebRequest&) {
        // The head announces 99,999,999,999 bytes. The request has to end with an error and leave
        // neither the file nor its ".part" behind.
        return WebAnswer{.raw = "HTTP/1.1 200 OK\r\nContent-Length: 99999999999\r\n\r\n" + std::string(300'000, 'x')};
    };
    const std::string path = AppAssetManager::PathManifest();
    const auto request = content.DownloadUrlNoUI(service.web.Address("http") + "manifest", path, "Test", nullptr);
    EXPECT_TRUE(Wait([&] { return request->IsDone(); }));
    EXPECT_EQ(request->errorType, ErrorType::Hash);
    EXPECT_FALSE(Files::Exists(path) || Files::Exists(path + ".part"));
}

TEST_F(DownloadTest, CallersShareADownloadUntilTheirTagsGo) {
    // Both calls ask for the same key and share one request to the server. Releasing "A" ends only
    // the first caller's request, and the callback runs once, for "B".
    const auto first = Download("A"), second = Download("B");
    content.ReleaseTags("A");
    EXPECT_EQ(first->errorType, ErrorType::Abort);
    EXPECT_TRUE(Wait([&] { return second->IsDone(); }));
    EXPECT_FALSE(second->IsError());
    EXPECT_EQ(finished, "sound/music.ogg;");
    EXPECT_EQ(service.requests.size(), 1u);

    content.getAsset("sound/music.ogg")->Destroy();
    const auto third = Download("C");
    // The tag goes before a frame has run, so nothing is sent and the server's count stays at 1.
    content.ReleaseTags("C");
    EXPECT_EQ(third->errorType, ErrorType::Abort);
    EXPECT_TRUE(Wait([&] { return !content.IsDownload(); }));
    EXPECT_EQ(service.requests.size(), 1u);
    // The abort leaves no trace: a new call for the same key starts without an error.
    EXPECT_TRUE(Download()->errorType == ErrorType::None);
}

TEST_F(DownloadTest, AFullDiskIsToldAndLeavesNothingBroken) {
    // A limit on the size of files plays the full disk: writing past 300,000 bytes fails. By
    // default the system would end the process with SIGXFSZ, so the signal is ignored and the
    // write returns an error instead.
    std::signal(SIGXFSZ, SIG_IGN);
    rlimit before;
    getrlimit(RLIMIT_FSIZE, &before);
    // Only the soft limit is lowered. A process without special rights could not raise the hard
    // limit again.
    const rlimit small{300'000, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &small);
    const auto request = Download();
    const bool isTold = Wait([] { return LoadingErrorPanel::IsActive(); });
    // The limit holds for the whole process, so it is lifted before ASSERT_TRUE can leave the
    // test.
    setrlimit(RLIMIT_FSIZE, &before);
    ASSERT_TRUE(isTold);
    EXPECT_EQ(Stored("sound/music.ogg"), "");

    LoadingErrorPanel::Instance()->GetComponent<OvrenUIDlcTipController>()->OnCenterBtn();
    EXPECT_TRUE(Wait([&] { return request->IsDone(); }));
    EXPECT_TRUE(Stored("sound/music.ogg") == file);
}

TEST_F(DownloadTest, AStalledDownloadIsNoticed) {
    service.mischief = [](const server::WebRequest&) { return WebAnswer{.body = "...", .bytesPerPoll = 1}; };
    Download();
    // Wait would not do here, because its frames don't advance the clock. Each of these frames
    // counts as one second: after 9 seconds without progress the game is still patient, and by 12
    // seconds the dialog is open.
    for (int second = 0; second < 9; ++second) engine.Frame(1);
    EXPECT_FALSE(LoadingErrorPanel::IsActive());
    for (int second = 0; second < 3; ++second) engine.Frame(1);
    EXPECT_TRUE(LoadingErrorPanel::IsActive());
}

}  // namespace
