#pragma once
#include <source_location>
#include <tuple>
#include <typeindex>

#include "engine/data/Database.h"
#include "server/host/Record.h"
#include "server/host/WorldCopies.h"

namespace server {

constexpr int64_t kDay = 24 * 3600;

class Player;

inline constexpr int kMapSize = 1200;  // tiles on each side

// Everything that the server stores, and the timers that change it. It lives in a SQLite file.
//
// The state of the game is a set of records: messages of the protocol, or classes with BOUND_RECORD. Each has an id: a
// player's, an alliance's, a march's. Records change in transactions. When one ends, its changes are stored, and sent
// to the players whom they concern. If it throws, all its changes are undone.
class World {
public:
    explicit World(const std::string& file);

    // Server time in whole seconds since 1970. If a timer runs late, because the server was off, this is the time at
    // which it was due.
    int64_t Now() const;

    // Returns the seconds from the actual present until `until`, for a message to a client. Unlike Now(), this is right
    // even if a timer runs late.
    int32_t Left(int64_t until) const;

    // ---- Records: Get to change one, Read to look at it, Peek if it may not exist, Has to ask whether it does ----

    // Returns the record with this id, so that it can be changed. Creates it if there is none. The reference is valid
    // until the transaction ends.
    template <class T>
    T& Get(int64_t id) {
        return *static_cast<T*>(Get(KindOf<T>(), id));
    }
    // Returns whether there is a record of class T with this id, even if it can't be read. For such a record, Has and
    // Peek throw if it belongs to the player who has sent the request, or to the world (ids up to 100,000).
    template <class T>
    bool Has(int64_t id) {
        return Load({&KindOf<T>(), id}).record != nullptr;
    }
    // Returns the record only for reading; creates it if there is none. This costs less than Get, because the record
    // needn't be compared with its stored content when the transaction ends.
    template <class T>
    const T& Read(int64_t id) {
        const Entry& known = Load({&KindOf<T>(), id});
        return known.record ? *static_cast<const T*>(known.record.get()) : Get<T>(id);
    }
    // Returns the record only for reading, or null if there is none or it can't be read. Before you end something
    // because its record is missing, ask Has: a later version may be able to read it.
    template <class T>
    const T* Peek(int64_t id) {
        const Entry& known = Load({&KindOf<T>(), id});
        return known.isReadable ? static_cast<const T*>(known.record.get()) : nullptr;
    }
    // Returns the only object of class T, and creates it at the first call. It is never stored, keeps its changes even
    // if the transaction fails, and lives as long as the server.
    template <class T>
    T& Unsaved() {
        auto& object = unsaved_[typeid(T)];
        if (!object) object = std::make_shared<T>();
        return *static_cast<T*>(object.get());
    }
    template <class T>
    void Delete(int64_t id) {
        Delete(KindOf<T>(), id);
    }
    // Returns the ids of all records of class T.
    template <class T>
    std::vector<int64_t> Ids() {
        return Ids(KindOf<T>());
    }
    int64_t NewId();  // returns an id for a new record; none is given twice

    template <Msg::Message T>
    void PushToAll(const T& message) {
        for (const int64_t uid : online) Push(uid, message);
    }
    void Push(int64_t uid, Msg::MessageView message);

    // ---- Functions mainly for the code in server/host ----

    struct OutgoingPush {  // a message to a player, which is sent when the transaction ends
        int64_t uid;
        std::string route, body;
    };

    // Runs `step` in a transaction. Each time that a part of it fails (Attempt), all of `step` runs again without it.
    void InTransaction(const std::function<void()>& step) { InRequestOf(0, step); }
    // Runs a transaction that carries out a player's request.
    void InRequestOf(int64_t uid, const std::function<void()>& step);
    // Runs one feature's part of a transaction for a player. If it fails, the whole transaction is repeated without
    // this part for that player, so one fault costs no more than the feature. Exception: a Refusal refuses the request
    // if the player has sent it. `place` tells the reader of the log where to look.
    // `part` must be a lambda. Each lambda has a type of its own, and so gets its own kFeature, by whose address the
    // repetition recognises the part.
    template <class Part>
        requires std::is_class_v<Part>
    void Attempt(int64_t uid, const Part& part, std::source_location place = std::source_location::current()) {
        static const char kFeature = 0;
        Attempt(&kFeature, uid, part, place);
    }
    // Does the same for a lambda that stands for several features. `feature` is an address that belongs to one of them.
    void Attempt(const void* feature, int64_t uid, const std::function<void()>& part,
                 std::source_location place = std::source_location::current());
    void* Get(const RecordKind& kind, int64_t id);
    void Show(const RecordKind& kind, int64_t uid);  // sends the player this record when the transaction ends
    // The next three functions save all records that have changed, so call them after the transaction's last change.
    bool HasChanges() { return Save(), hasChanges_; }
    // Returns the size in bytes of the largest record that this transaction has made larger; 0 if there is none.
    size_t LargestGrown() { return Save(), largestGrown_; }
    // Returns the messages that this transaction sends to a player, including the changed records.
    std::vector<OutgoingPush> PushesFor(int64_t uid);
    Database& File() { return file_; }

    std::set<int64_t> online;  // uids of the players in the game; GameServer keeps this list
    std::function<void(int64_t uid, const std::string& route, const std::string& body)> deliver;

