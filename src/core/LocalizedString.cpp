/*
 * Hands out a service's addresses in rotation and keeps a failure count and an error number beside
 * each. Next moves current_, and the calls that record a failure or an error then apply to that
 * address.
 */
#include "core/LocalizedString.h"

LocalizedString::ServerURL::ServerURL(const std::vector<std::string>& addresses) {
    for (const std::string& address : addresses) lines_.push_back({address.ends_with('/') ? address : address + '/'});
}

std::string LocalizedString::ServerURL::Next() {
    if (IsEmpty()) throw std::logic_error("a service has no address");
    // From the initial -1, the first call gives index 0. With three addresses, index 2 is followed
    // by (2 + 1) % 3 = 0.
    current_ = (current_ + 1) % Count();
    return lines_[current_].address;
}

int LocalizedString::ServerURL::TotalRetryCount() const {
    int total = 0;
    for (const Line& line : lines_) total += line.retries;
    return total;
}
void LocalizedString::ServerURL::AddCurrentRetryCount() {
    if (current_ >= 0) ++lines_[current_].retries;
}
void LocalizedString::ServerURL::CleanRetryCount() {
    for (Line& line : lines_) line.retries = 0;
}

void LocalizedString::ServerURL::SetCurrentLineErrNo(int error) {
    if (current_ >= 0) lines_[current_].error = error;
}
std::string LocalizedString::ServerURL::ErrNo() const {
    std::string numbers;
    // Errors 7 and 404 become "00070404".
    for (const Line& line : lines_) numbers += fmt::format("{:04}", line.error);
    return numbers;
}
void LocalizedString::ServerURL::CleanErrNo() {
    for (Line& line : lines_) line.error = 0;
}
