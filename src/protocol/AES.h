#pragma once
#include <string>

#include "engine/data/Bytes.h"

// Enciphers with the key that client and server are built with, which is also the start vector. It is there for
// patches. What cannot be deciphered throws a CryptoError.
class AES {
public:
    static std::string AESKEY();  // the 16 characters of the setting System/HandshakeKey.txt

    static std::string AESEncrypt(const std::string& text);  // into base64
    static std::string AESDecrypt(const std::string& text);
    static Bytes AESEncrypt(const Bytes& plain);
    static Bytes AESDecrypt(const Bytes& cipher);
};
