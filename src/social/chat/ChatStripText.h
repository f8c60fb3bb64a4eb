#pragma once

// Shows the newest message on up to three lines, and above it the earlier messages that fit as a whole. Only the newest
// one may be cut; then it ends with an ellipsis. GetText still returns the whole text.
class ChatStripText : public engine::Text {
public:
    void SetText(std::string text) override;

protected:
    const std::string& ShownText() const override { return shown_; }

private:
    BOUND(ChatStripText)
    std::string BeginningOf(const std::string& message, size_t lines) const;

    std::string shown_;
};
