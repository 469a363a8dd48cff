/*
 * Stores each distinct text once, so that a Symbol is only a pointer to its word, and keeps the
 * answers of word tests in the word itself. Lookups share the lock, while adding a word takes it
 * alone. Words are added but not removed, so pointers to them stay valid.
 */
#include "base/symbol.h"

#include <QHash>

#include <deque>
#include <mutex>
#include <shared_mutex>

namespace {

struct SymbolTable {
    std::shared_mutex lock;
    // A deque leaves its elements in place as it grows at the end; symbols point straight at them.
    std::deque<Symbol::Word> words;
    QHash<QString, const Symbol::Word*> byText;

    const Symbol::Word* intern(const QString& text) {
        {
            std::shared_lock reading(lock);
            if (const auto* word = byText.value(text)) return word;
        }
        std::unique_lock writing(lock);
        // Looks again, since another thread may have added the text between the two locks.
        auto& word = byText[text];
        if (!word) {
            auto& fresh = words.emplace_back();
            fresh.text = text;
            fresh.lower = text.toLower();
            word = &fresh;
        }
        return word;
    }
};

SymbolTable& table() {
    static auto* const shared = new SymbolTable;  // outlives every static that holds a symbol
    return *shared;
}

}  // namespace

Symbol::Symbol(const QString& text) : word_(text.isNull() ? nullptr : table().intern(text)) {}

const QString& Symbol::nullText() {
    static const QString none;
    return none;
}

WordTest::WordTest(const char* word, Letters letters) : word_(QString::fromUtf8(word)), letters_(letters) {
    static std::atomic<int> used{0};
    const int index = used++;
    if (index >= 64) qFatal("There is no room for another WordTest");
    bit_ = uint64_t(1) << index;
}

bool WordTest::operator()(Symbol name) const {
    const auto* word = name.word();
    if (!word) return false;
    if (!(word->asked.load(std::memory_order_acquire) & bit_)) {
        const QString& text = letters_ == AnyCase ? word->lower : word->text;
        // Written before the bit in `asked`, so a thread that sees that bit sees the answer too.
        if (text.contains(word_)) word->holds.fetch_or(bit_, std::memory_order_relaxed);
        word->asked.fetch_or(bit_, std::memory_order_release);
    }
    return word->holds.load(std::memory_order_relaxed) & bit_;
}
