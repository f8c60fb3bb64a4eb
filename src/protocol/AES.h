#pragma once
#include "engine/data/Bytes.h"

// Encrypts with the key that is built into client and server, which is also the start vector. In the game, only patches
// use this encryption. The functions throw a CryptoError if data can't be decrypted.
class AES {
public:
    static std::string AESKEY();  // returns the 16 characters of the setting System/HandshakeKey.txt

    static std::string AESEncrypt(const std::string& text);  // returns Base64
    static std::string AESDecrypt(const std::string& text);
    static Bytes AESEncrypt(const Bytes& plain);
    static Bytes AESDecrypt(const Bytes& cipher);
};
