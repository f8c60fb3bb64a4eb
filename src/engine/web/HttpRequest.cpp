#include "engine/web/HttpRequest.h"

#include <curl/curl.h>

#include "engine/Engine.h"
#include "engine/device/Files.h"
#include "engine/text/Unicode.h"
#include "engine/web/Network.h"
#include "engine/web/Url.h"

namespace engine {

namespace {

constexpr int kMaxForOneHost = 6;  // requests that run at a time for one server; the others wait
constexpr long kReadSize = 256 << 10;
constexpr std::string_view kPackageScheme = "jar:file://";

}  // namespace

// The data that libcurl needs for a running request.
struct HttpRequest::Transfer {
    CURL* handle = curl_easy_init();
    curl_slist* headers = nullptr;
    std::string host;
    double start = Clock::RealTime();
    double lastNews = start;
    bool connected = false;
    char reason[CURL_ERROR_SIZE] = "";

    ~Transfer() {
        curl_easy_cleanup(handle);
        curl_slist_free_all(headers);
    }
};

class HttpClient : public Module {
public:
    HttpClient() {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        multi_ = curl_multi_init();
    }
    ~HttpClient() override {
        for (const auto& request : running_) Detach(*request);
        curl_multi_cleanup(multi_);
    }

    void Add(Ref<HttpRequest> request) { waiting_.push_back(std::move(request)); }
    void OnPhase(Phase phase) override;
    void Detach(HttpRequest& request) {
        if (request.transfer_) curl_multi_remove_handle(multi_, request.transfer_->handle);
        request.transfer_ = nullptr;
    }

private:
    using Requests = std::vector<Ref<HttpRequest>>;

    void StartWaiting();
    void Start(HttpRequest& request, std::string host);
    void ReadPackagedFile(HttpRequest& request);
    void TakeResults();
    void CheckPatience(HttpRequest& request);

    static size_t OnBody(const char* data, size_t, size_t count, void* request);
    static int OnConnected(void* request, char*, char*, int, int);
    static CURLcode OnTls(CURL*, void* settings, void*);

