// The classes that stored bytes may name, and the C++ types that stand for them.
#pragma once

#include "core/persistence/record.h"

#include <QByteArray>

// One such class. It is the same object for all C++ types that are stored as it: a list of words and a list
// of texts are one class.
struct StoredClass {
    enum Library : uint8_t { Core, Sets, Game };

    // The class of key bindings. Files of other programs may give it another name.
    static constexpr const char* kKeyCode = "KeyCode";

    QByteArray name;  // with the libraries of its type arguments
    Library library;
    size_t number;          // from 0, for tables by class
    const ValueType* type;  // what is made in places that take any value; null for parts of containers

    static const char* nameOf(Library library);
    static const StoredClass& of(const ValueType& type);
    // The class of a dictionary's entries, of the object that compares keys, of a value that may be absent.
    static const StoredClass& entryOf(const ValueType& dictionary);
    static const StoredClass& comparerOf(const ValueType& key);
    static const StoredClass& nullableOf(const ValueType& value);
    // Finds a class by a name out of a stream, whatever libraries that gives; null when no such class is
    // known.
    static const StoredClass* find(const QByteArray& name);
};

// The members of the game's records can be read wherever they turn up. A type that only messages or mods use
// is made known in the .cpp of its owner: static const StorableType kActions(&ValueTypeOf<SyncActions>);
struct StorableType {
    explicit StorableType(const ValueType& (*type)());
};
