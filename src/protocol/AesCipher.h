#pragma once
#include "engine/data/Bytes.h"

// AES with a key that is given as text. The encrypted data begins with its random start vector of 16 bytes.
class AesCipher {
public:
    static Bytes Encrypt(const Bytes& plain, std::string_view key);
    // Throws a CryptoError if the data can't be decrypted.
    static Bytes Decrypt(const Bytes& cipher, std::string_view key);
};
