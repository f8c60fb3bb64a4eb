#include "tables/ConfigTable.h"

#include "tables/TableRows.h"
#include "tables/TableSource.h"

namespace {

struct ConfigRow {
    int32_t id = 0;
    std::string key, type, value;
};

constexpr TableColumn kColumns[] = {{"ID", "int", "", offsetof(ConfigRow, id), ReadField<int32_t>},
                                    {"ScKey", "text", "", offsetof(ConfigRow, key), ReadField<std::string>},
                                    {"ScType", "text", "", offsetof(ConfigRow, type), ReadField<std::string>},
                                    {"ScValue", "text", "", offsetof(ConfigRow, value), ReadField<std::string>}};
constexpr TableInfo kTable{"ServerConfig", kColumns, MakeRecord<ConfigRow>};
constexpr size_t kTypeColumn = 2, kValueColumn = 3;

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

}  // namespace

const Value& ConfigTable::GetConfigData(const std::string& key) {
    static const Value nothing;
    if (!isRead_) InitTable();
    const Value* value = data_.Find(key);
    return value ? *value : nothing;
}

void ConfigTable::InitTable() {
    isRead_ = true;
    const std::string text = ReadTableText(kTable.name);
    TableRows rows(kTable, text);
    for (ConfigRow row; rows.Next(&row);) {
        const auto reader = kReaders.find(row.type);
        if (reader == kReaders.end()) {
            rows.Complain(kTypeColumn, fmt::format("\"{}\" is no type", row.type));
        } else if (data_.Contains(row.key)) {
            rows.Complain(1, "an earlier row has the same key");
        } else {
            try {
                data_.Set(row.key, reader->second(row.value));
            } catch (const BadCell& fault) {
                rows.Complain(kValueColumn, fault.what());
            }
        }
    }
}

void ConfigTable::ThrowMissing(const char* key) {
    throw std::out_of_range(fmt::format("the table ServerConfig has no value {}", key));
}
