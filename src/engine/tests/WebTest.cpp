#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <thread>

#include "engine/Engine.h"
#include "engine/device/Files.h"
#include "engine/web/HttpRequest.h"
#include "engine/web/Network.h"
#include "engine/web/Url.h"
#include "engine/web/WebSocket.h"
#include "server/host/WebServer.h"

namespace {

using State = HttpRequest::State;

class WebTest : public testing::Test {
protected:
    WebTest() {
        Clock::SetManual(1000);
        Network::Trust(server.Certificate());
    }
    // Runs frames until the condition is true, at most for some seconds of real time. The game's clock stands still
    // meanwhile. Returns whether the condition is true.
    template <class Condition>
    bool Wait(const Condition& isSo) {
        for (int i = 0; i < 50'000 && !isSo(); ++i) {
            server.Poll();
            engine.Frame(0);
            std::this_thread::sleep_for(std::chrono::microseconds(100));
        }
        return isSo();
    }
    Ref<HttpRequest> Get(const std::string& path, const std::string& scheme = "https") {
        return HttpRequest::Get(server.Address(scheme) + path);
    }
    Ref<HttpRequest> Fetch(const std::string& path, const std::string& scheme = "https") {
        auto request = Get(path, scheme);
        EXPECT_TRUE(Wait([&] { return request->IsDone(); }));
        return request;
    }

