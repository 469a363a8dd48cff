/*
 * Finds a key's name by walking a table made from the same list as the enum, with the number as
 * fallback.
 */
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
