// A value of any type that records use, with its type: an argument of a remote call, an entry of a property
// bag.
#pragma once

#include "core/persistence/record.h"

class Boxed {
  public:
    Boxed() = default;  // holds nothing, stored as null
    template <typename V>
    requires(!std::is_same_v<std::decay_t<V>, Boxed>) Boxed(V&& value)
        : type_(&ValueTypeOf<std::decay_t<V>>()),
          value_(std::make_shared<std::decay_t<V>>(std::forward<V>(value))) {}
    Boxed(const char* text) : Boxed(QString::fromUtf8(text)) {}

    bool isNull() const { return !type_; }
    const ValueType* type() const { return type_; }
    const void* data() const { return value_.get(); }

    // The value when it is exactly of that type, else none.
    template <typename V>
    const V* as() const {
        return type_ == &ValueTypeOf<V>() ? static_cast<const V*>(value_.get()) : nullptr;
    }

  private:
    const ValueType* type_ = nullptr;
    std::shared_ptr<void> value_;
};
