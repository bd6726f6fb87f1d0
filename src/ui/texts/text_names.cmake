# Writes a header with the name of each text in the sheet: cmake -DSHEET=flora.csv -DNAMES=flora.h -P text_names.cmake
file(READ ${SHEET} sheet)
string(REGEX MATCHALL "\ntd_[A-Za-z0-9_]+" keys "${sheet}")
set(names "#pragma once\n#include \"ui/texts/texts.h\"\n")
foreach(key IN LISTS keys)
  string(STRIP ${key} key)
  string(APPEND names "inline constexpr TextName ${key}{\"${key}\"};\n")
endforeach()
file(CONFIGURE OUTPUT ${NAMES} CONTENT "${names}" @ONLY)  # which leaves it alone when it says the same already
