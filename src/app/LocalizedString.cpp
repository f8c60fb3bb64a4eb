#include "app/LocalizedString.h"

std::string LocalizedString::ServerURL::Next() {
    if (IsEmpty()) throw std::logic_error("a service has no address");
    std::string address = addresses_[next_];
    next_ = (next_ + 1) % addresses_.size();
    if (!address.ends_with('/')) address += '/';
    return address;
}
