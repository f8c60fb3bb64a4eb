#pragma once
#include <stdexcept>

namespace engine {

// A map that keeps its entries in the order in which they were added; a replaced value keeps its
// place. Reading a key that it doesn't have throws std::out_of_range.
template <class Key, class Mapped>
class OrderedMap {
public:
    using value_type = std::pair<Key, Mapped>;
    using const_iterator = typename std::vector<value_type>::const_iterator;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<value_type> entries) {
        for (const auto& [key, value] : entries) Set(key, value);
    }

    const Mapped& operator[](const Key& key) const {
        const size_t position = PositionOf(key);
        if (position == kNowhere) throw std::out_of_range(fmt::format("the map has no key {}", key));
        return entries_[position].second;
    }
    Mapped& operator[](const Key& key) { return const_cast<Mapped&>(std::as_const(*this)[key]); }

    bool Contains(const Key& key) const { return PositionOf(key) != kNowhere; }
    // Returns the value of this key, or null. The pointer is valid until an entry is added or removed.
    const Mapped* Find(const Key& key) const {
        const size_t position = PositionOf(key);
        return position == kNowhere ? nullptr : &entries_[position].second;
    }
    Mapped* Find(const Key& key) { return const_cast<Mapped*>(std::as_const(*this).Find(key)); }

    // Adds an entry; if the key exists, replaces its value.
    void Set(Key key, Mapped value) {
        const size_t position = PositionOf(key);
        if (position != kNowhere) {
            entries_[position].second = std::move(value);
            return;
        }
        entries_.emplace_back(std::move(key), std::move(value));
        if (entries_.size() > kSearched) Index(entries_.size() - 1);
    }
    // Adds an entry. Throws if the key exists.
    void Add(Key key, Mapped value) {
        if (Contains(key)) throw std::invalid_argument("Key already exists in map");
        Set(std::move(key), std::move(value));
    }
    bool Remove(const Key& key) {
        const size_t position = PositionOf(key);
        if (position == kNowhere) return false;
        entries_.erase(entries_.begin() + position);
        slots_.clear();
        if (entries_.size() > kSearched) Index(entries_.size() - 1);
        return true;
    }
    void clear() {
        entries_.clear();
        slots_.clear();
    }

    // The iterators give constant entries, because the map could no longer find a key that was changed.
    const_iterator begin() const { return entries_.begin(); }
    const_iterator end() const { return entries_.end(); }
    size_t size() const { return entries_.size(); }
    bool empty() const { return entries_.empty(); }

private:
    static constexpr size_t kNowhere = -1;
    static constexpr size_t kSearched = 8;  // up to this many entries, comparing each key is faster than the hash table

    size_t PositionOf(const Key& key) const {
        if (entries_.size() <= kSearched) {
            for (size_t position = 0; position < entries_.size(); ++position)
                if (entries_[position].first == key) return position;
            return kNowhere;
        }
        for (size_t slot = SlotOf(key); slots_[slot]; slot = (slot + 1) % slots_.size())
            if (entries_[slots_[slot] - 1].first == key) return slots_[slot] - 1;
        return kNowhere;
    }

    // Returns the index in `slots_` at which the search for a key begins. std::hash returns whole numbers unchanged, so
    // the multiplication spreads neighbouring ids over the table.
    size_t SlotOf(const Key& key) const {
        return (uint64_t{std::hash<Key>()(key)} * 0x9E3779B97F4A7C15u >> 32) & (slots_.size() - 1);
    }

    // Adds the newest entry to the hash table. If the table has to grow, adds all entries again.
    void Index(size_t newest) {
        if (entries_.size() * 2 > slots_.size()) {
            size_t size = 32;
            while (size < entries_.size() * 4) size *= 2;
            slots_.assign(size, 0);
            newest = 0;
        }
        for (; newest < entries_.size(); ++newest) {
            size_t slot = SlotOf(entries_[newest].first);
            while (slots_[slot]) slot = (slot + 1) % slots_.size();
            slots_[slot] = static_cast<uint32_t>(newest + 1);
        }
    }

    std::vector<value_type> entries_;
    std::vector<uint32_t> slots_;  // positions in entries_, from 1; 0 is a free slot
};

}  // namespace engine
