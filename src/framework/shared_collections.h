// Shared lists, dictionaries and queues: the plants that live, the workers, the steps of the tutorial, and whatever
// else several features look at.
#pragma once

#include <deque>
#include <stdexcept>

#include "framework/shared_values.h"

class GameEvent;
class SceneObject;
class Sprite;

// A list that tells what happens to it. Every change through it is announced, also one that found nothing to change.
template <class T>
class ObservableList {
public:
    Action<int, const T&, const T&> Changed;  // an item was replaced: where, the old one, the new one
    Action<> Updated;                         // after every change, and after Changed
    Action<> OnInternalItemUpdated;           // an item has changed inside

    void Add(T item) { Insert(Count(), std::move(item)); }
    void AddRange(const std::vector<T>& items) { InsertRange(Count(), items); }
    void Insert(int index, T item);
    void InsertRange(int index, const std::vector<T>& items);
    // In place of the one that is there.
    void Set(int index, T item);

    // The first equal one. False when there was none.
    bool Remove(const T& item);
    void RemoveAt(int index) { RemoveRange(index, 1); }
    void RemoveRange(int index, int count);
    template <class Predicate>
    void RemoveAll(Predicate fits);
    void Clear();
    void ClearNoNotify() { _list->clear(); }

    int Count() const { return int(_list->size()); }
    const T& operator[](int index) const { return _list->at(size_t(index)); }
    int IndexOf(const T& item) const;  // -1 when it is not there
    bool Contains(const T& item) const { return IndexOf(item) >= 0; }
    auto begin() const { return _list->cbegin(); }
    auto end() const { return _list->cend(); }

    // The list itself, to be changed without a word.
    std::vector<T>& GetList() { return *_list; }
    // From here on this is the list. Whoever gave it sees its changes.
    void Load(std::shared_ptr<std::vector<T>> list, bool notify_on_load);

    // For owners whose item has changed inside.
    void InternalItemUpdated() { OnInternalItemUpdated.Run(); }
    void ResetEvents();

private:
    // An error when the list is shorter.
    auto Place(int index) const;

    std::shared_ptr<std::vector<T>> _list = std::make_shared<std::vector<T>>();
};

template <class T>
class SharedObservableList : public StateDataAsset {
public:
    ObservableList<T> value;

    void ResetUnconditional() override { value.ResetEvents(); }
    void ResetConditional() override { value.Clear(); }

    void Fields(FieldList& field) override {
        StateDataAsset::Fields(field);
        if constexpr (kIsInFiles<T>)
            field("value", value.GetList());
    }
};

// Announces what is changed through it. The list that Value gives can be changed without a word.
template <class T>
class SharedList : public Shared<std::vector<T>> {
public:
    Action<> OnValueUpdated;  // an item came or went; OnValueChanged: there is another list

    using Shared<std::vector<T>>::Value;
    std::vector<T>& Value() { return this->_value; }
    virtual void Add(T item) {
        Value().push_back(std::move(item));
        OnValueUpdated.Run();
    }
    void Remove(const T& item) {
        if (auto found = std::find(Value().begin(), Value().end(), item); found != Value().end())
            Value().erase(found);
        OnValueUpdated.Run();
    }
    void Clear() {
        Value().clear();
        OnValueUpdated.Run();
    }

    void ResetUnconditional() override {
        Shared<std::vector<T>>::ResetUnconditional();
        OnValueUpdated.Clear();
    }
};

// All assets of one kind: items, quests, recipes.
template <class T>
class SharedAssetList : public SharedList<T*> {};

template <class K, class V>
class SharedDictionary : public Shared<OrderedMap<K, V>> {
public:
    using Shared<OrderedMap<K, V>>::Value;
    OrderedMap<K, V>& Value() { return this->_value; }
};

// Assets of any class, read as what they have in common.
template <class Interface>
class SharedInterfaceList : public StateDataAsset {
public:
    Action<> OnValueChanged;
    std::vector<Asset*> _value;

    // Those that have it, in a list of their own.
    std::vector<Interface*> Value() const {
        std::vector<Interface*> fitting;
        for (Asset* asset : _value)
            if (auto* its_kind = dynamic_cast<Interface*>(asset))
                fitting.push_back(its_kind);
        return fitting;
    }
    void SetValue(std::vector<Asset*> value) { _value = std::move(value); }
    static bool AreContentsValid(const std::vector<Asset*>& assets) {
        return std::all_of(assets.begin(), assets.end(), [](Asset* asset) { return dynamic_cast<Interface*>(asset); });
    }

    void ResetUnconditional() override { OnValueChanged.Clear(); }
    void ResetConditional() override { _value.clear(); }

    void Fields(FieldList& field) override {
        StateDataAsset::Fields(field);
        field("_value", _value);
    }
};

// First in, first out. No reset touches it.
template <class T>
class SharedQueue : public Asset {
public:
    std::deque<T> sharedQueue;
};

class SharedIntList : public SharedList<int> {};
class SharedFloatList : public SharedList<float> {};
class SharedStringList : public SharedList<std::string> {};
class SharedSpriteList : public SharedList<Sprite*> {};
class SharedDictionaryStringBool : public SharedDictionary<std::string, bool> {};

class SharedBools : public SharedObservableList<SharedBool*> {};
class SharedSceneObjectList : public SharedObservableList<Ref<SceneObject>> {};
class SharedSceneObjectQueue : public SharedQueue<Ref<SceneObject>> {};
// Channels that are raised one after another.
class GameEvents : public SharedObservableList<GameEvent*> {};

// ---------------------------------------------------------------------------------------------------------------------

template <class T>
auto ObservableList<T>::Place(int index) const {
    if (index < 0 || index > Count())
        throw std::out_of_range("a list of " + std::to_string(Count()) + " has no place " + std::to_string(index));
    return _list->begin() + index;
}

template <class T>
void ObservableList<T>::Insert(int index, T item) {
    _list->insert(Place(index), std::move(item));
    Updated.Run();
}

template <class T>
void ObservableList<T>::InsertRange(int index, const std::vector<T>& items) {
    auto place = Place(index);
    _list->insert(place, items.begin(), items.end());
    Updated.Run();
}

template <class T>
void ObservableList<T>::Set(int index, T item) {
    T old = std::exchange(_list->at(size_t(index)), item);
    Changed.Run(index, old, item);
    Updated.Run();
}

template <class T>
bool ObservableList<T>::Remove(const T& item) {
    int index = IndexOf(item);
    if (index >= 0)
        _list->erase(Place(index));
    Updated.Run();
    return index >= 0;
}

template <class T>
void ObservableList<T>::RemoveRange(int index, int count) {
    auto first = Place(index), last = Place(index + std::max(count, 0));
    _list->erase(first, last);
    Updated.Run();
}

template <class T>
template <class Predicate>
void ObservableList<T>::RemoveAll(Predicate fits) {
    std::erase_if(*_list, fits);
    Updated.Run();
}

template <class T>
void ObservableList<T>::Clear() {
    ClearNoNotify();
    Updated.Run();
}

template <class T>
int ObservableList<T>::IndexOf(const T& item) const {
    auto found = std::find(begin(), end(), item);
    return found == end() ? -1 : int(found - begin());
}

template <class T>
void ObservableList<T>::Load(std::shared_ptr<std::vector<T>> list, bool notify_on_load) {
    _list = std::move(list);
    if (notify_on_load)
        Updated.Run();
}

template <class T>
void ObservableList<T>::ResetEvents() {
    Changed.Clear();
    Updated.Clear();
    OnInternalItemUpdated.Clear();
}
