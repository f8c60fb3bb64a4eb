#pragma once

// A text with one line for each message; the newest message also gets the lines that are free. Messages that don't fit
// into the text's parent are cut and end with an ellipsis. GetText still returns the whole text.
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
