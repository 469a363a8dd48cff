// Fills a list with other content. Its rows stay where they are, also the one under the pointer.
#pragma once

#include "host/controls/rows.h"

template <typename Row, typename Things, typename Fill>
void Refill(Rows<Row>& rows, const Things& things, Fill fill) {
    while (rows.size() > int(things.size())) rows.RemoveAt(rows.size() - 1);
    int place = 0;
    for (const auto& thing : things) {
        if (place == rows.size()) {
            rows.Add([&](Row& row) { fill(row, thing); });
        } else {
            fill(rows[place], thing);
        }
        ++place;
    }
}
