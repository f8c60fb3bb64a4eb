#pragma once
#include <string_view>

#include "engine/data/Bytes.h"

// AES with a key that is given as text. What it makes begins with the 16 bytes of its random start.
class AesCipher {
public:
    static Bytes Encrypt(const Bytes& plain, std::string_view key);
    static Bytes Decrypt(const Bytes& cipher, std::string_view key);  // throws a CryptoError when it is none
};
