/*
 * Shows one message at a time in the map editor, each new one replacing the last. A success hides
 * itself after two seconds, while a problem given as a function is asked again in OnFrame until
 * its text comes back empty.
 */
#include "editor/map/editor_notice.h"

#include "editor/map/events/event_panel.h"
#include "host/scenes.h"
#include "i18n/scene_translator.h"
#include "ui/with_click.h"

static const InScene<EditorNotice> kEditorNoticeInScene({Scene::MapEditor},
                                                        {.creation = Creation::Overlays, .isHidden = true});

void EditorNotice::OnCreate() {
    instance = this;
    LocalizeTooltip(close, "btn-close");
    close.onClick = WithClick([this] { Hide(); });
    error_Description.onLink = [this](const QString& link) {
        Hide();
        EventPanelGO::FollowLink(link);
    };
}

void EditorNotice::Tell(const QString& text, bool isGood) {
    // An earlier success may still have its Hide pending, which would close this new message too
    // soon.
    CancelCall("Goes");
    describe_ = nullptr;
    error_Description = text;
    isGood_ = isGood;
    Q_EMIT told();
    Show();
}

void EditorNotice::TellProblem(const QString& text) {
    Tell(text, false);
}

void EditorNotice::TellProblem(QString (*describe)()) {
    TellProblem(describe());
    // Set only after the text is told, because Tell clears it.
    describe_ = describe;
}

void EditorNotice::OnFrame() {
    if (!describe_) return;
    error_Description = describe_();
    if (error_Description.text().isEmpty()) Hide();
}

void EditorNotice::TellSuccess(const QString& text) {
    Tell(text, true);
    CallLater("Goes", 2, [this] { Hide(); });
}
