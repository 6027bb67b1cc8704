/*
 * Turns raw bytes into text with the help of OpenSSL, as hexadecimal digits of a digest or as
 * Base64.
 */
#include "engine/base/Digest.h"

#include <stdexcept>

#include <openssl/evp.h>

std::string Md5(std::string_view bytes)
{
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    if (!EVP_Digest(bytes.data(), bytes.size(), digest, &size, EVP_md5(), nullptr))
        throw std::runtime_error("this system refuses MD5");
    std::string text;
    for (unsigned i = 0; i < size; ++i) {
        // The upper half of the byte comes first: 63 gives "3f".
        text += "0123456789abcdef"[digest[i] >> 4];
        text += "0123456789abcdef"[digest[i] & 15];
    }
    return text;
}

std::string Base64(std::string_view bytes)
{
    // Each group of three bytes, even a begun one, takes four characters: 4 bytes need 8, none
    // need 0.
    std::string text((bytes.size() + 2) / 3 * 4, 0);
    // It writes a closing zero, which a string has room for.
    EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), reinterpret_cast<const unsigned char*>(bytes.data()),
                    static_cast<int>(bytes.size()));
    return text;
}
