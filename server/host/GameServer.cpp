#include "server/host/GameServer.h"

#include "protocol/RepeatedRequest.h"
#include "server/host/Handler.h"
#include "server/host/MessageFromJson.h"
#include "server/host/SharedTables.h"
#include "server/host/TranslationService.h"

namespace server {

namespace {

constexpr std::string_view kToGame = "Area.";       // prefix of all routes except that of the login
constexpr std::string_view kContent = "/content/";  // prefix of the paths of files that clients load
// Error codes. kNotNow: the client may not send this request before the login or before entering the game. kUnknown:
// the request has no handler. kFailed: the request is malformed, or its handler has failed.
constexpr int kNotNow = 2, kUnknown = 3, kFailed = 4;
constexpr int kMaxRefusedLogins = 5;  // number of refused logins after which a connection is closed
// Seconds from the login until the player should be in the game. After that, if the server is full, the connection may
// be closed to make room for another player.
constexpr double kToEnter = 10;

// The credentials of a login, either from the platform or typed by a developer.
struct Credentials {
    std::string name, token;
};
Credentials CredentialsOf(const Msg::Login& login) {
    const auto& platform = login.quickGameSdkInfo;
    const bool isByPlatform = platform && !platform->uid.empty();
    return isByPlatform ? Credentials{platform->uid, platform->token} : Credentials{login.account, login.password};
}

std::string ContentOf(const GameServer::Settings& settings) {
    return settings.content.empty() ? settings.folder + "/content" : settings.content;
}

std::string WorldFileIn(const std::string& folder) {
    Files::CreateFolder(folder);
    return folder + "/world.sqlite";
}

std::string Refuse(int code) { return Msg::ToBytes(Msg::Result{.errorCode = code}); }

}  // namespace

GameServer::GameServer(const Settings& settings)
    : world_(WorldFileIn(settings.folder)),
      web_(settings.port, Identity::KeptIn(settings.folder)),
      timekeeper_(world_),
      accounts_(world_),
      responseCache_(world_),
      downloads_(ContentOf(settings), web_.Address("https") + std::string(kContent.substr(1, kContent.size() - 2))),
      configuration_(world_, accounts_, downloads_, web_) {
    SharedTables::Current().Read(ContentOf(settings) + "/tables");
    web_.limits = {.largestMessage = 256 << 10, .maxUnread = 16 << 20};
    web_.onRequest = [this](const WebRequest& request) { return AnswerWeb(request); };
    web_.hasRoomForSocket = [this] { return MakeRoom(); };
    web_.onSocket = [this](std::shared_ptr<Socket> socket, const WebRequest& request) {
        try {
            Welcome(std::move(socket), request.path);
        } catch (const std::exception& failure) {
            // Logs why the new connection couldn't be used, for example because the disk is full. The exception then
            // ends the connection.
            refusals_.Add(0, "a connection", failure.what());
            throw;
        }
    };
    world_.deliver = [this](int64_t uid, const std::string& route, const std::string& body) {
        if (Session* session = SessionOf(uid)) session->Push(route, body);
    };
}

GameServer::~GameServer() = default;

void GameServer::Poll(double patience) {
    timekeeper_.Look();
    refusals_.Work();
    world_.RunTimers();
    for (const auto& session : sessions_) session->Work();
    web_.Poll(patience);
    LetIn();
    ForgetEnded();
}

WebAnswer GameServer::AnswerWeb(const WebRequest& request) {
    try {
        if (const auto configuration = configuration_.Answer(request)) return {.body = configuration->ToText()};
        if (auto translation = AnswerAsTranslator(request)) return {.body = *std::move(translation)};
        if (auto file = FindFile(request.path)) return {.body = *std::move(file)};
        refusals_.Add(0, request.path, "it is not here");
        return {.status = 404};
    } catch (const std::exception& failure) {
        refusals_.Add(0, request.path, failure.what());
        return {.status = 500};
    }
}

std::optional<std::string> GameServer::FindFile(std::string_view path) {
    if (!path.starts_with(kContent)) return std::nullopt;
    return downloads_.Read(path.substr(kContent.size()));
}

// ---- Connections ----

// Returns whether there is room for one more connection. At the limit, makes room by closing the oldest connection that
// has neither logged in nor waits in the login queue.
bool GameServer::MakeRoom() {
    if (sessions_.size() < limits.maxConnections) return true;
    const auto isIdle = [this](const auto& session) {
        return session->uid == 0 && !session->IsOver() && !queue.IsWaiting(*session);
    };
    const auto idler = std::ranges::find_if(sessions_, isIdle);
    if (idler == sessions_.end()) return false;
    (*idler)->Cut();
    return true;
}

void GameServer::Welcome(std::shared_ptr<Socket> socket, std::string_view path) {
    auto session = std::make_unique<Session>(std::move(socket), world_.NewId(), faults);
    // The path to which a client connects names the edition of the tables that the client has loaded
    // (SharedTables::Edition). Developers may connect without a path.
    session->hasOldTables = path != "/" && path != fmt::format("/{}/", SharedTables::Current().Edition());
    session->onRequest = [this, &session = *session](ServerMessage request) {
        HandleRequest(session, std::move(request));
    };
    sessions_.push_back(std::move(session));
}

void GameServer::HandleRequest(Session& session, ServerMessage request) {
    // Ends the jobs and marches whose time is over, so that the request finds their results. If very many timers are
    // due, some run only after the request.
    world_.RunTimers();
    if (request.route != "Login.Login") return session.Answer(request.id, AnswerTo(session, request));
    if (IsInGame(session)) playing_.erase(session.uid);  // ForgetEnded then removes him from World::online
    session.uid = 0;  // logs out the player who has used this connection until now
    const int64_t uid = WhoLogsIn(request.body);
    queue.Add(session, std::move(request), uid);
    LetIn();
}

int64_t GameServer::WhoLogsIn(std::string_view login) {
    const std::string name = CredentialsOf(*Msg::ParseFrom<Msg::Login>(login)).name;
    std::optional<Account> account;
    world_.InTransaction([&] { account = accounts_.Find(name); });  // notices if the file is damaged
    return account ? account->uid : 0;
}

std::set<int64_t> GameServer::SeatedPlayers() {
    std::erase_if(keptSeats_, [](const auto& seat) { return seat.second <= Clock::RealTime(); });
    std::set<int64_t> players;
    for (const auto& [uid, end] : keptSeats_) players.insert(uid);
    for (const auto& session : sessions_)
        if (session->uid != 0) players.insert(session->uid);
    return players;
}

void GameServer::LetIn() {
    while (const auto next = queue.IsEmpty() ? std::nullopt : queue.Next(SeatedPlayers())) {
        Session& session = *next->session;
        const bool isSound =
            Guarded("a login", [&] { session.Answer(next->login.id, LogIn(session, next->login.body)); });
        // If an error in the server, such as a full disk, prevents the response to a login, the connection is closed.
        // The client then connects again by itself. A refused login gets a response instead.
        if (!isSound) session.Cut();
        if (session.refusedLogins >= kMaxRefusedLogins) session.Kick();
    }
    if (!queue.IsEmpty()) FreeSeat();
    queue.TellPlaces();
}

// If the server is full, closes a connection whose player logged in more than kToEnter seconds ago but hasn't entered
// the game.
void GameServer::FreeSeat() {
    if (SeatedPlayers().size() < queue.seats) return;
    const auto isIdle = [this](const auto& session) {
        return session->uid != 0 && !IsInGame(*session) && !session->IsOver() &&
               Clock::RealTime() - session->loginTime > kToEnter;
    };
    const auto idler = std::ranges::find_if(sessions_, isIdle);
    if (idler != sessions_.end()) (*idler)->Cut();
}

Session* GameServer::SessionOf(int64_t uid) {
    const auto found = playing_.find(uid);
    return found == playing_.end() || found->second->IsOver() ? nullptr : found->second;
}

void GameServer::ForgetEnded() {
    queue.ForgetEnded();
    std::erase_if(playing_, [this](const auto& seat) {
        const auto& [uid, session] = seat;
        if (session->IsOver()) keptSeats_[uid] = Clock::RealTime() + limits.seatIsKept;
        return session->IsOver();
    });
    std::erase_if(world_.online, [this](int64_t uid) { return !playing_.contains(uid); });
    std::erase_if(sessions_, [](const auto& session) { return session->IsOver(); });
}

void GameServer::Kick(int64_t uid, int type) {
    Session* session = SessionOf(uid);
    if (!session) return;
    session->Push("onKickPlayer", Msg::ToBytes(Msg::KickPlayer{.type = type}));
    session->Kick();
}

// Lets the player play on this connection, and disconnects any other client of the same player.
void GameServer::PutInGame(Session& session) {
    if (IsInGame(session)) return;
    Kick(session.uid, 1);
    playing_[session.uid] = &session;
    world_.online.insert(session.uid);
}

void GameServer::Cut(int64_t uid) {
    if (Session* session = SessionOf(uid)) session->Cut();
}

void GameServer::CutAll() {
    for (const auto& session : sessions_) session->Cut();
}

// ---- Requests ----

std::string GameServer::AnswerTo(Session& session, const ServerMessage& request) {
    const std::string_view route = request.route;
    try {
        if (!session.uid || !route.starts_with(kToGame)) throw Refusal(kNotNow);
        if (route == "Area.Enter") return Enter(session, request.body);
        // After a lost connection, the client repeats its unanswered requests before it sends `Enter`, so that the
        // current records, which `Enter` brings, arrive last. So the first repeated request, too, puts the player in
        // the game. All other requests are refused until then.
        if (!IsInGame(session) && !RepeatedRequest::FirstAttemptOf(request.body)) throw Refusal(kNotNow);
        PutInGame(session);
        return CarryOut(session, route.substr(kToGame.size()), request);
    } catch (const Refusal& refusal) {
        refusals_.Add(session.uid, route, refusal.what());
        return Refuse(refusal.code);
    }
}

// Loads the player's own record and the list of buildings, which every player needs. At the first login, both are
// created. If one of the two records can't be read, the login is refused, and the player is told to ask the support.
const Msg::PlayerInfo& GameServer::BeginOrLoad(int64_t uid) {
    try {
        const auto& player = world_.Get<Msg::PlayerInfo>(uid);
        world_.Get<Msg::BuildingList>(uid);
        return player;
    } catch (const engine::DatabaseError&) {
        throw;
    } catch (const std::exception&) {
        throw Refusal("ErrorCode_PlayerIsDamaged");
    }
}

std::string GameServer::LogIn(Session& session, std::string_view body) {
    const auto login = Msg::ParseFrom<Msg::Login>(body);
    const Credentials credentials = CredentialsOf(*login);
    Msg::LoginResult result{.serverTS = world_.Now(), .mapSize = kMapSize, .clientIP = "127.0.0.1"};
    try {
        if (loginRefusal > 0) throw Refusal(loginRefusal);
        Require(!session.hasOldTables, "Tips.NewTables");
        // If one of OnLogin's functions refuses, it is left out: nobody has sent a request here.
        world_.InTransaction([&] {
            const Account account = accounts_.LogIn(credentials.name, credentials.token);
            Require(!account.isNew || accounts_.Count() <= limits.maxAccounts, "ErrorCode_ServerIsFull");
            result.playerUid = account.uid;
            result.isNew = account.isNew;
            result.createTS = static_cast<int32_t>(account.since);
            const auto& player = BeginOrLoad(account.uid);
            result.name = player.name;
            result.serverId = player.point->serverId;
            Player arriving(world_, account.uid);
            OnLogin::RunAll(world_, account.uid, arriving, *login);
        });
    } catch (const Refusal& refusal) {
        ++session.refusedLogins;
        refusals_.Add(result.playerUid, "a login", refusal.what());
        return Msg::ToBytes(Msg::LoginResult{.errorCode = refusal.code});
    }
    session.uid = result.playerUid;
    session.loginTime = Clock::RealTime();
    return Msg::ToBytes(result);
}

std::string GameServer::Enter(Session& session, std::string_view body) {
    if (Msg::ParseFrom<Msg::EnterGame>(body)->uid != session.uid) throw Refusal(kNotNow);
    PutInGame(session);
    world_.InTransaction([&] {
        responseCache_.ForgetOldOf(session.uid);
        const auto show = [&](const RecordKind* kind) {
            world_.Attempt(kind, session.uid, [&] { world_.Show(*kind, session.uid); });
        };
        // These two records are sent first, because much on the client depends on them.
        show(&KindOf<Msg::PlayerInfo>());
        show(&KindOf<Msg::BuildingList>());
        // The notices are sent last, because they tell the client that it has all records.
        const RecordKind* last = &KindOf<Msg::NoticeList>();
        for (const RecordKind* kind : MirroredKinds())
            if (kind != last) show(kind);
        show(last);
        Player player(world_, session.uid);
        OnEnter::Run(player);
    });
    return Msg::ToBytes(Msg::Result{});
}

std::string GameServer::CarryOut(Session& session, std::string_view route, const ServerMessage& request) {
    const int refusal = refuseForTest ? refuseForTest(route, request.body) : 0;
    const Handler::Actions* handler = Handler::Find(route);
    if (!handler) {
        refusals_.Add(session.uid, route, "nobody answers it");
        return Refuse(kUnknown);
    }
    if (refusal != 0) return handler->refuse(refusal);
    const auto firstAttempt = RepeatedRequest::FirstAttemptOf(request.body);
    const uint64_t key = firstAttempt.value_or(RepeatedRequest::KeyOf(session.number, request.id));
    try {
        if (firstAttempt)
            if (const auto given = responseCache_.Find(session.uid, key)) {
                for (const World::OutgoingPush& push : given->pushesBefore) session.Push(push.route, push.body);
                return given->answer;
            }
        std::string answer;
        // A power cut must not undo an order for real money, because the device forgets the order after the response.
        // So the response waits until the disk has stored the order.
        const bool isPurchase = key >= RepeatedRequest::kFirstOrder;
        if (isPurchase || waitsForDisk_)
            world_.File().Run(isPurchase ? "PRAGMA synchronous = FULL" : "PRAGMA synchronous = NORMAL");
        waitsForDisk_ = isPurchase;
        world_.InRequestOf(session.uid, [&] {
            Player player(world_, session.uid);
            answer = handler->answer(player, request.body);
            if (!world_.HasChanges()) return;
            Require(world_.LargestGrown() <= limits.largestRecord, "ErrorCode_TooMany");
            responseCache_.Add(session.uid, key, answer);
        });
        return answer;
    } catch (const Refusal& refusal) {
        refusals_.Add(session.uid, route, refusal.what());
        return handler->refuse(refusal.code);
    } catch (const Msg::ParseError& rubbish) {
        refusals_.Add(session.uid, route, rubbish.what());
        return handler->refuse(kFailed);
    } catch (const std::exception& failure) {
        LogError("{} of player {}: {}", route, session.uid, failure.what());
        return handler->refuse(kFailed);
    }
}

// ---- Changes without a request, for example by tests ----

void GameServer::Change(const std::function<void(World& world)>& step) {
    world_.InTransaction([&] { step(world_); });
}

void GameServer::Change(int64_t uid, const std::function<void(Player& player)>& step) {
    world_.InTransaction([&] {
        Player player(world_, uid);
        step(player);
    });
}

void GameServer::Set(int64_t uid, const Msg::MessageType& type, const Json& fields) {
    Change([&](World& world) {
        for (const RecordKind* kind : MirroredKinds()) {
            if (kind->name != type.name) continue;
            void* record = world.Get(*kind, uid);
            Json json = Json::Parse(Msg::ToString({type, record}));
            for (const auto& [name, value] : fields.GetMembers()) json.Set(name, value);
            std::string content;
            Msg::WriteTo(content, MessageFromJson(type, json));
            kind->read(content, record);
            return;
        }
        throw std::invalid_argument(fmt::format("nobody keeps a {}", type.name));
    });
}

}  // namespace server
