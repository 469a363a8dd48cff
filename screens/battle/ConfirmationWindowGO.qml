import QtQuick
import "../style"

ConfirmationFrame {}
