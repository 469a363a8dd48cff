// Where the menu leads outside the game. The game's publisher sets the addresses here. Until then their
// domain is one that never exists, and the menu hides what would lead there.
#pragma once

#include <string_view>

namespace Links {

inline constexpr const char* kManual = "https://vardenhold.example/manual";
inline constexpr const char* kDiscord = "https://vardenhold.example/discord";
inline constexpr const char* kYoutube = "https://vardenhold.example/youtube";
inline constexpr const char* kModdingTutorial = "https://vardenhold.example/modding-tutorial";
inline constexpr const char* kThornwake = "https://thornwake.example/store";
inline constexpr const char* kInstagram = "https://vardenhold.example/instagram";
inline constexpr const char* kFacebook = "https://vardenhold.example/facebook";
inline constexpr const char* kReddit = "https://vardenhold.example/reddit";
inline constexpr const char* kDonate = "https://vardenhold.example/donate";
inline constexpr const char* kPlayStore = "https://emberline.example/play-store";
inline constexpr const char* kAppStore = "https://vardenhold.example/app-store";
inline constexpr const char* kSupport = "support@vardenhold.example";

constexpr bool IsSet(std::string_view address) {
    return address.find(".example") == address.npos;
}

}  // namespace Links
