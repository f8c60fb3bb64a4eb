#pragma once
#include <list>

namespace DictionaryAdditionExtensions {

// Stores the value; an old value of the key is replaced.
template <class Map>
void TryAdd(Map& dict, const typename Map::key_type& key, typename Map::mapped_type value) {
    dict.insert_or_assign(key, std::move(value));
}

// Adds to the amount of the key. A missing amount counts as 0.
template <class Map>
void AddWith(Map& dict, const typename Map::key_type& key, typename Map::mapped_type amount) {
    dict[key] += amount;
}

template <class Map, class Pairs>
void AddWith(Map& dict, const Pairs& collection) {
    for (const auto& [key, amount] : collection) AddWith(dict, key, amount);
}

template <class Map>
std::vector<std::pair<typename Map::key_type, typename Map::mapped_type>> ToList(const Map& dict) {
    return {dict.begin(), dict.end()};
}

}  // namespace DictionaryAdditionExtensions

namespace List_Extension {

template <class List>
std::string JoinToString(const List& list, std::string_view delim) {
    std::string text;
    for (bool isFirst = true; const auto& element : list) {
        if (!std::exchange(isFirst, false)) text += delim;
        text += Value(element).ToText();
    }
    return text;
}

// Shuffles the list. The same random numbers give the same order on every device. `rand()` must return numbers that
// aren't negative.
template <class T, class Random>
void Shuffle(std::vector<T>& list, Random&& rand) {
    for (size_t n = list.size(); n > 1; --n) std::swap(list[n - 1], list[static_cast<size_t>(rand()) % n]);
}

}  // namespace List_Extension

namespace LinkedList_Extension {

template <class T, class Predicate>
void RemoveAll(std::list<T>& linkedList, const Predicate& predicate) {
    linkedList.remove_if(predicate);
}

}  // namespace LinkedList_Extension

namespace String_Extension {

// Returns whether the text is empty or "none", which tables and servers write in place of an empty text.
inline bool IsEmptyString(std::string_view text) { return text.empty() || text == "none"; }

}  // namespace String_Extension

// A queue of limited length: a new element pushes out the oldest one.
template <class T>
class FixedQueue {
public:
    explicit FixedQueue(int length = 10) : FixedLength(length) {}

    int FixedLength;  // maximum number of elements; a lower value removes none at once

    void Enqueue(T element) {
        if (!elements_.empty() && Count() >= FixedLength) elements_.pop_front();
        elements_.push_back(std::move(element));
    }
    int Count() const { return static_cast<int>(elements_.size()); }
    // Returns the elements, the oldest first.
    std::vector<T> ToList() const { return {elements_.begin(), elements_.end()}; }

private:
    std::deque<T> elements_;
};

// A dictionary of loosely typed values that are read as the type T. Reading throws if a value can't be converted to T.
template <class T>
class SODictionary {
public:
    void Add(const std::string& key, Value value) {
        if (!values_.try_emplace(key, std::move(value)).second) throw std::invalid_argument("twice: " + key);
    }
    T operator[](const std::string& key) const { return values_.at(key).template As<T>(); }
    std::optional<T> TryGetValue(const std::string& key) const {
        return values_.contains(key) ? std::optional<T>((*this)[key]) : std::nullopt;
    }

private:
    std::map<std::string, Value> values_;
};
