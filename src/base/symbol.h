// Identity words: the names by which rules know countries, terrain, unit classes and players.
#pragma once

#include <QHash>
#include <QString>

#include <atomic>
#include <cstdint>
#include <functional>

// An interned word: eight bytes, compared as a pointer, and able to be absent, which differs from empty.
// Equal texts give one symbol for the life of the program.
class Symbol {
  public:
    struct Word {
        QString text;
        QString lower;  // lower case, the same in every language
        // Answers of WordTest, worked out once: bit n of `asked` tells that bit n of `holds` is known.
        mutable std::atomic<uint64_t> asked{0};
        mutable std::atomic<uint64_t> holds{0};
    };

    constexpr Symbol() = default;
    Symbol(const QString& text);  // a null text gives the absent symbol
    Symbol(const char* text) : Symbol(QString::fromUtf8(text)) {}

    bool isNull() const { return word_ == nullptr; }
    bool isEmpty() const { return !word_ || word_->text.isEmpty(); }
    const QString& text() const { return word_ ? word_->text : nullText(); }
    const QString& lower() const { return word_ ? word_->lower : nullText(); }
    operator const QString&() const { return text(); }

    const Word* word() const { return word_; }
    friend bool operator==(Symbol a, Symbol b) { return a.word_ == b.word_; }
    // A literal is compared as text; in a hot loop compare with a symbol kept in a constant.
    friend bool operator==(Symbol a, const char* text) {
        return a.word_ && a.word_->text == QLatin1StringView(text);
    }
    friend bool operator==(Symbol a, const QString& text) {
        return a.isNull() == text.isNull() && a.text() == text;
    }

  private:
    static const QString& nullText();
    const Word* word_ = nullptr;
};

// "Does this name hold the word village?", answered from memory after the first time. Define each test once,
// as a constant; there is room for 64 in the whole program.
class WordTest {
  public:
    enum Letters { AnyCase, AsWritten };
    explicit WordTest(const char* word, Letters letters = AnyCase);
    bool operator()(Symbol name) const;

  private:
    QString word_;
    Letters letters_;
    uint64_t bit_;
};

template <>
struct std::hash<Symbol> {
    size_t operator()(Symbol s) const noexcept { return std::hash<const void*>()(s.word()); }
};
inline size_t qHash(Symbol s, size_t seed = 0) {
    return ::qHash(s.word(), seed);
}
