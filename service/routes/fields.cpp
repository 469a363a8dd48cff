/*
 * Checks what people enter and gives back yes or no, or for an email address the bare address.
 * Text is brought into composed Unicode form before its pattern or length is checked, so the same
 * word passes or fails however its accents were typed. User names get further checks against
 * look-alikes. Nothing here keeps state between calls.
 */
#include "service/routes/fields.h"

#include "base/enum_names.h"
#include "i18n/game_languages.h"

#include <QBuffer>
#include <QImageReader>
#include <QRegularExpression>

#include <set>

namespace {

bool Fits(const QString& text, const char* pattern) {
    // Anchored at both ends, the pattern has to cover the whole text. A line break at the very end
    // fails too, which a plain "$" would let pass.
    const QRegularExpression whole(QRegularExpression::anchoredPattern(pattern),
                                   QRegularExpression::UseUnicodePropertiesOption);
    return whole.match(text.normalized(QString::NormalizationForm_C)).hasMatch();
}

// Alphabets have letters that look alike: "Mika" can be written with a Cyrillic "a".
bool MixesAlphabets(const QString& text) {
    static const std::set<QChar::Script> kAlike = {
        QChar::Script_Latin,    QChar::Script_Cyrillic, QChar::Script_Greek, QChar::Script_Armenian,
        QChar::Script_Cherokee, QChar::Script_Coptic,   QChar::Script_Lisu};
    std::set<QChar::Script> alphabets;
    // Goes by whole code points, since some letters take two QChars. Digits, "_" and "-" belong to
    // no alphabet in the list, so "Mika_7" counts as Latin alone, while a Cyrillic "a" in it makes
    // two.
    for (const char32_t letter : text.toStdU32String()) {
        const QChar::Script script = QChar::script(letter);
        if (kAlike.contains(script)) alphabets.insert(script);
    }
    return alphabets.size() > 1;
}

// Letters and accents that are never drawn, or those of formulas, would allow a double of any name.
bool MakesDoubles(char32_t letter) {
    static constexpr std::pair<char32_t, char32_t> kInvisible[] = {
        {0x34F, 0x34F},   {0x115F, 0x1160}, {0x17B4, 0x17B5}, {0x180B, 0x180F},
        {0x3164, 0x3164}, {0xFE00, 0xFE0F}, {0xFFA0, 0xFFA0}, {0xE0100, 0xE01EF}};
    // The Font tag marks letters such as the mathematical bold "A", which stand for a plain letter
    // in another typeface. Both ends of each range belong to it.
    return QChar::decompositionTag(letter) == QChar::Font ||
           std::any_of(std::begin(kInvisible), std::end(kInvisible),
                       [&](const auto& range) { return range.first <= letter && letter <= range.second; });
}

bool IsLine(const QString& text, qsizetype least, qsizetype most) {
    return text.size() >= least && text.size() <= most && !text.contains('\n') && !text.contains('\r');
}

}  // namespace

bool Fields::IsUserName(const QString& text) {
    const std::u32string letters = text.toStdU32String();
    // A letter counts once with all its accents, so 16 letters could carry any number of them. The
    // limit of 64 QChars stops that.
    return Fits(text, "(?:\\p{L}\\p{M}*|\\p{N}|[_-]){2,16}") && text.size() <= 64 && !MixesAlphabets(text) &&
           std::none_of(letters.begin(), letters.end(), MakesDoubles);
}
bool Fields::IsPassword(const QString& text) {
    const QString password = text.normalized(QString::NormalizationForm_C);
    return IsLine(password, 8, 32) &&
           std::none_of(password.begin(), password.end(), [](QChar one) { return one.isSpace(); });
}
bool Fields::IsSessionName(const QString& text) {
    return IsLine(text.normalized(QString::NormalizationForm_C), 2, 100);
}
bool Fields::IsDescription(const QString& text) {
    return IsLine(text.normalized(QString::NormalizationForm_C), 0, 50);
}
bool Fields::IsLanguage(const QString& text) {
    const auto& names = NamesOf(GameLanguages()).values;
    return std::any_of(names.begin(), names.end(), [&](auto& name) { return text == name.first; });
}

bool Fields::IsAvatar(const QByteArray& bytes) {
    constexpr qsizetype kMostBytes = 131'072;
    constexpr int kMostPixels = 4096;  // a side: a small file can unfold to a huge picture
    if (bytes.size() > kMostBytes || !bytes.startsWith("\xFF\xD8\xFF")) return false;
    QBuffer buffer;
    buffer.setData(bytes);
    buffer.open(QIODevice::ReadOnly);
    // Asks for the size without reading the picture, so a huge one is refused before it is
    // unfolded. If the header can't be read, the size is invalid and counts as empty.
    const QSize size = QImageReader(&buffer, "jpeg").size();
    return !size.isEmpty() && size.width() <= kMostPixels && size.height() <= kMostPixels;
}

QString Fields::BareEmail(const QString& text) {
    QString address = text.trimmed();
    const qsizetype bracket = address.lastIndexOf('<');
    if (bracket >= 0 && address.endsWith('>')) address = address.mid(bracket + 1).chopped(1).trimmed();
    constexpr int kLongest = 254;
    // The domain begins and ends with a letter or digit but needs no dot: "mika@localhost" passes,
    // "mika@example." doesn't. Commas, spaces and a second "@" fail, so one text can't name
    // several receivers.
    const bool isAddress = address.size() <= kLongest &&
                           Fits(address,
                                "[^\\s\\p{C}<>()\\[\\]\\\\,;:\"@]+@[\\p{L}\\p{N}](?:[\\p{L}\\p{N}.-]*"
                                "[\\p{L}\\p{N}])?");
    return isAddress ? address : QString();
}
