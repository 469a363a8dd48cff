import QtQuick
import "../style"

ConfirmationFrame { readonly property bool staysOnTop: true }
