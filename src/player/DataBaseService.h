#pragma once

struct ActivitySqlEntity;
struct S_MailChatMsg;
struct S_MailItemInfo;
namespace engine {
class Database;
}  // namespace engine

enum class ActivityOpenType : int32_t { nromal = 0, weal = 1 };

// The device's database for the player who is logged in: mails, private conversations, and which activities the player
// has seen. Each player has a separate file, which stays open until the game returns to the login.
//
// The rows are records with a field AutoId, which the database fills in; their other fields are columns.
class DataBaseService {
public:
    static DataBaseService& GetInstance();

    void InitDataBase(int64_t playerUid);  // opens the player's file, even if it is missing or damaged
    void CreateTable();                    // creates the tables that the player's file lacks
    void CloseConnection();
    // Calls `steps` and saves all its changes or none. This is much faster than saving each change alone.
    void InTransaction(const std::function<void()>& steps);

    // The following functions throw if no file is open or the database reports an error.

    std::vector<Ref<ActivitySqlEntity>> GetAllActivityData();
    std::vector<Ref<ActivitySqlEntity>> GetAllUnreadActivityDatas();
    // Returns the stored row of the activity; nothing if there is none.
    Ref<ActivitySqlEntity> GetDataForActivityId(int32_t activityId);
    Ref<ActivitySqlEntity> GetActivityDataForId(int32_t id);
    Ref<S_MailItemInfo> GetMailItemInfoId(int32_t id);
    // Returns the stored lines of this thread, the oldest first.
    std::vector<Ref<S_MailChatMsg>> GetMailChatMsgData(const std::string& MailId);
    // Returns the stored mails of this type; of all types if it is below 0.
    std::vector<Ref<S_MailItemInfo>> GetMailData(int32_t type);

    // Returns whether there are activities of this kind that the player has not seen, and that the activity centre
    // marks.
    bool IsUnreadActivityData(ActivityOpenType openType);

    template <class Row>
    void Insert(Row& row) {
        row.AutoId = Insert(Row::StaticClass(), &row);
    }
    // Inserts all rows into the database in one transaction, then empties the list.
    template <class Row>
    void InsertData(std::vector<Ref<Row>>& rows) {
        InTransaction([&] {
            for (const Ref<Row>& row : rows) Insert(*row);
        });
        rows.clear();
    }
    template <class Row>
    void Update(const Row& row) {
        Update(Row::StaticClass(), &row, row.AutoId);
    }
    template <class Row>
    void Dele(int32_t id) {
        Delete(Row::StaticClass(), id);
    }

private:
    DataBaseService();
    ~DataBaseService();

    int32_t Insert(const ClassInfo& type, const void* row);
    void Update(const ClassInfo& type, const void* row, int32_t id);
    void Delete(const ClassInfo& type, int32_t id);
    static void CreateTables(engine::Database& file);
    engine::Database& File();
    template <class Row>
    std::vector<Ref<Row>> Find(const std::string& condition, const Values& values = {});
    template <class Row>
    Ref<Row> FindFirst(const std::string& condition, const Values& values);

    std::unique_ptr<engine::Database> mConnection;
    // Ids of the welfare activities in the tables; read when first needed.
    std::vector<int32_t> li_wealId;
};
