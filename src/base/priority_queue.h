// The open list of searches for the best way: a binary heap, the lowest priority comes out first. Which of
// equal priorities comes first follows from the heap's steps alone, and routes depend on it. An item may be
// held several times: a search that finds a better way to it adds it again and passes over the older entry.
#pragma once

#include <cstddef>
#include <utility>
#include <vector>

template <typename T>
class PriorityQueue {
  public:
    size_t Count() const { return elements_.size(); }
    void Clear() { elements_.clear(); }  // keeps its memory

    void Enqueue(T item, float priority) {
        size_t index = elements_.size();
        elements_.emplace_back();
        for (; index > 0; index = (index - 1) / 2) {
            const Element& parent = elements_[(index - 1) / 2];
            if (priority >= parent.second) break;
            elements_[index] = parent;
        }
        elements_[index] = {std::move(item), priority};
    }

    T Dequeue() {
        const T first = elements_.at(0).first;  // an empty queue is the caller's error
        const Element last = elements_.back();
        elements_.pop_back();
        if (elements_.empty()) return first;
        size_t index = 0;
        for (size_t child = 1; child < elements_.size(); child = 2 * index + 1) {
            // Arithmetic instead of a branch: no processor can guess which child is lower.
            if (child + 1 < elements_.size())
                child += size_t(elements_[child + 1].second < elements_[child].second);
            if (elements_[child].second >= last.second) break;
            elements_[index] = elements_[child];
            index = child;
        }
        elements_[index] = last;
        return first;
    }

  private:
    using Element = std::pair<T, float>;
    std::vector<Element> elements_;
};
