// What a panel saw when it last looked. Panels look once a frame and rebuild only what has changed:
//
//     if (money_.IsNew(player.MoneyAmount)) playerMoneyAmount_Text = QString::number(player.MoneyAmount);
//
// In another language all of it is new.
#pragma once

#include "i18n/localization_manager.h"

#include <QHashFunctions>

#include <type_traits>
#include <utility>

class Glance {
  public:
    template <typename... Figures>
    bool IsNew(const Figures&... figures) {
        const size_t now = qHashMulti(1, Plain(LocalizationManager::CurrentLanguage()), Plain(figures)...);
        return std::exchange(seen_, now) != now;
    }

  private:
    template <typename Figure>
    static auto Plain(const Figure& figure) {
        if constexpr (std::is_enum_v<Figure>) {
            return qint64(figure);
        } else {
            return figure;
        }
    }

    size_t seen_ = 0;
};
