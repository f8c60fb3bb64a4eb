/*
 * Finds where a named field lies inside a class, and works out a rectangle's place along one axis.
 * Field offsets add up through nested records. Spans are first merged by Override, from the usual
 * values to the newer ones, and Place then turns the result into anchors and offsets.
 */
#include "engine/content/TemplatePart.h"

namespace engine {

FieldPlace FindField(const ClassInfo& info, std::string_view name) {
    const size_t dot = name.find('.');
    if (const Member* member = info.FindMember(name.substr(0, dot)); member && member->IsField()) {
        if (dot == std::string_view::npos) return {member->field, member->offset};
        if (member->field->kind != FieldType::Kind::Record) return {};
        const FieldPlace inner = FindField(member->field->boundClass(), name.substr(dot + 1));
        return {inner.type, member->offset + inner.offset};
    }
    // Reached only if the class has no such field itself, so a direct field wins over one inside a
    // record, and a derived class's records over those of its base.
    for (const ClassInfo* owner = &info; owner; owner = owner->Base())
        for (const Member& member : owner->Members()) {
            if (!member.IsField() || member.field->kind != FieldType::Kind::Record) continue;
            if (const FieldPlace inner = FindField(member.field->boundClass(), name); inner.type)
                return {inner.type, member.offset + inner.offset};
        }
    return {};
}

void TemplateSpan::Override(const TemplateSpan& newer) {
    if (newer.near || newer.far) {
        near = newer.near;
        far = newer.far;
        shift.reset();
    } else if (newer.size && near && far) {
        // With both edges kept, Place would ignore the new size. A single edge stays and the size
        // extends from it.
        near = far = std::nullopt;
    }
    if (newer.size) size = newer.size;
    if (newer.shift) shift = newer.shift;
    if (newer.pivot) pivot = newer.pivot;
}

TemplateSpan::Anchored TemplateSpan::Place() const {
    const Length length = size.value_or(Length());
    Anchored result{0, 1, 0, 0, 0.5f};
    if (near && far) {
        result = {near->part, 1 - far->part, near->units, -far->units, 0.5f};
    } else if (near) {
        result = {near->part, near->part + length.part, near->units, near->units + length.units, 0};
    } else if (far) {
        // With far = 10 and size = 100 units, the anchors are 1 and 1, the offsets -110 and -10.
        result = {1 - far->part - length.part, 1 - far->part, -far->units - length.units, -far->units, 1};
    } else if (size) {
        result = {0.5f - length.part / 2, 0.5f + length.part / 2, -length.units / 2, length.units / 2, 0.5f};
    }
    result.offsetMin += shift.value_or(0);
    result.offsetMax += shift.value_or(0);
    result.pivot = pivot.value_or(result.pivot);
    return result;
}

}  // namespace engine
