#include "persistence/scrambler.h"

#include <cstdint>
#include <cstring>

namespace {

// Every build must read the files of all others. Each 16-bit unit of a text is combined with it. Below 64 it leaves a
// unit among those that take as many bytes in UTF-8, so the text can change where it stands.
constexpr uint8_t kKey = 42;
static_assert(kKey > 0 && kKey < 64);

}  // namespace

std::string EncryptorDecryptor::EncryptDecrypt(std::string text) {
    constexpr uint64_t kEight = 0x0101010101010101;
    const size_t size = text.size();
    for (size_t i = 0; i < size;) {
        uint64_t eight;
        if (i + sizeof(eight) <= size) {
            std::memcpy(&eight, &text[i], sizeof(eight));
            if ((eight & kEight * 0x80) == 0) {  // plain letters, as nearly all are
                eight ^= kEight * kKey;
                std::memcpy(&text[i], &eight, sizeof(eight));
                i += sizeof(eight);
                continue;
            }
        }
        auto lead = uint8_t(text[i]);
        size_t length = lead < 0xC0 ? 1 : lead < 0xE0 ? 2 : lead < 0xF0 ? 3 : 4;
        if (i + length > size)
            break;
        if (length == 4) {  // two units
            text[i + 1] ^= kKey >> 2;
            text[i + 2] ^= (kKey & 3) << 4;
        }
        if (lead < 0x80 || length > 1)
            text[i + length - 1] ^= kKey;
        i += length;
    }
    return text;
}
