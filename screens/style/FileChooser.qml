import QtQuick
import QtQuick.Dialogs

// Asks the player for a file or a folder, in the system's own window where there is one.
Item {
    id: chooser
    required property QtObject question

    function ask() { (question.isFolder ? folders : files).open() }

    FileDialog {
        id: files
        parentWindow: chooser.question.window
        title: chooser.question.title
        acceptLabel: chooser.question.confirm
        nameFilters: chooser.question.filters
        currentFolder: chooser.question.folder
        fileMode: chooser.question.isToSave ? FileDialog.SaveFile : FileDialog.OpenFile
        onAccepted: chooser.question.Answer(selectedFile)
        onRejected: chooser.question.Answer("")
    }
    FolderDialog {
        id: folders
        parentWindow: chooser.question.window
        title: chooser.question.title
        acceptLabel: chooser.question.confirm
        currentFolder: chooser.question.folder
        onAccepted: chooser.question.Answer(selectedFolder)
        onRejected: chooser.question.Answer("")
    }
}
