import QtQuick
import "../style"

ConfirmationFrame { readonly property int level: 1 }
