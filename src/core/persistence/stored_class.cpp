/*
 * Keeps the table that links class names in stored bytes with the C++ types that stand for them.
 * It is built at the first question: the primitives and the listed types are admitted, and from
 * these everything that they hold, through keys, elements and record members. Classes are told
 * apart by their names without the libraries of type arguments, so the first type entered under a
 * name decides what find gives for it. Types added through StorableType must therefore be listed
 * before that first question.
 */
#include "core/persistence/stored_class.h"

#include "core/content/mod_stores.h"
#include "core/content/official_catalogues.h"
#include "core/persistence/boxed.h"
#include "core/persistence/game_data.h"
#include "core/persistence/object_stream.h"
#include "core/settings/player_settings.h"

#include <deque>
#include <mutex>

using Kind = ValueType::Kind;
using object_stream::Primitive;

namespace {

constexpr const char* kLibraryNames[] = {
    "mscorlib, Version=4.0.0.0, Culture=neutral, PublicKeyToken=b77a5c561934e089",
    "System.Core, Version=4.0.0.0, Culture=neutral, PublicKeyToken=7cec85d7bea7798e",
    "Vardenhold, Version=0.0.0.0, Culture=neutral, PublicKeyToken=null",
};

// The list lives inside a function so that StorableType objects in other .cpp files can add to it
// while statics are still being set up, in whatever order that happens.
std::vector<const ValueType& (*)()>& StorableTypes() {
    static std::vector<const ValueType& (*)()> types{
        // Texts come before words: a list of names read from a message is one of texts.
        &ValueTypeOf<std::vector<QString>>,
        &value_types::ArrayTypeOf<std::vector<QString>>,
        &ValueTypeOf<std::vector<int32_t>>,
        &ValueTypeOf<std::vector<float>>,
        &ValueTypeOf<OrderedSet<QString>>,
        &ValueTypeOf<OrderedMap<QString, QString>>,
        &ValueTypeOf<OrderedMap<QString, int32_t>>,
        &ValueTypeOf<OrderedMap<QString, float>>,
        // What files hold. Everything else is found from here.
        &ValueTypeOf<std::shared_ptr<GameData>>,
        &ValueTypeOf<std::shared_ptr<PlayerSettings>>,
        &ValueTypeOf<std::shared_ptr<OfficialUnits>>,
        &ValueTypeOf<std::shared_ptr<OfficialTiles>>,
        &ValueTypeOf<std::shared_ptr<OfficialUnitsORIGINAL>>,
        &ValueTypeOf<std::shared_ptr<OfficialTilesORIGINAL>>,
        &ValueTypeOf<std::shared_ptr<CustomUnits>>,
        &ValueTypeOf<std::shared_ptr<CustomTiles>>,
        &ValueTypeOf<std::shared_ptr<CustomCountries>>,
        &ValueTypeOf<std::shared_ptr<ModifiedBaseUnits>>,
        &ValueTypeOf<std::shared_ptr<ModifiedBaseTiles>>,
        &ValueTypeOf<std::shared_ptr<ModdedHeroes>>,
    };
    return types;
}

// A class name without the libraries of its type arguments; `at` stops at the comma or bracket after it.
QByteArray PlainName(const char*& at, const char* end, int depth = 0) {
    // "Dictionary`2[[A, x],[B, y]]" becomes "Dictionary`2[A,B]": each argument loses its own
    // brackets and its library, while the comma between arguments stays. The sides of an array are
    // copied whole, so the comma in "[,]" doesn't end the name.
    QByteArray name;
    while (at < end && *at != ',' && *at != ']') {
        // Names may come out of a stream, so the depth is limited to keep the recursion short.
        // Brackets nested deeper are copied like the sides of an array.
        const bool hasArguments = *at == '[' && at + 1 < end && at[1] == '[' && depth < 8;
        if (*at != '[') {
            name += *at++;
        } else if (hasArguments) {
            name += *at++;
            while (at < end && *at == '[') {
                // The inner call stops at the comma before the library or at the closing bracket.
                // What follows skips to that bracket and steps over it.
                name += PlainName(++at, end, depth + 1);
                while (at < end && *at != ']') ++at;  // the library
                if (at < end) ++at;
                if (at < end && *at == ',') name += *at++;
            }
            if (at < end) name += *at++;
        } else {  // the sides of an array
            while (at < end && *at != ']') name += *at++;
            if (at < end) name += *at++;
        }
    }
    return name;
}

QByteArray PlainName(const QByteArray& name) {
    const char* at = name.constData();
    return PlainName(at, at + name.size());
}

struct Name {
    QByteArray text;
    StoredClass::Library library;

