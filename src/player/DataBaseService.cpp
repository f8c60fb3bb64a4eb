/*
 * Stores records in a database file per player and reads them back, building the SQL from the
 * field descriptions in ClassInfo. The public queries go through Find or FindFirst, which fill new
 * records column by column; Insert, Update and Delete find a row's table by its type. They all
 * reach the connection through File, so InitDataBase must have run before them. CloseConnection
 * ends this and also drops the cached activity ids.
 */
#include "player/DataBaseService.h"

#include "core/OvrenDebug.h"
#include "core/PlayerPreferenceData.h"
#include "engine/data/Database.h"
#include "engine/device/Files.h"
#include "events/activities/ActivityModel.h"
#include "events/activities/ActivitySqlEntity.h"
#include "gds/ActivityCenter.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "social/mail/S_MailChatMsg.h"
#include "social/mail/S_MailItemInfo.h"

namespace {

// The queries below spell out AutoId themselves, so a change of kKey must be made there too.
constexpr std::string_view kFileName = "ovren_karnvelde", kKey = "AutoId";

const char* ColumnType(const Member& column) {
    // SQLite accepts AUTOINCREMENT just for a key declared as "integer", so this test comes before
    // the one for 64-bit fields, which would give "bigint".
    if (column.name == kKey) return "integer PRIMARY KEY AUTOINCREMENT NOT NULL";
    if (column.field->kind == FieldType::Kind::Text) return "varchar";
    return *column.field->type == typeid(int64_t) ? "bigint" : "integer";
}

// Returns the SQL statement that creates the table of these rows.
std::string GenSQL(const ClassInfo& row) {
    std::vector<std::string> columns;
    for (const Member& column : row.Members()) columns.push_back(fmt::format("{} {}", column.name, ColumnType(column)));
    // A table that exists is left as it is: a field added to a record later does not become a
    // column in it.
    return fmt::format("CREATE TABLE IF NOT EXISTS {} ({});", row.Name(), fmt::join(columns, ","));
}

// Offsets count bytes, so the pointer is moved as a pointer to char.
const void* At(const void* row, const Member& column) { return static_cast<const char*>(row) + column.offset; }
void* At(void* row, const Member& column) { return static_cast<char*>(row) + column.offset; }

// Returns a text with all columns of the table except the key, separated by commas. `write` returns the text for a
// column's name.
template <class Write>
std::string ListColumns(const ClassInfo& type, const Write& write) {
    // The order is that of Members(), as in ReadValues. Values are bound to the question marks by
    // position, so both must go through the fields alike and skip the key.
    std::vector<std::string> columns;
    for (const Member& column : type.Members())
        if (column.name != kKey) columns.push_back(write(std::string(column.name)));
    return fmt::format("{}", fmt::join(columns, ", "));
}

Values ReadValues(const ClassInfo& type, const void* row) {
    Values values;
    for (const Member& column : type.Members())
        if (column.name != kKey) values.push_back(column.field->get(At(row, column)));
    return values;
}

}  // namespace

// Defined here, where Database is a complete type; the header just declares it, and the unique_ptr
// needs the full type to delete it.
DataBaseService::DataBaseService() = default;
DataBaseService::~DataBaseService() = default;

DataBaseService& DataBaseService::GetInstance() {
    static DataBaseService instance;
    return instance;
}

// ---- The file ----

void DataBaseService::InitDataBase(int64_t playerUid) {
    // Closes the previous player's file first. If opening the new one throws, no file is open, and
    // later calls can't write to the wrong player's data. For player 42 the name ends in "_42".
    mConnection.reset();
    // CreateTables also runs for an existing file, because the game may have been stopped before it created the tables.
    mConnection = Database::OpenInAnyCase(fmt::format("{}/{}_{}", Files::PersistentFolder(), kFileName, playerUid),
                                          &DataBaseService::CreateTables);
}

void DataBaseService::CreateTable() { CreateTables(File()); }

void DataBaseService::CreateTables(Database& file) {
    for (const ClassInfo* row :
         {&S_MailItemInfo::StaticClass(), &ActivitySqlEntity::StaticClass(), &S_MailChatMsg::StaticClass()}) {
        const std::string statement = GenSQL(*row);
        OvrenDebug::Log(statement);
        file.Run(statement);
    }
}

void DataBaseService::CloseConnection() {
    mConnection.reset();
    // The next login then reads the ids from the tables again.
    li_wealId.clear();
}

Database& DataBaseService::File() {
    if (!mConnection) throw std::logic_error("no player's database is open");
    return *mConnection;
}

void DataBaseService::InTransaction(const std::function<void()>& steps) { File().InTransaction(steps); }

// ---- Rows of any table ----

