import QtQuick
import "../style"

ConfirmationFrame { readonly property string level: "messages" }