    // The brackets here are those around one argument. NameOf adds the outer pair, which gives
    // "List`1[[System.String, mscorlib, ...]]".
    QByteArray asArgument() const { return '[' + text + ", " + kLibraryNames[library] + ']'; }
};

// Builds the name from the inside out, by calling itself for keys and elements. Different types
// may get one name, as texts and words do, and then share one StoredClass.
Name NameOf(const ValueType& type) {
    switch (type.kind) {
        case Kind::Text:
        case Kind::Word:
            return {"System.String", StoredClass::Core};
        case Kind::Guid:
            return {"System.Guid", StoredClass::Core};
        case Kind::Bytes:
            return {"System.Byte[]", StoredClass::Core};
        case Kind::Any:
            return {"System.Object", StoredClass::Core};
        case Kind::Enumeration:
            return {type.names ? type.names->storedName : StoredClass::kKeyCode, StoredClass::Game};
        // An absent value has no name of its own here, only that of the value it may hold. The
        // wrapped name comes from nullableOf.
        case Kind::Nullable:
            return NameOf(*type.element);
        case Kind::Structure:
            return {type.record().storedName(), StoredClass::Game};
        case Kind::Object:
            // Without a record, the object is only a frame around its element and is stored under
            // the element's name.
            if (!type.record) return NameOf(*type.element);
            return {type.record().storedName(), StoredClass::Game};
        case Kind::List:
            return {"System.Collections.Generic.List`1[" + NameOf(*type.element).asArgument() + ']',
                    StoredClass::Core};
        case Kind::Set:
            return {"System.Collections.Generic.HashSet`1[" + NameOf(*type.element).asArgument() + ']',
                    StoredClass::Sets};
        case Kind::Dictionary:
            return {"System.Collections.Generic.Dictionary`2[" + NameOf(*type.key).asArgument() + ',' +
                        NameOf(*type.element).asArgument() + ']',
                    StoredClass::Core};
        case Kind::Array:
        case Kind::Table: {
            const Name element = NameOf(*type.element);
            // An array belongs to the library of its elements, unlike a list, which is in Core
            // whatever it holds.
            return {element.text + (type.kind == Kind::Array ? "[]" : "[,]"), element.library};
        }
        default:
            if (const Primitive* primitive = object_stream::PrimitiveOf(type.kind)) {
                return {primitive->name, StoredClass::Core};
            }
            throw StoredDataError("A value that only a running game has can't be stored.");
    }
}

Name EntryName(const ValueType& dictionary) {
    return {"System.Collections.Generic.KeyValuePair`2[" + NameOf(*dictionary.key).asArgument() + ',' +
                NameOf(*dictionary.element).asArgument() + ']',
            StoredClass::Core};
}

// Keys fall into three groups: strings, plain values (primitives and Guids), and the rest. A key
// of kind Word counts as a string, because the choice goes by its stored name.
Name ComparerName(const ValueType& key) {
    const Name name = NameOf(key);
    if (name.text == "System.String") {
        return {"System.Collections.Generic.InternalStringComparer", StoredClass::Core};
    }
    const bool isPlain = object_stream::PrimitiveOf(key.kind) || key.kind == Kind::Guid;
    return {(isPlain ? "System.Collections.Generic.GenericEqualityComparer`1["
                     : "System.Collections.Generic.ObjectEqualityComparer`1[") +
                name.asArgument() + ']',
            StoredClass::Core};
}

// One lock guards all tables. It isn't recursive, so the private methods, which expect it to be
// held, must not call the public ones. The constructor needs no lock, since C++ lets only one
// thread set up a local static.
class Registry {
  public:
    static Registry& get() {
        static Registry registry;
        return registry;
    }

