/*
 * Copies a C string into a std::string, which As<std::string> then finds.
 */
#include "engine/core/payload.h"

Payload::Payload(const char* text) : value_(std::string(text)) {}
