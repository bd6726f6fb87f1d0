// A class states its fields once. That one list reads and writes it everywhere: the designer's files, saves, records
// from afar, copies made while the game runs.
//
//     struct SeedSaveData {
//         std::string key;
//         DateTime time_planted;
//         void Fields(FieldList& field) {
//             field("key", key);
//             field("time_planted", time_planted);
//         }
//     };
//
// A field can be                               and stands in a file as
//     bool, number, text, date                 what it is
//     enumeration                              its name; a number in saves
//     Vec2 to Vec4, Int2, Box                  [1, 2, 3]
//     Color                                    "#RRGGBB", "#RRGGBBAA" or [r, g, b, a]
//     KeyedCurve                               [[time, value], [time, value, slope before, slope after]]
//     Gradient                                 [[place, color], …]
//     LayerSet                                 a name or a list of names
//     pointer to whatever has a name           its name (named_things.h)
//     record: anything that has Fields         {…}
//     record that has Items                    […]
//     std::vector, OrderedMap                  […], {…}
//     std::shared_ptr, std::optional           what they hold, or null; a shared Material is named
#pragma once

#include <cstdint>
#include <limits>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/core/curves.h"
#include "engine/core/date_time.h"
#include "engine/core/enum_names.h"
#include "engine/core/ref.h"
#include "engine/core/vectors.h"
#include "engine/data/named_things.h"
#include "engine/data/ordered_map.h"
#include "engine/scene/layers.h"

class FieldList;
struct JsonNode;

// What reading one of the designer's files has found: what is wrong, and pointers that are none.
struct FileReport {
    std::vector<std::string> wrong;
    std::vector<std::string> missing;
};

template <class T>
concept HasFields = requires(T& record, FieldList& field) { record.Fields(field); };
// A short record written as a list:  void Items(FieldList& item) { item(min); item(max); }
// Items that a file leaves out at the end keep their defaults.
template <class T>
concept HasItems = requires(T& record, FieldList& item) { record.Items(item); };

class FieldList {
public:
    // One that a file leaves out keeps what the constructor gave it. A pointer that is none in the designer's files is
    // reported when the game starts.
    template <class T>
    void operator()(const char* name, T& value) {
        if (!LoopsBack(value) && BeginMember(name)) {
            Value(value);
            End();
        }
        if constexpr (std::is_pointer_v<T>)
            if (!value)
                NoteMissing(name);
    }
    // For a pointer that may well be none.
    template <class T>
    void Optional(const char* name, T*& thing) {
        if (BeginMember(name)) {
            Value(thing);
            End();
        }
    }
    // Written, but never read back.
    template <class T>
    void WriteOnly(const char* name, T& value) {
        if (out_)
            (*this)(name, value);
        else if (BeginMember(name))
            End();
    }
    template <class T>
    void operator()(T& item) {
        if (BeginItem()) {
            Value(item);
            End();
        }
    }

    // Whether the list is asked for one of the designer's assets. If not, for a save or a record from afar.
    bool IsForAsset() const { return use_ != Use::kSave; }

private:
    friend class AssetFiles;
    friend class AssetWriter;
    friend class Assets;
    friend class Json;

    enum class Use { kSave, kAsset, kCopy };
    // The record, list or map that is being read.
    struct Level {
        const JsonNode* node = nullptr;
        uint32_t size = 0;
        uint32_t next = 0;
        uint32_t found = 0;
        uint32_t first_name = 0;
    };

    FieldList(std::string& out, Use use);
    // Without a report the first thing that is wrong is thrown as a JsonError.
    FieldList(const JsonNode* node, Use use, FileReport* report = nullptr);
    ~FieldList();

