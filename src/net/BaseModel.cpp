#include "net/BaseModel.h"

#include "protocol/LooseFields.h"

Value BaseModel::GetValueFromProperty(std::string_view name, const Value& sourceObj) {
    const Value::Record source = sourceObj.AsRecord();
    const Msg::Field* field = Msg::FindField(source, name);
    const Value value = field ? Msg::GetField(*field, source.record.Get()) : Value();
    return value.IsNothing() ? "" : value;
}
