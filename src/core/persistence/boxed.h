// A value of any type that records use, with its type: an argument of a remote call, an entry of a property
// bag, what a stored file holds.
#pragma once

#include "core/persistence/record.h"

#include <stdexcept>

// Stored bytes, or a value, that aren't what the caller needs. The text is for the log.
class StoredDataError : public std::runtime_error {
  public:
    using std::runtime_error::runtime_error;
    explicit StoredDataError(const QString& text) : std::runtime_error(text.toStdString()) {}
    StoredDataError(const char* text, const StoredDataError& cause)
        : std::runtime_error(text), cause(cause.text()) {}

    QString text() const { return QString::fromUtf8(what()); }
    const QString cause;  // what went wrong beneath, or null
};

class Boxed {
  public:
    Boxed() = default;  // holds nothing, stored as null
    template <typename V>
    requires(!std::is_same_v<std::decay_t<V>, Boxed>) Boxed(V&& value)
        : type_(&ValueTypeOf<std::decay_t<V>>()),
          value_(std::make_shared<std::decay_t<V>>(std::forward<V>(value))) {}
    Boxed(const char* text) : Boxed(QString::fromUtf8(text)) {}
    Boxed(const ValueType& type, std::shared_ptr<void> value) : type_(&type), value_(std::move(value)) {}

    // A record that no shared pointer holds, such as the running game. It must outlive the box.
    template <typename R>
    static Boxed borrow(R& record) {
        return std::shared_ptr<R>(std::shared_ptr<void>(), &record);
    }

    bool isNull() const { return !type_ || type_->isNull(value_.get()); }
    const ValueType* type() const { return type_; }
    const void* data() const { return value_.get(); }

    // The value when it is exactly of that type, else null.
    template <typename V>
    const V* as() const {
        const ValueType& type = ValueTypeOf<V>();
        const bool isSame = type_ && (type_ == &type || type_ == type.array);
        return isSame ? static_cast<const V*>(value_.get()) : nullptr;
    }

    template <typename V>
    bool is() const {
        constexpr bool isText = std::is_same_v<V, QString> || std::is_same_v<V, Symbol>;
        return as<V>() || (isText && (as<QString>() || as<Symbol>()));
    }

    // The value; one of another type throws StoredDataError. A boxed null gives an absent record, text or
    // list, and texts can be read as words: args[0].to<std::shared_ptr<Unit>>(), args[1].to<Symbol>().
    template <typename V>
    V to() const {
        if (const V* value = as<V>()) return *value;
        if constexpr (std::is_same_v<V, Symbol>) {
            if (const QString* text = as<QString>()) return Symbol(*text);
        } else if constexpr (std::is_same_v<V, QString>) {
            if (const Symbol* word = as<Symbol>()) return word->text();
        }
        if constexpr (!std::is_arithmetic_v<V> && !std::is_enum_v<V>) {
            if (isNull()) return V();
        }
        throw StoredDataError("A stored value has an unexpected type.");
    }

  private:
    const ValueType* type_ = nullptr;
    std::shared_ptr<void> value_;
};

using ArgumentList = std::vector<Boxed>;  // what a remote call carries
