#pragma once

// The addresses of the game's services.
struct LocalizedString {
    // The addresses of one service, used in turn. Each has a count of its failures and its last error number.
    class ServerURL {
    public:
        static constexpr int MaxEachRetry = 2;  // MaxTotalRetry allows this many failures for each address

        ServerURL() = default;
        explicit ServerURL(const std::vector<std::string>& addresses);

        bool IsEmpty() const { return lines_.empty(); }
        int Count() const { return static_cast<int>(lines_.size()); }
        int Idx() const { return current_; }  // index of the current address; -1 before the first Next
        // Returns the next address, with a "/" at its end; the first one follows the last. Throws if there is none.
        std::string Next();

        int CurrentRetryCount() const { return current_ < 0 ? 0 : lines_[current_].retries; }
        int TotalRetryCount() const;
        int MaxTotalRetry() const { return MaxEachRetry * Count(); }
        void AddCurrentRetryCount();
        void CleanRetryCount();

        void SetCurrentLineErrNo(int error);
        std::string ErrNo() const;  // returns the last error number of each address, with four digits each
        void CleanErrNo();

    private:
        struct Line {
            std::string address;
            int retries = 0, error = 0;
        };
        std::vector<Line> lines_;
        int current_ = -1;
    };
};
