// A line through points that were drawn by hand, such as loudness over distance.
#pragma once

#include <algorithm>
#include <utility>
#include <vector>

struct Curve {
    std::vector<std::pair<float, float>> points;  // x rising

    // Straight between the points; beyond the ends their values hold. 0 without points.
    float At(float x) const {
        if (points.empty()) return 0;
        const auto right =
            std::find_if(points.begin(), points.end(), [x](auto& one) { return one.first >= x; });
        if (right == points.begin()) return right->second;
        if (right == points.end()) return points.back().second;
        const auto left = right - 1;
        return left->second +
               (right->second - left->second) * (x - left->first) / (right->first - left->first);
    }
};
