#include "tables/ConfigTable.h"

#include "tables/TableRows.h"
#include "tables/TableSource.h"

namespace Ovren::GDS {

// A row of the table ServerConfig: a key, the type of its value, and the value as text.
class ServerConfig {
public:
    int32_t GetID() const { return ID; }
    const std::string& GetScKey() const { return ScKey; }
    const std::string& GetScType() const { return ScType; }
    const std::string& GetScValue() const { return ScValue; }
    static const TableInfo kTable;

private:
    static const TableColumn kColumns[];
    int32_t ID = 0;
    std::string ScKey, ScType, ScValue;
};

constinit const TableColumn ServerConfig::kColumns[] = {
    {"ID", "int", "", offsetof(ServerConfig, ID), ReadField<int32_t>},
    {"ScKey", "text", "", offsetof(ServerConfig, ScKey), ReadField<std::string>},
    {"ScType", "text", "", offsetof(ServerConfig, ScType), ReadField<std::string>},
    {"ScValue", "text", "", offsetof(ServerConfig, ScValue), ReadField<std::string>}};
constinit const TableInfo ServerConfig::kTable{"ServerConfig", kColumns, MakeRecord<ServerConfig>};

}  // namespace Ovren::GDS

using Ovren::GDS::ServerConfig;

namespace {

constexpr size_t kKeyColumn = 1, kValueColumn = 3;

template <auto Load>
Value ListValue(const std::string& text) {
    return MakeRef<decltype(Load(text))>(Load(text));
}

using Reader = Value (*)(const std::string& text);
const std::unordered_map<std::string_view, Reader> kReaders{
    {"Bool", [](const std::string& text) -> Value { return text == "1"; }},
    {"Int", [](const std::string& text) -> Value { return TableUtil::LoadInt(text); }},
    {"Float", [](const std::string& text) -> Value { return TableUtil::LoadFloat(text); }},
    {"Long", [](const std::string& text) -> Value { return TableUtil::LoadLong(text); }},
    {"String", [](const std::string& text) -> Value { return text; }},
    {"Int[]", ListValue<TableUtil::LoadInts>},
    {"Float[]", ListValue<TableUtil::LoadFloats>},
    {"Long[]", ListValue<TableUtil::LoadLongs>},
    {"String[]", ListValue<TableUtil::LoadStrings>},
    {"Int[][]", ListValue<TableUtil::LoadIntsArray>},
    {"Float[][]", ListValue<TableUtil::LoadFloatsArray>},
    {"Long[][]", ListValue<TableUtil::LoadLongsArray>},
    {"String[][]", ListValue<TableUtil::LoadStringsArray>},
};

// Returns the value of a row, or nothing if its type is unknown.
Value ReadValue(const ServerConfig& row) {
    const auto reader = kReaders.find(row.GetScType());
    return reader == kReaders.end() ? Value() : reader->second(row.GetScValue());
}

}  // namespace

const Value& ConfigTable::GetConfigData(const std::string& key) {
    static const Value nothing;
    if (edition_ != tableEdition) InitTable();
    const Value* value = data_.Find(key);
    return value ? *value : nothing;
}

void ConfigTable::InitTable() {
    edition_ = tableEdition;
    data_ = {};
    const std::string text = ReadTableText(ServerConfig::kTable.name);
    TableRows rows(ServerConfig::kTable, text);
    for (ServerConfig row; rows.Next(&row);) {
        if (data_.Contains(row.GetScKey())) {
            rows.Complain(kKeyColumn, "an earlier row has the same key");
            continue;
        }
        try {
            data_.Set(row.GetScKey(), ReadValue(row));
        } catch (const BadCell& fault) {
            rows.Complain(kValueColumn, fault.what());
        }
    }
}

void ConfigTable::ThrowMissing(const char* key) {
    throw std::out_of_range(fmt::format("the table ServerConfig has no value {}", key));
}
