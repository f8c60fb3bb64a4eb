#pragma once
#include <limits>

namespace server {

// Adds `more`, which may be negative, to a number such as a player's resources. The sum doesn't overflow: it stops at
// the smallest or largest value of its type.
template <class Number>
void Add(Number& sum, int64_t more) {
    int64_t all = 0;
    if (__builtin_add_overflow(int64_t{sum}, more, &all)) all = more < 0 ? INT64_MIN : INT64_MAX;
    sum = static_cast<Number>(
        std::clamp<int64_t>(all, std::numeric_limits<Number>::min(), std::numeric_limits<Number>::max()));
}

// Returns the entry `id` in a list of counts or levels; 0 if there is none.
template <class Id>
int32_t EntryOf(const engine::OrderedMap<Id, int32_t>& entries, const std::type_identity_t<Id>& id) {
    const int32_t* entry = entries.Find(id);
    return entry ? *entry : 0;
}

// Adds a positive amount to the entry `id` in a list of counts. Ignores 0 and negative amounts, so that the list gets
// no entries of 0.
inline void AddTo(engine::OrderedMap<int32_t, int32_t>& sums, int32_t id, int64_t more) {
    if (more < 1) return;
    int32_t sum = EntryOf(sums, id);
    Add(sum, more);
    sums.Set(id, sum);
}

}  // namespace server
