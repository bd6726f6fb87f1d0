// The designer's tools. "workshop --help" lists them.
#include <iostream>

#include "workshop/command.h"

int main(int count, char** words) {
    return Command::Run({words + 1, words + count}, std::cout, std::cerr);
}
