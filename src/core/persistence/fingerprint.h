// A number that stands for what a record stores. Two records that store the same have the same one, on every
// device, wherever they lie and whatever they share with others.
#pragma once

#include "core/persistence/record.h"

#include <initializer_list>

uint64_t FingerprintOf(const RecordType& type, const void* record,
                       const std::vector<const Member*>& without = {});

template <typename R>
uint64_t FingerprintOf(const R& record, std::initializer_list<const char*> without = {}) {
    std::vector<const Member*> left;
    for (const char* name : without) left.push_back(R::record().find(QLatin1String(name)));
    return FingerprintOf(R::record(), &record, left);
}
