#include "host/key_code.h"

namespace {

struct Name {
    KeyCode key;
    const char* name;
};

constexpr Name kKeyNames[] = {
#define KEY_CODE(name, number) {KeyCode::name, #name},
    KEY_CODES(KEY_CODE)
#undef KEY_CODE
};

}  // namespace

QString KeyName(KeyCode key) {
    for (const Name& one : kKeyNames) {
        if (one.key == key) return one.name;
    }
    return QString::number(int(key));
}
KeyCode KeyByName(const QString& name) {
    for (const Name& one : kKeyNames) {
        if (name == QLatin1StringView(one.name)) return one.key;
    }
    return KeyCode::None;
}