    using TimerAction = std::function<void(World& world, int64_t owner, int64_t number)>;
    void StartTimer(const std::string& name, int64_t owner, int64_t number, int64_t time);
    void StopTimer(const std::string& name, int64_t owner, int64_t number);
    std::optional<int64_t> TimerEnd(const std::string& name, int64_t owner, int64_t number);
    // Runs the timers that are due, each in a transaction of its own. A timer that fails is tried again after an hour,
    // then once a day. If its changes can't be stored, it is tried again soon. After a while players have their turn,
    // so several calls may be needed to run all due timers.
    void RunTimers();
    // Checks the world's file in the background, and copies it if it is sound. WorldCopies has this done every hour.
    void CheckFile() { copies_.StartCheck(); }
    // Returns whether the world's file is damaged. It is repaired when the server starts again.
    bool IsDamaged() const { return copies_.HasFoundDamage(); }

private:
    using Key = std::pair<const RecordKind*, int64_t>;
    struct KeyHash {
        size_t operator()(const Key& key) const {
            return std::hash<const void*>()(key.first) * 31 + std::hash<int64_t>()(key.second);
        }
    };
    struct Entry {
        std::shared_ptr<void> record;  // null if there is none; one with default fields if it can't be read
        bool isReadable = true;
        // The record's content in the world's file; nothing if the file lacks the record.
        std::optional<std::string> saved;
        bool isInUse = false;  // whether the record is used in this transaction
        bool isFresh = true;   // whether the record was used since ForgetUnused last checked it
    };
    struct StorageRetry {  // the next try of a timer whose changes couldn't be stored
        int failures = 0;
        double next = 0;  // real time of the next try
    };

    void Delete(const RecordKind& kind, int64_t id);
    std::vector<int64_t> Ids(const RecordKind& kind);
    Entry& Load(const Key& key, bool isForChange = false);
    Entry& Use(const Key& key);

    // Runs a transaction. Returns false if it has to be repeated.
    bool TryTransaction(const std::function<void()>& step);
    void SetLockWait(int milliseconds);
    void NoticeOtherPrograms();
    void LogUnknown();
    void Save();
    // Adds the record's id to the list of its kind, or removes it, as `isThere` says.
    void List(const Key& key, bool isThere);
    void Forget();
    void ForgetUnused();
    void Deliver();
    // Appends a push with the record's saved content, if the player to whom the record belongs is online.
    void AddRecord(const Key& key, std::vector<OutgoingPush>& pushes) const;
    void FindNextTimer();
    bool RunNextTimer();
    void PutOff(const std::string& timer, int64_t owner, int64_t number, const char* reason);

    WorldCopies copies_;  // before `file_`: it repairs the file before that is opened
    Database file_;
    int64_t dataVersion_ = 0;  // changes when another program has written to the file
    std::unordered_map<Key, Entry, KeyHash> entries_;
    // The ids of all records of a kind. A kind is added at the first request for its ids.
    std::unordered_map<const RecordKind*, std::set<int64_t>> ids_;
    std::set<const RecordKind*> relisted_;  // kinds whose ids have changed in this transaction
    std::map<std::type_index, std::shared_ptr<void>> unsaved_;
    std::vector<Key> inUse_;
    std::vector<Key> toShow_;  // records that are sent to their players when this transaction ends
    std::vector<OutgoingPush> outbox_;
    bool isInTransaction_ = false, hasChanges_ = false, isSaved_ = false;
    int64_t requester_ = 0;  // uid of the player whose request this transaction carries out; 0 if there is none
    size_t largestGrown_ = 0;
    size_t nextLook_ = 0;  // place in the hash table of records at which ForgetUnused goes on
    // The parts of this transaction that have failed: the address that Attempt got as `feature`, and the player's uid.
    // Attempt skips them when the transaction is repeated.
    std::set<std::pair<const void*, int64_t>> leftOut_;
    // The real time from which the log may report again that a feature fails for a player, keyed like `leftOut_`.
    // Without a pause, a lasting fault would write a line for each request.
    std::map<std::pair<const void*, int64_t>, double> nextFailureLine_;
    int lockWait_ = 0;  // milliseconds, see SetLockWait

    // `nextTimer_` is when to look for due timers again, `timerTime_` when the running timer was due.
    std::optional<int64_t> nextTimer_, timerTime_;
    std::map<int64_t, StorageRetry> storageRetries_;  // keyed by the timer's row id in the file
    double timersRest_ = 0;                           // real time until which no timers run, to serve requests
    // Name, owner and number of the timers whose last run has failed since the server's start.
    std::set<std::tuple<std::string, int64_t, int64_t>> failedTimers_;
};

// A player, online or not, with access to the player's records.
class Player {
public:
    Player(World& world, int64_t uid) : world(world), uid(uid) {}

    World& world;
    const int64_t uid;

    int64_t Now() const { return world.Now(); }
    bool IsOnline() const { return world.online.contains(uid); }

    // Returns the player's record of that class: player.Get<Msg::ResourceInfo>().money -= 100;
    template <class T>
    T& Get() {
        return world.Get<T>(uid);
    }
    template <class T>
    const T& Read() const {
        return world.Read<T>(uid);
    }
    // Sends the client a message when this transaction ends, if the player is online. Mirrored records need no push.
    void Push(Msg::MessageView message) { world.Push(uid, message); }
};

// Runs one feature's part of a transaction for each of these players. If it fails for one of them, it still runs for
// the others.
template <class Function>
    requires std::is_class_v<Function>  // a lambda, see World::Attempt
void AttemptForEach(World& world, std::vector<int64_t> players, const Function& part,
                    std::source_location place = std::source_location::current()) {
    for (const int64_t uid : players) {
        const auto partOfPlayer = [&] {
            Player player(world, uid);
            part(player);
        };
        world.Attempt(uid, partOfPlayer, place);
    }
}

}  // namespace server
