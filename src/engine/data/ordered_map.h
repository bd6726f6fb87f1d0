// A map that keeps its entries in the order in which they were added: saves, maps and loaders walk them in it.
#pragma once

#include <bit>
#include <initializer_list>
#include <list>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <utility>

// An entry stays at its place in memory until it is removed, whatever is added meanwhile.
template <class K, class V>
class OrderedMap {
public:
    using Entry = std::pair<const K, V>;
    using Key = std::conditional_t<std::is_same_v<K, std::string>, std::string_view, K>;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<Entry> entries) {
        for (const Entry& entry : entries)
            Add(entry.first, entry.second);
    }
    OrderedMap(const OrderedMap& other) {
        for (const Entry& entry : other)
            Add(entry.first, entry.second);
    }
    OrderedMap(OrderedMap&&) = default;
    OrderedMap& operator=(OrderedMap other) {
        entries_.swap(other.entries_);
        places_.swap(other.places_);
        return *this;
    }

    // None when the key is missing.
    V* Find(const Key& key) {
        auto place = places_.find(key);
        return place == places_.end() ? nullptr : &EntryAt(place->second)->second;
    }
    const V* Find(const Key& key) const { return const_cast<OrderedMap*>(this)->Find(key); }
    bool Contains(const Key& key) const { return places_.contains(key); }

    // Added when it is missing.
    V& operator[](const Key& key) {
        V* value = Find(key);
        return value ? *value : Append(key, V());
    }
    // Leaves what is there already, and says so by false.
    bool Add(const Key& key, V value) {
        if (Contains(key))
            return false;
        Append(key, std::move(value));
        return true;
    }
    bool Remove(const Key& key) {
        auto place = places_.find(key);
        if (place == places_.end())
            return false;
        auto entry = EntryAt(place->second);
        places_.erase(place);
        entries_.erase(entry);
        return true;
    }
    void Clear() {
        places_.clear();
        entries_.clear();
    }

    size_t size() const { return entries_.size(); }
    bool empty() const { return entries_.empty(); }
    auto begin() { return entries_.begin(); }
    auto end() { return entries_.end(); }
    auto begin() const { return entries_.begin(); }
    auto end() const { return entries_.end(); }

    bool operator==(const OrderedMap& other) const { return entries_ == other.entries_; }

private:
    using Iterator = typename std::list<Entry>::iterator;
    static Iterator EntryAt(void* place) { return std::bit_cast<Iterator>(place); }

    V& Append(const Key& key, V value) {
        Entry& entry = entries_.emplace_back(K(key), std::move(value));
        places_.emplace(entry.first, std::bit_cast<void*>(std::prev(entries_.end())));
        return entry.second;
    }

    std::list<Entry> entries_;
    // To the iterators, whose type is hidden so that all maps with such keys are one class here. Text keys lie in the
    // entries.
    std::unordered_map<Key, void*> places_;
};

extern template class std::unordered_map<std::string_view, void*>;
