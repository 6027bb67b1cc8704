#pragma once

#include <algorithm>
#include <stdexcept>
#include <utility>
#include <vector>

// A map that keeps the order in which its keys came. The game's tables are small and their order is part of the rules,
// so a walk through them is all that a search needs.
template <class K, class V>
class OrderedMap
{
public:
    using Entry = std::pair<K, V>;

    V* Find(const K& key)
    {
        auto found = std::find_if(_entries.begin(), _entries.end(), [&](const Entry& e) { return e.first == key; });
        return found == _entries.end() ? nullptr : &found->second;
    }
    const V* Find(const K& key) const { return const_cast<OrderedMap*>(this)->Find(key); }
    bool Contains(const K& key) const { return Find(key); }
    // Adds an empty value for a new key.
    V& operator[](const K& key)
    {
        if (auto* value = Find(key))
            return *value;
        return _entries.emplace_back(key, V{}).second;
    }
    // For a key that is known to be new.
    V& Append(K key) { return _entries.emplace_back(std::move(key), V{}).second; }
    const V& At(const K& key) const
    {
        if (auto* value = Find(key))
            return *value;
        throw std::out_of_range("no such key in the table");
    }
    V ValueOr(const K& key, V otherwise) const
    {
        auto* value = Find(key);
        return value ? *value : otherwise;
    }
    bool Remove(const K& key)
    {
        return std::erase_if(_entries, [&](const Entry& e) { return e.first == key; }) > 0;
    }
    void Clear() { _entries.clear(); }
    void Reserve(size_t count) { _entries.reserve(count); }
    size_t Count() const { return _entries.size(); }
    bool IsEmpty() const { return _entries.empty(); }

    // Awaited code may change a table: walk it by index there, never with iterators.
    Entry& EntryAt(size_t index) { return _entries.at(index); }
    const Entry& EntryAt(size_t index) const { return _entries.at(index); }
    auto begin() { return _entries.begin(); }
    auto end() { return _entries.end(); }
    auto begin() const { return _entries.begin(); }
    auto end() const { return _entries.end(); }

    friend bool operator==(const OrderedMap&, const OrderedMap&) = default;

private:
    std::vector<Entry> _entries;
};