    Engine engine;
    server::WebServer server;
};

TEST_F(WebTest, AnAnswerComesWithItsStatusAndHeaders) {
    server.onRequest = [](const server::WebRequest& request) {
        server::WebAnswer answer;
        answer.status = request.path == "/missing" ? 404 : 200;
        answer.headers["X-Kind"] = "news";
        answer.body = request.path + "|" + request.query.at("q");
        return answer;
    };
    for (const char* scheme : {"http", "https"}) {
        const auto request = Fetch("news?q=" + EscapeForUrl("a&b #1 é"), scheme);
        EXPECT_TRUE(request->IsSuccess()) << request->ErrorText();
        EXPECT_EQ(request->Text(), "/news|a&b #1 é");
        EXPECT_EQ(request->Header("x-kind"), "news");
        EXPECT_EQ(request->Header("Content-Length"), "15");
    }
    const auto missing = Fetch("missing?q=");
    EXPECT_EQ(missing->GetState(), State::Finished);
    EXPECT_EQ(missing->Status(), 404);
    EXPECT_FALSE(missing->IsSuccess());
    EXPECT_EQ(missing->Text(), "/missing|");
}

TEST_F(WebTest, AServerThatNobodyVouchesForIsRefused) {
    server::WebServer stranger;
    auto request = HttpRequest::Get(stranger.Address("https"));
    std::string reason;
    const auto socket = WebSocket::Connect(stranger.Address("wss"));
    socket->onError.Add([&](const std::string& text) { reason = text; });
    EXPECT_TRUE(Wait([&] {
        stranger.Poll();
        return request->IsDone() && !reason.empty();
    }));
    EXPECT_EQ(request->GetState(), State::Error);
    EXPECT_THAT(request->ErrorText(), testing::HasSubstr("certificate"));
    EXPECT_THAT(reason, testing::HasSubstr("certificate"));
}

TEST_F(WebTest, AStreamedFileComesInPartsAndGoesOnWhereItBroke) {
    std::string file(1'000'000, ' ');
    for (size_t i = 0; i < file.size(); ++i) file[i] = static_cast<char>(i * i >> 7);
    size_t cutAfter = 600'000;
    server.onRequest = [&](const server::WebRequest&) {
        return server::WebAnswer{
            .body = file, .cutAfter = std::exchange(cutAfter, std::string::npos), .bytesPerPoll = 50'000};
    };
    std::string loaded;
    int parts = 0;
    const auto load = [&] {
        auto request = Get("video.mp4");
        request->streamed = 100'000;
        request->firstByte = loaded.size();
        request->handler = [&](HttpRequest& news) {
            loaded += AsText(news.TakeBody());
            ++parts;
        };
        EXPECT_TRUE(Wait([&] { return request->IsDone(); }));
        return request;
    };
    EXPECT_EQ(load()->GetState(), State::Error);
    EXPECT_GT(loaded.size(), 500'000u);
    EXPECT_LT(loaded.size(), 600'000u);
    const size_t before = loaded.size();
    const auto rest = load();
    EXPECT_EQ(rest->Status(), 206);
    EXPECT_EQ(rest->Received(), file.size() - before);
    EXPECT_TRUE(loaded == file);
    EXPECT_GE(parts, 6);
    EXPECT_LE(parts, 12);
}

TEST_F(WebTest, BadAnswersEndAsErrors) {
    for (const char* raw : {"", "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nshort", "\x01\x02\x03 rubbish\r\n\r\n",
                            "HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked\r\n\r\nzz\r\nrubbish"}) {
        server.onRequest = [&](const server::WebRequest&) { return server::WebAnswer{.raw = raw}; };
        const auto request = Fetch("x");
        EXPECT_EQ(request->GetState(), State::Error) << raw;
        EXPECT_FALSE(request->ErrorText().empty()) << raw;
    }
    for (const char* address : {"", "nonsense://x", "file:///etc/passwd", "http://"}) {
        const auto request = HttpRequest::Get(address);
        EXPECT_TRUE(Wait([&] { return request->IsDone(); }));
        EXPECT_EQ(request->GetState(), State::Error) << address;
    }
}

TEST_F(WebTest, NoAnswerIsLongerThanItMayBe) {
    server.onRequest = [](const server::WebRequest&) { return server::WebAnswer{.body = std::string(1000, 'x')}; };
    for (const size_t streamed : {0, 100}) {
        for (const uint64_t largest : {1000, 999}) {
            const auto request = Get("x");
            request->streamed = streamed;
            request->largest = largest;
            EXPECT_TRUE(Wait([&] { return request->IsDone(); }));
            EXPECT_EQ(request->IsSuccess(), largest == 1000);
        }
    }
}

TEST_F(WebTest, WhatWasAskedForInSecretIsNotTakenFromTheOpenNet) {
    server.onRequest = [&](const server::WebRequest& request) {
        if (request.path == "/here") return server::WebAnswer{.body = "found"};
        return server::WebAnswer{.raw = "HTTP/1.1 302 Found\r\nContent-Length: 0\r\nLocation: " +
                                        server.Address(request.path.substr(1)) + "here\r\n\r\n"};
    };
    EXPECT_EQ(Fetch("http", "https")->GetState(), State::Error);
    EXPECT_EQ(Fetch("https", "https")->Text(), "found");
    EXPECT_EQ(Fetch("http", "http")->Text(), "found");
}

TEST_F(WebTest, PatienceEndsByTheClock) {
    server.onRequest = [](const server::WebRequest&) { return server::WebAnswer{.body = "slow", .bytesPerPoll = 1}; };
    auto request = Get("x");
    request->timeout = 20;
    EXPECT_TRUE(Wait([&] { return request->Status() == 200; }));
    engine.Frame(19);
    EXPECT_EQ(request->GetState(), State::Processing);
    engine.Frame(2);
    EXPECT_EQ(request->GetState(), State::TimedOut);

    // The server isn't polled here, so it never accepts the connection.
    auto unheard = Get("x");
    unheard->connectTimeout = 10;
    engine.Frame(0);
    engine.Frame(11);
    EXPECT_EQ(unheard->GetState(), State::ConnectionTimedOut);
}

TEST_F(WebTest, HandlersMayAbortAndStartRequests) {
    server.onRequest = [](const server::WebRequest& request) {
        return server::WebAnswer{.body = "x", .bytesPerPoll = request.path == "/slow" ? 1u : 0u};
    };
    std::vector<std::string> events;
    Ref<HttpRequest> second;
    HttpRequest::Get(server.Address("http"), [&](HttpRequest&) {
        events.push_back("first");
        second->Abort();
        HttpRequest::Get(server.Address("http"), [&](HttpRequest&) { events.push_back("third"); });
        throw std::runtime_error("oops");
    });
    second = HttpRequest::Get(server.Address("http") + "slow", [&](HttpRequest& request) {
        if (request.GetState() == State::Aborted) events.push_back("aborted");
    });
    const auto before = SetLogSink([](LogLevel, std::string_view) {});
    EXPECT_TRUE(Wait([&] { return events.size() == 3; }));
    SetLogSink(before);
    EXPECT_THAT(events, testing::ElementsAre("first", "aborted", "third"));
}

TEST_F(WebTest, PackagedFilesAreAnsweredLikeAServersOnes) {
    Files::SetPackageFolder(Files::PrivateFolder());
    Files::Write(Files::PackageFolder() + "/AssetBundle/manifest", "0123456789");
    const std::string address = "jar:file://" + Files::PackageFolder() + "!/assets/AssetBundle/";
    auto request = HttpRequest::Get(address + "manifest");
    request->firstByte = 4;
    const auto missing = HttpRequest::Get(address + "nothing");
    engine.Frame(0);
    EXPECT_TRUE(request->IsSuccess());
    EXPECT_EQ(request->Text(), "456789");
    EXPECT_EQ(missing->GetState(), State::Error);
}

TEST_F(WebTest, ReachabilityCanBeSet) {
    EXPECT_EQ(Network::Reach(), Reachability::Local);
    Network::SetReach(Reachability::Mobile);
    EXPECT_EQ(Network::Reach(), Reachability::Mobile);
}

// ---- Web sockets ----

class WebSocketTest : public WebTest {
protected:
    WebSocketTest() {
        server.onSocket = [this](std::shared_ptr<server::Socket> client, const server::WebRequest&) {
            peer = client;
            peer->onMessage = [this](std::span<const uint8_t> message) { heard += std::string(AsText(message)) + ";"; };
            peer->onEnd = [this] { heard += "end"; };
        };
    }
    Ref<WebSocket> Connect() {
        auto socket = WebSocket::Connect(server.Address("wss"));
        socket->onOpen.Add([this] { events.push_back("open"); });
        socket->onMessage.Add(
            [this](std::span<const uint8_t> message) { events.push_back(std::string(AsText(message))); });
        socket->onClosed.Add([this] { events.push_back("closed"); });
        socket->onError.Add([this](const std::string& reason) {
            events.push_back("error");
            EXPECT_FALSE(reason.empty());
        });
        return socket;
    }
    Ref<WebSocket> Open() {
        auto socket = Connect();
        EXPECT_TRUE(Wait([&] { return socket->IsOpen() && peer; }));
        events.clear();
        return socket;
    }
    bool WaitForEvents(size_t count) {
        return Wait([&] { return events.size() >= count; });
    }

    std::shared_ptr<server::Socket> peer;
    std::string heard;
    std::vector<std::string> events;
};

TEST_F(WebSocketTest, MessagesGoBothWaysUntilWeClose) {
    const auto socket = Connect();
    EXPECT_FALSE(socket->IsOpen());
    EXPECT_FALSE(socket->Send(AsBytes("too early")));
    EXPECT_TRUE(Wait([&] { return socket->IsOpen(); }));
    EXPECT_TRUE(socket->Send(AsBytes("one")));
    EXPECT_TRUE(socket->Send(AsBytes("two")));
    EXPECT_TRUE(Wait([&] { return heard == "one;two;"; }));
    peer->Send(AsBytes("three"));
    peer->Send({});
    EXPECT_TRUE(WaitForEvents(3));
    socket->Close();
    EXPECT_FALSE(socket->IsOpen());
    EXPECT_TRUE(WaitForEvents(4));
    EXPECT_THAT(events, testing::ElementsAre("open", "three", "", "closed"));
    EXPECT_TRUE(Wait([&] { return heard == "one;two;end"; }));
}

TEST_F(WebSocketTest, EveryEndThatWeDidNotAskForIsAnError) {
    const std::string tooLong = std::string("\x82\x7F\x00\x00\x00\x01\x00\x00\x00\x00", 10);  // announces 4 GB of data
    const std::vector<std::function<void()>> ends = {
        [&] { peer->Close(); },
        [&] { peer->Cut(); },
        [&] { peer->SendRaw("garbled, no frame at all"); },
        [&] { peer->SendRaw(tooLong); },
    };
    for (const auto& end : ends) {
        const auto socket = Open();
        end();
        EXPECT_TRUE(WaitForEvents(1));
        engine.Frame(100);
        EXPECT_THAT(events, testing::ElementsAre("error"));
        EXPECT_FALSE(socket->IsOpen());
        socket->Close();
        peer = nullptr;
    }
    // At these addresses no server listens, or they are invalid.
    for (const char* address : {"wss://localhost:1/", "ws://localhost:1/", "nonsense"}) {
        bool failed = false;
        WebSocket::Connect(address)->onError.Add([&](const std::string&) { failed = true; });
        EXPECT_TRUE(Wait([&] { return failed; })) << address;
    }
}

TEST_F(WebSocketTest, ASilentServerIsNoticedAndASleepingGameIsNot) {
    const auto socket = Open();
    for (int hour = 0; hour < 5; ++hour) {
        engine.Frame(3600);
        server.Poll();  // the server answers the ping
    }
    EXPECT_TRUE(socket->IsOpen());
    for (int i = 0; i < 3; ++i) engine.Frame(21);
    EXPECT_THAT(events, testing::ElementsAre("error"));

    events.clear();
    Connect();  // the server isn't polled here, so it never accepts the connection
    engine.Frame(0);
    engine.Frame(11);
    EXPECT_THAT(events, testing::ElementsAre("error"));
}

TEST_F(WebSocketTest, ANewConnectionCanBeMadeWhileTheOldOneFails) {
    auto socket = Open();
    socket->onError.Add([&](const std::string&) {
        socket->Close();
        socket = Connect();
    });
    peer->Cut();
    EXPECT_TRUE(WaitForEvents(2));
    EXPECT_THAT(events, testing::ElementsAre("error", "open"));
    socket->Close();
    Connect()->Close();  // closed before it was connected
    EXPECT_TRUE(WaitForEvents(4));
    EXPECT_THAT(events, testing::ElementsAre("error", "open", "closed", "closed"));
}

}  // namespace
