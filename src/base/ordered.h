// Dictionary and set that keep the order in which their entries came. That order reaches saves, peers and
// results.
#pragma once

#include <QHash>

#include <initializer_list>
#include <unordered_map>
#include <utility>
#include <vector>

// Hashes keys of every kind that records use: symbols, numbers, enumerations, shared records and Qt's texts.
struct KeyHash {
    template <typename K>
    size_t operator()(const K& key) const {
        // Prefers std::hash and turns to qHash for keys that have none.
        if constexpr (requires { std::hash<K>()(key); }) {
            return std::hash<K>()(key);
        } else {
            return qHash(key);
        }
    }
};

// The entries lie in a vector in order of arrival, and a hash index from key to position joins
// them once there are more than kSmall. The index is either empty or covers every entry; each
// change of the entries must keep it so, because place() trusts it alone when it isn't empty.
template <typename K, typename V>
class OrderedMap {
  public:
    using Entry = std::pair<K, V>;  // leave the key as it is: the index counts on it
    using key_type = K;
    using mapped_type = V;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<Entry> entries) {
        // Of entries with the same key, the first one wins.
        for (const Entry& entry : entries) insert(entry.first, entry.second);
    }

    auto begin() { return entries_.begin(); }
    auto end() { return entries_.end(); }
    auto begin() const { return entries_.begin(); }
    auto end() const { return entries_.end(); }
    size_t size() const { return entries_.size(); }
    bool empty() const { return entries_.empty(); }
    bool contains(const K& key) const { return place(key) != npos; }

    // The pointer leads into the vector: adding a new key or removing an entry may leave it
    // dangling.
    V* find(const K& key) {
        const size_t at = place(key);
        return at == npos ? nullptr : &entries_[at].second;
    }
    const V* find(const K& key) const { return const_cast<OrderedMap*>(this)->find(key); }
    // Returns a copy and, unlike operator[], never adds the key.
    V value(const K& key, V otherwise = V()) const {
        const V* found = find(key);
        return found ? *found : otherwise;
    }

    // The entry's value, made empty at the end when the key is new.
    V& operator[](const K& key) {
        if (V* found = find(key)) return *found;
        return append(key, V());
    }
    // Adds an entry; false, with nothing changed, when the key is there already.
    bool insert(const K& key, V value) {
        if (contains(key)) return false;
        append(key, std::move(value));
        return true;
    }
    bool remove(const K& key) {
        const size_t at = place(key);
        if (at == npos) return false;
        entries_.erase(entries_.begin() + static_cast<ptrdiff_t>(at));
        // All later entries have moved one place down, so their positions in the index are stale.
        // Removal therefore takes time in proportion to the size.
        reindex();
        return true;
    }
    template <typename Test>
    size_t removeIf(Test test) {
        // The test gets the whole entry, key and value; those that stay keep their order.
        const size_t removed = std::erase_if(entries_, test);
        if (removed) reindex();
        return removed;
    }
    void clear() {
        entries_.clear();
        index_.clear();
    }
    void reserve(size_t size) { entries_.reserve(size); }

    // Order counts: the same entries added in another order make an unequal map.
    friend bool operator==(const OrderedMap& a, const OrderedMap& b) { return a.entries_ == b.entries_; }

  private:
    static constexpr size_t npos = static_cast<size_t>(-1);
    static constexpr size_t kSmall = 8;  // up to here a look along the entries beats the index

    size_t place(const K& key) const {
        // An empty index means a small map, not an empty one, so the entries themselves are
        // searched.
        if (index_.empty()) {
            for (size_t i = 0; i < entries_.size(); ++i) {
                if (entries_[i].first == key) return i;
            }
            return npos;
        }
        const auto found = index_.find(key);
        return found == index_.end() ? npos : found->second;
    }
    // Doesn't look for duplicates; callers must have found the key missing.
    V& append(const K& key, V value) {
        entries_.emplace_back(key, std::move(value));
        if (!index_.empty()) {
            index_.emplace(key, entries_.size() - 1);
        } else if (entries_.size() > kSmall) {
            // The ninth entry builds the index for all nine; from then on each new one is added
            // singly.
            reindex();
        }
        return entries_.back().second;
    }
    void reindex() {
        index_.clear();
        // Falling back to eight entries leaves the index empty, and place() searches the entries
        // again.
        if (entries_.size() <= kSmall) return;
        for (size_t i = 0; i < entries_.size(); ++i) index_.emplace(entries_[i].first, i);
    }

    std::vector<Entry> entries_;
    std::unordered_map<K, size_t, KeyHash> index_;
};

// An OrderedMap whose values are unused, so order, uniqueness and comparison follow the map's
// rules.
template <typename K>
class OrderedSet {
  public:
    using key_type = K;

    OrderedSet() = default;
    OrderedSet(std::initializer_list<K> keys) {
        for (const K& key : keys) insert(key);
    }

    // Walks the map's entries by plain pointer and shows only the keys, as constants, since
    // changing one would break the index. Adding or removing keys may invalidate it.
    class Iterator {
      public:
        using Inner = typename OrderedMap<K, char>::Entry const*;
        using difference_type = ptrdiff_t;
        using value_type = K;
        explicit Iterator(Inner at = nullptr) : at_(at) {}
        const K& operator*() const { return at_->first; }
        const K* operator->() const { return &at_->first; }
        Iterator& operator++() {
            ++at_;
            return *this;
        }
        Iterator operator++(int) {
            Iterator old = *this;
            ++at_;
            return old;
        }
        friend bool operator==(Iterator a, Iterator b) { return a.at_ == b.at_; }

      private:
        Inner at_;
    };

    // An empty set has no first entry to take the address of; begin and end are both null then,
    // and so equal.
    Iterator begin() const { return Iterator(keys_.empty() ? nullptr : &*keys_.begin()); }
    Iterator end() const { return Iterator(keys_.empty() ? nullptr : &*keys_.begin() + keys_.size()); }
    size_t size() const { return keys_.size(); }
    bool empty() const { return keys_.empty(); }
    bool contains(const K& key) const { return keys_.contains(key); }
    // The 0 is only a filler; the result is false when the key was there already.
    bool insert(const K& key) { return keys_.insert(key, 0); }
    bool remove(const K& key) { return keys_.remove(key); }
    void clear() { keys_.clear(); }

    friend bool operator==(const OrderedSet& a, const OrderedSet& b) { return a.keys_ == b.keys_; }

  private:
    OrderedMap<K, char> keys_;
};
