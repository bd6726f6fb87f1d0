/*
 * Holds numbers and texts in two maps that are written together as one JSON file. Each public
 * function goes through Read first, which loads the file if the data folder is not the one last
 * read from. After that, `content` and `path` belong together, which Change and Write rely on.
 */
#include "engine/device/preferences.h"

#include <cstdio>

#include "engine/core/log.h"
#include "engine/data/json.h"
#include "engine/device/files.h"

namespace {

struct Content {
    OrderedMap<std::string, int> numbers;
    OrderedMap<std::string, std::string> texts;

    void Fields(FieldList& field) {
        field("numbers", numbers);
        field("texts", texts);
    }
};

Content content;
std::string path;  // of the file that it was read from

Content& Read() {
    std::string wanted = Files::DataFolder() + "/preferences.json";
    if (path == wanted)
        return content;
    // Set before the file is read, so that a missing or damaged one is not tried again at each
    // access.
    path = wanted;
    content = {};
    if (!Files::FileExists(path))
        return content;
    try {
        content = Json::Read<Content>(Files::Read(path));
    } catch (const std::exception& error) {
        Log::Error("The preferences can't be read, and begin anew: " + std::string(error.what()));
        // Moved aside, or the next Write would replace it. `content` is still empty here, since
        // the failed read assigned nothing.
        std::rename(path.c_str(), (path + ".damaged").c_str());
    }
    return content;
}

void Write() {
    try {
        Files::Write(path, Json::Write(content));
    } catch (const FileError& error) {
        Log::Error("The preferences were not kept: " + std::string(error.what()));
    }
}

template <class T>
void Change(OrderedMap<std::string, T>& map, const std::string& key, const T& value) {
    // An equal value costs no write to the disk.
    T* old = map.Find(key);
    if (old && *old == value)
        return;
    map[key] = value;
    Write();
}

}  // namespace

int Preferences::GetInt(const std::string& key, int otherwise) {
    int* number = Read().numbers.Find(key);
    return number ? *number : otherwise;
}
std::string Preferences::GetText(const std::string& key, const std::string& otherwise) {
    std::string* text = Read().texts.Find(key);
    return text ? *text : otherwise;
}

void Preferences::Set(const std::string& key, int number) {
    // The key leaves the other map first, so that it has one kind of value. Change then writes
    // both steps at once.
    Read().texts.Remove(key);
    Change(content.numbers, key, number);
}
void Preferences::Set(const std::string& key, const std::string& text) {
    Read().numbers.Remove(key);
    Change(content.texts, key, text);
}

bool Preferences::Has(const std::string& key) {
    return Read().numbers.Contains(key) || content.texts.Contains(key);
}
