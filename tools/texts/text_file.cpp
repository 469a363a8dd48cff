/*
 * Turns the lines of a language's file into rows and the rows into C++ source. The constructor
 * parses and unescapes each line and notes faults by line number instead of stopping;
 * SourceOfTable then typesets the texts and escapes them again as literals. The rows themselves
 * keep the translator's plain wording.
 */
#include "text_file.h"

#include <QCryptographicHash>
#include <QRegularExpression>
#include <QSet>

namespace {

// A backslash may stand only before a quotation mark, another backslash or n, so Plain finds a
// character behind each one. The single group matters: a row uses this twice, which makes the mark
// group 3.
constexpr char kQuoted[] = R"re("((?:[^"\\]|\\["\\n])*)")re";

QString Plain(QString quoted) {
    // The step past the replaced character keeps a backslash that was itself escaped from starting
    // a new escape: \\n becomes a backslash and an n, not a line break.
    for (qsizetype at = 0; (at = quoted.indexOf('\\', at)) >= 0; ++at) {
        quoted.replace(at, 2, quoted[at + 1] == 'n' ? '\n' : quoted[at + 1]);
    }
    return quoted;
}

// The text as a C++ literal of 16-bit characters. All but plain ASCII is escaped, so that no setting of the
// compiler matters.
QByteArray Literal(const QString& text) {
    QByteArray literal = "u\"";
    for (const QChar character : text) {
        const ushort code = character.unicode();
        // The question mark is escaped because two of them can begin a trigraph. For example, é
        // (233) becomes \351.
        if (code >= ' ' && code < 127 && code != '"' && code != '\\' && code != '?') {
            literal += char(code);
        } else {
            // An escape of three octal digits can't run on into the next character; after a longer one a new
            // literal begins.
            literal += code < 512 ? "\\" + QByteArray::number(code, 8).rightJustified(3, '0')
                                  : "\\x" + QByteArray::number(code, 16) + "\" u\"";
        }
    }
    return literal + '"';
}

}  // namespace

QString Typeset(QString text, const QString& languageCode) {
    // A percent sign followed by a digit or brace belongs to the next number, so "20 %" gets a
    // firm blank and "5 %20" doesn't.
    static const QRegularExpression percent("(?<=[0-9}]) (?=%(?![0-9{]))"), french(" (?=[:;?!»])|(?<=«) "),
        turkish("(?<=[+-])(?=%)");
    constexpr QChar kFirmBlank(0xa0), kWordJoiner(0x2060);
    text.replace(percent, kFirmBlank);
    if (languageCode == "FR") text.replace(french, kFirmBlank);
    if (languageCode == "TR") text.replace(turkish, kWordJoiner);  // +%20
    return text;
}

QString MarkOf(const QString& english) {
    // Four digits tell 65,536 marks apart, so a change can, rarely, go unnoticed. The pattern for
    // rows expects exactly this form.
    return QCryptographicHash::hash(english.toUtf8(), QCryptographicHash::Md5).toHex().left(4);
}

TextFile::TextFile(const QString& content) {
    static const QRegularExpression row(QString("^%1: %1(?: +# ([0-9a-f]{4}|fixed))?$").arg(kQuoted));
    static const QRegularExpression credit(QString("^translator: %1$").arg(kQuoted));
    QSet<QString> known;
    int line = 0;
    for (const QString& written : content.split('\n')) {
        ++line;
        if (written.isEmpty() || written.startsWith('#')) continue;
        if (const auto found = credit.match(written); found.hasMatch()) {
            translator = Plain(found.captured(1));
        } else if (const auto match = row.match(written); match.hasMatch()) {
            // A repeated key is reported but its row stays in the list.
            rows.push_back({Plain(match.captured(1)), Plain(match.captured(2)), line, match.captured(3)});
            if (known.contains(rows.back().key)) {
                faults << QString("%1: \"%2\" stands here a second time").arg(line).arg(rows.back().key);
            }
            known.insert(rows.back().key);
        } else {
            faults << QString("%1: this is no row of the form \"key\": \"text\"").arg(line);
        }
    }
}

QByteArray TextFile::SourceOfTable(const QString& languageCode) const {
    const QByteArray code = languageCode.toLatin1();
    QByteArray source = "#include \"i18n/locales.h\"\n\n";
    if (!rows.empty()) source += "static constexpr LocaleRow kRows[] = {\n";
    for (const TextEntry& row : rows) {
        // The length below has to be that of the typeset text, as the word joiner makes it longer.
        const QString text = Typeset(row.text, languageCode);
        source += "{" + Literal(row.key) + ", " + QByteArray::number(row.key.size()) + ", " + Literal(text) +
                  ", " + QByteArray::number(text.size()) + "},\n";
    }
    // C++ has no empty arrays, so without rows none is written and the constructor passes {}
    // instead.
    if (!rows.empty()) source += "};\n\n";
    return source + "Locale_" + code + "::Locale_" + code + "() : Locale_Base(GameLanguages::" + code + ", " +
           (translator.isNull() ? "nullptr" : Literal(translator)) + ", " + (rows.empty() ? "{}" : "kRows") +
           ") {}\n";
}