    CURLM* multi_ = nullptr;
    Requests waiting_, running_;
};

// ---- Requests ----

HttpRequest::HttpRequest(std::string address) : address_(std::move(address)) {}
HttpRequest::~HttpRequest() = default;

Ref<HttpRequest> HttpRequest::Get(std::string address, Handler handler) {
    auto request = MakeRef<HttpRequest>(std::move(address));
    request->handler = std::move(handler);
    Engine::Get<HttpClient>().Add(request);
    return request;
}

std::string HttpRequest::Header(std::string_view name) const {
    const auto found = answerHeaders_.find(ToLower(std::string(name)));
    return found == answerHeaders_.end() ? "" : found->second;
}

void HttpRequest::Abort() { End(State::Aborted); }

void HttpRequest::End(State state, std::string error) {
    if (IsDone()) return;
    state_ = state;
    error_ = std::move(error);
    Engine::Get<HttpClient>().Detach(*this);
}

// ---- Work in each frame ----

void HttpClient::OnPhase(Phase phase) {
    if (phase != Phase::Network || (waiting_.empty() && running_.empty())) return;
    StartWaiting();
    int active = 0;
    curl_multi_perform(multi_, &active);
    TakeResults();

    // The handlers that this loop calls may start and abort requests. So it goes through a copy of `running_`.
    const Requests now = running_;
    for (const auto& request : now) {
        if (!request->IsDone()) CheckPatience(*request);
        if (request->IsDone())
            std::erase(running_, request);
        else if (request->streamed == 0 || request->body_.size() < request->streamed)
            continue;
        Guarded("the handler of a web request", [&] { request->handler(*request); });
    }
}

void HttpClient::StartWaiting() {
    Requests still;
    for (auto& request : std::exchange(waiting_, {})) {
        const auto url = Url::Parse(request->address_);
        const std::string host = url ? url->host + ":" + url->port : "";
        const auto busy = std::count_if(running_.begin(), running_.end(), [&](const auto& other) {
            return other->transfer_ && other->transfer_->host == host;
        });
        if (busy >= kMaxForOneHost) {
            still.push_back(std::move(request));
            continue;
        }
        if (request->address_.starts_with(kPackageScheme))
            ReadPackagedFile(*request);
        else if (!url)
            request->End(HttpRequest::State::Error, "not a web address");
        else if (!request->IsDone())
            Start(*request, host);
        running_.push_back(std::move(request));
    }
    waiting_.insert(waiting_.begin(), still.begin(), still.end());
}

void HttpClient::Start(HttpRequest& request, std::string host) {
    request.state_ = HttpRequest::State::Processing;
    request.transfer_ = std::make_unique<HttpRequest::Transfer>();
    HttpRequest::Transfer& transfer = *request.transfer_;
    transfer.host = std::move(host);
    CURL* handle = transfer.handle;
    const auto set = [handle](CURLoption option, auto value) { curl_easy_setopt(handle, option, value); };
    set(CURLOPT_URL, request.address_.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    // A redirect must not lead from HTTPS to plain HTTP.
    set(CURLOPT_REDIR_PROTOCOLS_STR, ToLower(request.address_).starts_with("https:") ? "https" : "http,https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, 10L);
    set(CURLOPT_BUFFERSIZE, kReadSize);
    set(CURLOPT_NOSIGNAL, 1L);
    // Practically unlimited, because CheckPatience limits the time by the game's own clock.
    set(CURLOPT_CONNECTTIMEOUT, 100'000L);
    set(CURLOPT_ERRORBUFFER, transfer.reason);
    set(CURLOPT_PRIVATE, &request);
    set(CURLOPT_WRITEFUNCTION, &OnBody);
    set(CURLOPT_WRITEDATA, &request);
    set(CURLOPT_PREREQFUNCTION, &OnConnected);
    set(CURLOPT_PREREQDATA, &request);
    for (const CURLoption source : {CURLOPT_CAINFO, CURLOPT_CAPATH}) set(source, static_cast<char*>(nullptr));
    set(CURLOPT_SSL_CTX_FUNCTION, &OnTls);  // sets the trusted certificates
    if (request.firstByte > 0) set(CURLOPT_RANGE, fmt::format("{}-", request.firstByte).c_str());
    for (const auto& [name, value] : request.headers)
        transfer.headers = curl_slist_append(transfer.headers, (name + ": " + value).c_str());
    set(CURLOPT_HTTPHEADER, transfer.headers);
    curl_multi_add_handle(multi_, handle);
}

void HttpClient::ReadPackagedFile(HttpRequest& request) {
    if (request.IsDone()) return;
    try {
        request.body_ = Files::Read(request.address_);
    } catch (const FileError& missing) {
        return request.End(HttpRequest::State::Error, missing.what());
    }
    request.body_.erase(request.body_.begin(), request.body_.begin() + static_cast<ptrdiff_t>(std::min<uint64_t>(
                                                                           request.firstByte, request.body_.size())));
    request.received_ = request.body_.size();
    request.answerHeaders_["content-length"] = fmt::format("{}", request.received_);
    request.status_ = 200;
    request.End(HttpRequest::State::Finished);
}

void HttpClient::TakeResults() {
    int left = 0;
    while (const CURLMsg* message = curl_multi_info_read(multi_, &left)) {
        if (message->msg != CURLMSG_DONE) continue;
        const CURLcode result = message->data.result;
        HttpRequest* request = nullptr;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &request);
        if (result == CURLE_OK) {
            OnBody(nullptr, 1, 0, request);  // reads status and headers, in case the response has no body
            request->End(HttpRequest::State::Finished);
        } else {
            const std::string reason = request->transfer_->reason;
            request->End(HttpRequest::State::Error, reason.empty() ? curl_easy_strerror(result) : reason);
        }
    }
}

void HttpClient::CheckPatience(HttpRequest& request) {
    const HttpRequest::Transfer& transfer = *request.transfer_;
    const double now = Clock::RealTime();
    if (!transfer.connected && now - transfer.start > request.connectTimeout)
        request.End(HttpRequest::State::ConnectionTimedOut, "the server does not answer");
    else if (now - (request.streamed > 0 ? transfer.lastNews : transfer.start) > request.timeout)
        request.End(HttpRequest::State::TimedOut, "the answer takes too long");
}

// ---- Called by the library, inside curl_multi_perform ----

size_t HttpClient::OnBody(const char* data, size_t, size_t count, void* pointer) {
    auto& request = *static_cast<HttpRequest*>(pointer);
    CURL* handle = request.transfer_->handle;
    request.transfer_->lastNews = Clock::RealTime();
    if (request.status_ == 0) {
        long status = 0;
        curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
        request.status_ = static_cast<int>(status);
        curl_header* header = nullptr;
        while ((header = curl_easy_nextheader(handle, CURLH_HEADER, -1, header)))
            request.answerHeaders_[ToLower(header->name)] = header->value;
    }
    if (request.received_ + count > request.largest) {
        std::snprintf(request.transfer_->reason, CURL_ERROR_SIZE, "the answer is too large");
        return 0;
    }
    request.body_.insert(request.body_.end(), data, data + count);
    request.received_ += count;
    return count;
}

int HttpClient::OnConnected(void* request, char*, char*, int, int) {
    static_cast<HttpRequest*>(request)->transfer_->connected = true;
    return CURL_PREREQFUNC_OK;
}

CURLcode HttpClient::OnTls(CURL*, void* settings, void*) {
    Network::UseTrusted(static_cast<ssl_ctx_st*>(settings));
    return CURLE_OK;
}

}  // namespace engine
