// The names of an enumeration's values. Each stored enumeration has a function NamesOf beside it.
#pragma once

#include <cstdint>
#include <utility>
#include <vector>

struct EnumNames {
    const char* storedName;  // "Policies+Type"
    std::vector<std::pair<const char*, int32_t>> values;
};
