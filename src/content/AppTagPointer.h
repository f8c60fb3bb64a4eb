#pragma once

// Counts the references to a loaded bundle, separately for each tag. The bundle can be released when no tag refers to
// it any more.
class AppTagPointer {
public:
    bool IsUse() const { return !m_tags.empty(); }
    bool Has(std::string_view tag) const { return std::ranges::find(m_tags, tag, &Holder::tag) != m_tags.end(); }

    void Add(std::string_view tag) {
        const auto holder = std::ranges::find(m_tags, tag, &Holder::tag);
        if (holder == m_tags.end())
            m_tags.push_back({std::string(tag), 1});
        else
            ++holder->count;
    }
    // Removes one reference of the tag.
    void Sub(std::string_view tag) {
        const auto holder = std::ranges::find(m_tags, tag, &Holder::tag);
        if (holder != m_tags.end() && --holder->count == 0) m_tags.erase(holder);
    }
    // Removes all references of the tag.
    void Clear(std::string_view tag) {
        std::erase_if(m_tags, [&](const Holder& holder) { return holder.tag == tag; });
    }
    void Clear() { m_tags.clear(); }

private:
    struct Holder {
        std::string tag;
        int count;
    };
    std::vector<Holder> m_tags;
};
