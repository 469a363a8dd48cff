#include "joined_texts.h"

#include "core/settings/player_settings.h"
#include "host/controls/controls.h"
#include "host/scenes.h"
#include "i18n/localization_manager.h"
#include "monkey/monkey.h"

#include <QRegularExpression>
#include <QSet>

#include <algorithm>

namespace {

constexpr qsizetype kShortest = 3;  // letters; a shorter part would be found in any message

// Whether the key's text is a name: names stand in messages, but don't join them.
bool IsName(const QString& key) {
    return key.isEmpty() || !key[0].isLower() || key.contains(".name.");
}

// The longest part of a text between the places for names and numbers.
QString FixedPart(const QString& text) {
    static const QRegularExpression kGaps(R"(\{\d\}|\||\n)");
    const QStringList parts = text.split(kGaps);
    return std::max_element(parts.begin(), parts.end(), [](auto& a, auto& b) { return a.size() < b.size(); })
        ->trimmed();
}

class Collection {
  public:
    Collection() {
        for (const auto& [key, text] : LocalizationManager::activeLocale.keyValuePairs) {
            whole_ << text.trimmed();
            const QString part = FixedPart(text);
            if (!IsName(key) && part.size() >= kShortest) parts_.push_back({part, key});
        }
        std::stable_sort(parts_.begin(), parts_.end(),
                         [](auto& a, auto& b) { return a.first.size() > b.first.size(); });
    }

    void LookAtScreens() {
        for (const Component* root : {&Scenes::Root(), &Scenes::Program()}) {
            for (const auto* control : root->findChildren<Control*>()) {
                if (!control->visible()) continue;
                Take(control->tooltip());
                Take(control->refusal());
                if (const auto* label = qobject_cast<const Label*>(control)) Take(label->text());
                if (const auto* button = qobject_cast<const Button*>(control)) Take(button->text());
            }
        }
    }

    QStringList messages;

  private:
    void Take(const QString& shown) {
        static const QRegularExpression kMarks("<[^>]*>"), kNumbers("\\d+");
        if (shown.isEmpty() || whole_.contains(shown)) return;
        QString text = QString(shown).remove(kMarks).trimmed();
        const auto known = seen_.size();
        seen_ << QString(text).remove(kNumbers);
        if (seen_.size() == known || whole_.contains(text)) return;
        const QString message = QString(text).replace('\n', "\\n");
        bool isNew = false;
        for (const auto& [part, key] : parts_) {
            const auto place = text.indexOf(part);
            if (place < 0) continue;
            text.replace(place, part.size(), QChar());  // or a shorter text might be found within this one
            const auto before = joined_.size();
            joined_ << key;
            isNew |= joined_.size() > before;
        }
        if (isNew) messages << message;
    }

    QSet<QString> whole_, seen_, joined_;
    std::vector<std::pair<QString, QString>> parts_;  // fixed parts with their texts' keys, the longest first
};

}  // namespace

QStringList JoinedTexts(GameLanguages language, double minutes) {
    std::optional<Collection> collection;
    PlayAround(1, minutes, [&] {
        // The monkey presses everything, the choice of another language too.
        if (LocalizationManager::CurrentLanguage() != language)
            return PlayerSettings::Instance().SetLanguage(language);
        if (!collection) collection.emplace();
        collection->LookAtScreens();
    });
    if (collection) collection->messages.sort();
    return collection ? collection->messages : QStringList();
}
