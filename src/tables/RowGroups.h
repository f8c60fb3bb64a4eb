#pragma once

// The rows of a table, grouped by the value of one column. Within a group they keep the order of the file.
template <class Record>
class RowGroups {
public:
    using Rows = std::vector<engine::Ref<Record>>;

    void Sort(const auto& table, int32_t (Record::*column)() const) {
        groups_.clear();
        for (const auto& [id, row] : table) groups_[((*row).*column)()].push_back(row);
    }
    const Rows& Of(int group) const {  // returns the rows that have this value in the column
        static const Rows none;
        const auto found = groups_.find(group);
        return found == groups_.end() ? none : found->second;
    }
    bool IsEmpty() const { return groups_.empty(); }

private:
    std::map<int, Rows> groups_;
};