template <class Row>
std::vector<Ref<Row>> DataBaseService::Find(const std::string& condition, const Values& values) {
    const ClassInfo& type = Row::StaticClass();
    std::vector<Ref<Row>> rows;
    // The condition becomes part of the SQL text, while the values are bound separately. Texts
    // that come from outside therefore belong in `values`.
    for (const DatabaseRow& found : File().Select(fmt::format("SELECT * FROM {} {}", type.Name(), condition), values)) {
        const auto& row = rows.emplace_back(MakeRef<Row>());
        // A column without a value leaves the field as the new record initialized it.
        for (const Member& column : type.Members())
            if (const Value& value = found[column.name]) column.field->set(At(row.Get(), column), value);
    }
    return rows;
}

template <class Row>
Ref<Row> DataBaseService::FindFirst(const std::string& condition, const Values& values) {
    // The condition must not have an ORDER BY of its own, since one is added after it. If several
    // rows match, the one with the lowest AutoId is returned.
    const auto rows = Find<Row>(condition + " ORDER BY AutoId LIMIT 1", values);
    return rows.empty() ? nullptr : rows[0];
}

int32_t DataBaseService::Insert(const ClassInfo& type, const void* row) {
    const std::string names = ListColumns(type, [](const std::string& name) { return name; });
    // For the fields AutoId, activityId and unread, `names` is "activityId, unread" and `holes` is
    // "?, ?".
    const std::string holes = ListColumns(type, [](const std::string&) { return "?"; });
    File().Run(fmt::format("INSERT INTO {}({}) VALUES({})", type.Name(), names, holes), ReadValues(type, row));
    // Must directly follow the insertion, as another one on this connection would change the
    // result.
    return static_cast<int32_t>(File().LastRowId());
}

void DataBaseService::Update(const ClassInfo& type, const void* row, int32_t id) {
    const std::string changes = ListColumns(type, [](const std::string& name) { return name + " = ?"; });
    Values values = ReadValues(type, row);
    // The id goes last because its question mark stands after those of the columns.
    values.push_back(id);
    File().Run(fmt::format("UPDATE {} SET {} WHERE AutoId = ?", type.Name(), changes), values);
}

void DataBaseService::Delete(const ClassInfo& type, int32_t id) {
    File().Run(fmt::format("DELETE FROM {} WHERE AutoId = ?", type.Name()), {id});
}

// ---- Mails ----

Ref<S_MailItemInfo> DataBaseService::GetMailItemInfoId(int32_t id) {
    return FindFirst<S_MailItemInfo>("WHERE AutoId = ?", {id});
}

std::vector<Ref<S_MailItemInfo>> DataBaseService::GetMailData(int32_t type) {
    // The numbered parameters let the type be used twice but passed once. With -1 the first half
    // of the OR is true, so the type of the mail doesn't matter.
    return Find<S_MailItemInfo>("WHERE PlayerUId = ?1 AND (?2 < 0 OR MailType = ?2) ORDER BY AutoId",
                                {PlayerPreferenceData::GetPrivateKey("MailData"), type});
}

std::vector<Ref<S_MailChatMsg>> DataBaseService::GetMailChatMsgData(const std::string& MailId) {
    // AutoId puts lines with equal times in the order in which they were stored.
    return Find<S_MailChatMsg>("WHERE MailId = ? AND PlayerUId = ? ORDER BY NanoSeconds, AutoId",
                               {MailId, Model<PlayerInfoModel>()->GetPlayerInfo()->uid});
}

// ---- Activities ----

std::vector<Ref<ActivitySqlEntity>> DataBaseService::GetAllActivityData() {
    return Find<ActivitySqlEntity>("ORDER BY AutoId");
}
std::vector<Ref<ActivitySqlEntity>> DataBaseService::GetAllUnreadActivityDatas() {
    return Find<ActivitySqlEntity>("WHERE unread = 1 ORDER BY AutoId");
}
Ref<ActivitySqlEntity> DataBaseService::GetDataForActivityId(int32_t activityId) {
    return FindFirst<ActivitySqlEntity>("WHERE activityId = ?", {activityId});
}
Ref<ActivitySqlEntity> DataBaseService::GetActivityDataForId(int32_t id) {
    return FindFirst<ActivitySqlEntity>("WHERE AutoId = ?", {id});
}

bool DataBaseService::IsUnreadActivityData(ActivityOpenType openType) {
    // Filled on the first call and kept until CloseConnection. If the table has no such activity,
    // the list stays empty and the next call searches again.
    if (li_wealId.empty())
        for (const auto& [id, activity] : ActivityCenterManager::Instance()->GetAllDataDict())
            if (activity->GetActivityClassify() == 0) li_wealId.push_back(id);
    const auto unread = GetAllUnreadActivityDatas();
    return std::any_of(unread.begin(), unread.end(), [&](const Ref<ActivitySqlEntity>& activity) {
        const int32_t id = activity->activityId;
        if (!Model<ActivityModel>()->IsMarked(id)) return false;
        const bool isWeal = std::find(li_wealId.begin(), li_wealId.end(), id) != li_wealId.end();
        // An activity of the welfare list counts for `weal` if it is also open, and never for
        // `nromal`. If 7 is unread, marked and in the list but not open, both kinds give false.
        if (openType == ActivityOpenType::nromal) return !isWeal;
        return isWeal && ActivityModel::CheckWealOpen(id);
    });
}