    const StoredClass& of(const ValueType& type) {
        const std::lock_guard lock(guard_);
        // The reference stays good during enter, which changes only the other tables. If enter
        // throws, a null stays behind and the next call tries again.
        const StoredClass*& known = byType_[&type];
        if (!known) known = &enter(type);
        return *known;
    }
    const StoredClass& of(const Name& name) {
        const std::lock_guard lock(guard_);
        return enter(name, nullptr);
    }
    const StoredClass* find(const QByteArray& name) {
        const std::lock_guard lock(guard_);
        // Gives null for a name that isn't in the table, without adding it.
        return byName_.value(PlainName(name));
    }

  private:
    Registry() {
        for (const Primitive& primitive : object_stream::Primitives()) admit(primitive.type());
        for (const auto type : StorableTypes()) admit(type());
    }

    const StoredClass& enter(const Name& name, const ValueType* type) {
        const StoredClass*& known = byName_[PlainName(name.text)];
        // A class that is already known keeps its first type, even if that is null. The number is
        // taken before the class is added, so the first one gets 0.
        if (!known)
            known = &classes_.emplace_back(StoredClass{name.text, name.library, classes_.size(), type});
        return *known;
    }
    const StoredClass& enter(const ValueType& type) {
        // The entries' class is entered along with its dictionary, so that find knows it as well.
        // Classes of comparers and absent values are entered only when they are asked for.
        if (type.kind == Kind::Dictionary) enter(EntryName(type), nullptr);
        return enter(NameOf(type), &type);
    }

    // Makes known a type and all that its values hold.
    void admit(const ValueType& type) {
        // The check also ends the recursion for types that lead back to themselves, such as a
        // record with a list of its own kind.
        if (type.kind == Kind::Scratch || byType_.contains(&type)) return;
        const bool isFrame = type.kind == Kind::Nullable || (type.kind == Kind::Object && type.element);
        // Only the held type is admitted. A frame has the same name, and if it came first it would
        // become what that name stands for.
        if (isFrame) return admit(*type.element);
        // This must happen before the walk through keys, elements and members, or a type that
        // contains itself would never be found as known.
        byType_[&type] = &enter(type);
        if (type.key) admit(*type.key);
        if (type.element) admit(*type.element);
        if (type.record) {
            for (const Member& member : type.record().storedMembers()) admit(*member.type);
        }
    }

    std::mutex guard_;
    // A deque doesn't move its elements when it grows at the end, so the references and pointers
    // given out stay good.
    std::deque<StoredClass> classes_;
    QHash<QByteArray, const StoredClass*> byName_;
    QHash<const ValueType*, const StoredClass*> byType_;
};

}  // namespace

const char* StoredClass::nameOf(Library library) {
    return kLibraryNames[library];
}

const StoredClass& StoredClass::of(const ValueType& type) {
    return Registry::get().of(type);
}

const StoredClass& StoredClass::entryOf(const ValueType& dictionary) {
    return Registry::get().of(EntryName(dictionary));
}

const StoredClass& StoredClass::comparerOf(const ValueType& key) {
    return Registry::get().of(ComparerName(key));
}

const StoredClass& StoredClass::nullableOf(const ValueType& value) {
    return Registry::get().of(Name{"System.Nullable`1[" + NameOf(value).asArgument() + ']', Core});
}

const StoredClass* StoredClass::find(const QByteArray& name) {
    return Registry::get().find(name);
}

StorableType::StorableType(const ValueType& (*type)()) {
    StorableTypes().push_back(type);
}
