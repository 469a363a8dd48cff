/*
 * Asks for a password and hands it on by one of two ways. For a session, the service is asked for
 * the details with that password, and only an answer with details reaches the caller and closes
 * the menu. For a room, the typed text goes straight to the caller, and the menu stays open.
 */
#include "menus/online/sessions/session_password_menu.h"

#include "i18n/scene_translator.h"
#include "online/client/server.h"

void SessionPasswordMenu::OnCreate() {
    Localize(password_inputfield, "inpt-enter password");
    Localize(verify_button, "btn-verify password");
    close_button.onClick = WithClick([this] { Close(); });
    verify_button.onClick = WithClick([this] { OnClick_VerifySessionPassword(); });
    password_inputfield.onSubmit = [this](const QString&) { verify_button.Click(); };
}

void SessionPasswordMenu::OpenForSession(QUuid id, Verified onVerified) {
    currentSessionId_ = id;
    onVerifiedSession_ = std::move(onVerified);
    // OnClick_VerifySessionPassword looks at this callback first, so one left from an earlier room
    // would take the password meant for the session.
    onTypedForRoom_ = nullptr;
    Ask();
}

void SessionPasswordMenu::OpenForRoom(std::function<void(const QString&)> onTyped) {
    onTypedForRoom_ = std::move(onTyped);
    Ask();
}

void SessionPasswordMenu::Ask() {
    password_inputfield.SetValueWithoutNotify("");
    Open();
    password_inputfield.SetFocused(true);
}

void SessionPasswordMenu::OnClick_VerifySessionPassword() {
    password_inputfield.SetFocused(true);  // for the next try
    const QString password = password_inputfield.value().trimmed();
    if (password.isEmpty()) {
        Log::Warning("Password is empty.");
        return ShowText("error-password required");
    }
    if (onTypedForRoom_) return onTypedForRoom_(password);
    Begin(isVerifying_, [this, password]() -> Later<void> {
        Later<std::optional<ServerDTOs::GameSessionDetails>> asked =
            Server::GameService().GetGameSessionDetails(currentSessionId_, password);
        const auto session = co_await asked;
        // Without details the menu stays open, and the player can type again.
        if (!session) co_return;
        onVerifiedSession_(currentSessionId_, password, *session);
        Close();
    });
}
