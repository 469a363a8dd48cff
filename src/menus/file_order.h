// How lists group, name and sort the files of maps.
#pragma once

#include "i18n/phrases.h"

#include <QString>

#include <algorithm>
#include <functional>
#include <vector>

class QFileInfo;

QString GroupOf(const QFileInfo& file);  // the heading under which the file stands, by its folder
QString TitleOf(const QFileInfo& file);
bool IsTutorial(const QFileInfo& file);
QString SideOf(const QFileInfo& file);  // the side for which a campaign is made

// Likewise, but names the nation, or even its front, where two campaigns would read alike.
std::function<QString(const QFileInfo& file)> SidesOf(const std::vector<QFileInfo>& campaigns);

// In the alphabet of the player's language. Groups, which lie together, stay where they are.
template <typename File, typename Group, typename Title>
void SortByTitle(File from, const File end, const Group& group, const Title& title) {
    while (from != end) {
        const auto to =
            std::find_if(from, end, [&](const auto& file) { return group(file) != group(*from); });
        std::vector<std::pair<QString, std::decay_t<decltype(*from)>>> titled;  // titles may lie in files
        for (File file = from; file != to; ++file) titled.emplace_back(title(*file), *file);
        std::ranges::stable_sort(titled, ComesBefore, [](const auto& one) { return one.first; });
        for (auto& [name, file] : titled) *from++ = std::move(file);
    }
}