    template <class T>
    void Value(T& value) {
        if constexpr (requires { Plain(value); }) {
            Plain(value);
        } else if constexpr (std::is_integral_v<T>) {
            static_assert(sizeof(T) < 8 || std::is_signed_v<T>);
            value = T(Whole(int64_t(value), std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
        } else if constexpr (std::is_enum_v<T>) {
            value = T(Enumeration(int(value), EnumNames<T>));
        } else if constexpr (std::is_pointer_v<T>) {
            using Class = std::remove_const_t<std::remove_pointer_t<T>>;
            value = static_cast<T>(Named(const_cast<Class*>(value), named_things<Class>));
        } else if constexpr (HasItems<T>) {
            Level outer = Open('[', &value);
            value.Items(*this);
            Close(']', outer);
        } else if constexpr (HasFields<T>) {
            Level outer = Open('{', &value);
            value.Fields(*this);
            Close('}', outer);
        } else {
            Contents(value);
        }
    }

    void Plain(bool& value);
    void Plain(float& value);
    void Plain(double& value);
    void Plain(std::string& value);
    void Plain(DateTime& value);
    void Plain(Vec2& value);
    void Plain(Vec3& value);
    void Plain(Vec4& value);
    void Plain(Int2& value);
    void Plain(Box& value);
    void Plain(Color& value);
    void Plain(LayerSet& value);
    void Plain(KeyedCurve& value);
    void Plain(CurveKey& value);
    void Plain(Gradient& value);
    void Plain(GradientKey& value);
    template <class T>
    void Numbers(T* numbers, uint32_t count);
    int64_t Whole(int64_t value, int64_t min, int64_t max);
    int Enumeration(int value, const std::vector<std::string_view>& (*names)());
    void* Named(void* thing, const NamedThings* things);

    template <class T>
    void Contents(std::vector<T>& list) {
        Level outer = Open('[', nullptr);
        if (!out_) {
            list.clear();
            list.resize(level_.size);
        }
        for (T& item : list)
            if (!LoopsBack(item))
                (*this)(item);
        Close(']', outer);
    }
    template <class K, class V>
    void Contents(OrderedMap<K, V>& map) {
        Level outer = Open('{', nullptr);
        if (out_) {
            for (auto& [key, value] : map) {
                if (LoopsBack(value))
                    continue;
                BeginKey();
                Value(const_cast<K&>(key));  // writing leaves it as it is
                EndKey();
                Value(value);
                End();
            }
        } else {
            map.Clear();
            while (level_.next < level_.size) {
                K key{};
                BeginKey();
                Value(key);
                EndKey();
                if (map.Contains(key))
                    NoteTwice();
                Value(map[key]);
                End();
            }
        }
        Close('}', outer);
    }
    template <class T>
    void Contents(std::shared_ptr<T>& held) {
        if (IsNone(!held)) {
            held.reset();
            return;
        }
        if (!held)
            held = std::make_shared<T>();
        Value(*held);
    }
    // A material: all who name it share it.
    template <IsThing T>
    void Contents(std::shared_ptr<T>& thing) {
        if (use_ == Use::kCopy) {
            thing = *static_cast<std::shared_ptr<T>*>(Named(&thing, nullptr));
            return;
        }
        std::string name = thing ? thing->name() : "";
        Value(name);
        if (out_)
            return;
        thing = T::Get(name);
        if (!thing && !name.empty())
            Fail("there is none called \"" + name + '"');
    }
    template <class T>
    void Contents(std::optional<T>& held) {
        if (IsNone(!held)) {
            held.reset();
            return;
        }
        if (!held)
            held.emplace();
        Value(*held);
    }
    template <class T>
    void Contents(T&) {
        static_assert(sizeof(T) == 0, "files can't hold this: give its class a method Fields");
    }

    // A shared record that names a record it lies in is left out.
    template <class T>
    bool LoopsBack(const T&) const {
        return false;
    }
    template <class T>
    bool LoopsBack(const std::shared_ptr<T>& held) const {
        return out_ && held && IsOpen(held.get());
    }

    // None for a list or a map, which may be null in a file.
    Level Open(char bracket, const void* record);
    void Close(char bracket, const Level& outer);
    bool BeginMember(const char* name);
    bool BeginItem();
    void BeginKey();
    void EndKey();
    void End();
    bool IsOpen(const void* record) const;
    bool IsNone(bool is_none);

    std::string Path() const;
    void Fail(std::string what);
    void Wanted(std::string_view what);
    void NoteMissing(const char* name);
    void NoteTwice();
    void NoteUnknown();

    // A step on the way to the value that is being read: a name, or a number in a list.
    struct Step {
        const char* name;
        uint32_t number;
    };

    const Use use_;
    bool is_key_ = false;

    std::string* out_ = nullptr;
    size_t key_start_ = 0;
    std::vector<const void*> open_;

    const JsonNode* node_ = nullptr;
    Level level_;
    std::vector<Step> path_;
    std::vector<const char*> names_;  // of the fields that were asked for
    FileReport* report_ = nullptr;
};
