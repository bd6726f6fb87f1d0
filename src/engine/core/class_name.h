// The name of a class as the code writes it, for log lines and the names of objects made by code.
#pragma once

#include <string>
#include <typeinfo>

std::string ClassName(const std::type_info& type);
template <class T>
std::string ClassName() {
    return ClassName(typeid(T));
}
// Of what the thing really is.
template <class T>
std::string ClassNameOf(const T& thing) {
    return ClassName(typeid(thing));
}
