// Map files are scrambled. This makes one readable, and scrambles it again:
//
//     map_file < content/texts/Maps/meadow/1101_simple_grid_generation.json > plain.json
//     map_file < plain.json > content/texts/Maps/meadow/1101_simple_grid_generation.json
#include <iostream>
#include <iterator>

#include "persistence/scrambler.h"

int main() {
    std::cout << EncryptorDecryptor::EncryptDecrypt({std::istreambuf_iterator<char>(std::cin), {}});
}
