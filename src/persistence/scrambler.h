// Keeps curious eyes out of the game's own files.
#pragma once

#include <string>

namespace EncryptorDecryptor {

// Scrambles a text, and unscrambles it again.
std::string EncryptDecrypt(std::string text);

}  // namespace EncryptorDecryptor
