/*
 * Measures each language's table against the English one and keeps those with enough texts. The
 * list is made at the first call and stays for the whole run; making it builds the table of every
 * language once, and the English one twice.
 */
#include "i18n/offered_languages.h"

#include "base/enum_names.h"
#include "i18n/localization_manager.h"

namespace {

constexpr double kLeast = 0.8;  // of the English texts; the rest is shown in English

std::vector<OfferedLanguage> FindThem() {
    const auto size = [](GameLanguages language) {
        return double(LocalizationManager::GetLocale(language).keyValuePairs.size());
    };
    const double whole = size(GameLanguages::EN);
    std::vector<OfferedLanguage> offered;
    for (const auto& [code, number] : NamesOf(GameLanguages()).values) {
        const auto language = GameLanguages(number);
        // With 1000 English texts, 800 are enough and 799 are not.
        if (size(language) >= kLeast * whole) offered.push_back({language, code});
    }
    return offered;
}

}  // namespace

const std::vector<OfferedLanguage>& OfferedLanguages() {
    static const std::vector<OfferedLanguage> offered = FindThem();
    return offered;
}

bool IsOffered(GameLanguages language) {
    const auto& offered = OfferedLanguages();
    return std::any_of(offered.begin(), offered.end(),
                       [language](const OfferedLanguage& one) { return one.language == language; });
}
