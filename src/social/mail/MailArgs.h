#pragma once

// Reads the parameters of a mail's text safely. The list may be shorter than expected, and some texts come from
// players.
class MailArgs {
public:
    explicit MailArgs(const std::vector<std::string>& words) : words_(words) {}

    size_t size() const { return words_.size(); }
    // Returns the parameter as plain text; empty if there are fewer parameters.
    std::string operator[](size_t index) const;
    std::string Raw(size_t index) const { return index < size() ? words_[index] : ""; }
    Values From(size_t first) const;
    std::optional<int64_t> Number(size_t index) const { return Parse(Raw(index)); }
    int Id(size_t index) const;  // returns the parameter as a table id; 0 unless it is a positive 32-bit number

    // Converts the text to a number. Returns nothing if the text contains anything else.
    static std::optional<int64_t> Parse(std::string_view text);
    static std::optional<int32_t> Parse32(std::string_view text);

private:
    const std::vector<std::string>& words_;
};
