// Stored files as text, and what differs between two of them.
#include "inspect.h"

#include "base/files.h"
#include "base/hash.h"
#include "command.h"
#include "core/persistence/mod_property_bag.h"
#include "core/persistence/object_blob.h"

#include <QHash>

#include <cstdio>

namespace {

using Kind = ValueType::Kind;

using Line = InspectedLine;

// Lists what a value holds, leaving out members that are zero, false or absent. A record that was
// listed before only names the place where it stands.
class Lister {
  public:
    // The root has the name "file" but an empty path, so the paths of its members begin with their
    // own names. The lines are moved out, so a Lister serves for one listing.
    std::vector<Line> list(const Boxed& root) {
        add(*root.type(), root.data(), "file", {});
        return std::move(lines_);
    }

  private:
    static bool isPlain(const ValueType& type) { return type.same && type.kind != Kind::Bytes; }
    static QString textOf(const ValueType& type, const void* value);
    static bool isDefault(const ValueType& type, const void* value);
    static QString inlineText(const RecordType& type, const void* record);

    void add(const ValueType& type, const void* value, const QString& name, const QString& path);
    void addRecord(const RecordType& type, const void* record, const QString& path);
    void addItems(const ValueType& type, const void* value, const QString& path);
    void addBag(const ModPropertyBag& bag, const QString& path);
    void line(const QString& name, const QString& path, const QString& text) {
        lines_.push_back({depth_, name, path.isEmpty() ? name : path, text});
    }

    std::vector<Line> lines_;
    // Where each held record was first listed, by its address.
    QHash<const void*, QString> seen_;
    int depth_ = 0;
};

QString Lister::textOf(const ValueType& type, const void* value) {
    if (type.isNull(value)) return QStringLiteral("none");
    // The quotes tell a text that reads none or 5 from a missing value or a number.
    const bool isText = type.kind == Kind::Text || type.kind == Kind::Word;
    return isText ? '"' + type.text(value) + '"' : type.text(value);
}

// Containers count as default when empty, plain values when they equal a newly created one. Bytes,
// and records that are present, are never default and so are always listed.
bool Lister::isDefault(const ValueType& type, const void* value) {
    if (type.isNull(value)) return true;
    if (type.items) return type.items->count(value) == 0;
    return isPlain(type) && type.same(value, type.create().get());
}

// Small structures fit on one line.
QString Lister::inlineText(const RecordType& type, const void* record) {
    // An empty result sends add to the long form, one line for each member. That happens when a
    // member is not plain or there is a fifth one. Zeros are kept here: members x and y give "x 0,
    // y 5".
    QStringList members;
    for (const Member& member : type.storedMembers()) {
        if (!isPlain(*member.type) || members.size() == 4) return {};
        members << QLatin1String(member.name) + ' ' + textOf(*member.type, member.in(record));
    }
    return members.join(", ");
}

// Wrappings come off first: Any leads to the value in the box, a holder to what it points at. Only
// then does the kind of the value decide how it is listed.
void Lister::add(const ValueType& type, const void* value, const QString& name, const QString& path) {
    if (type.kind == Kind::Any) {
        const auto& boxed = *static_cast<const Boxed*>(value);
        return boxed.isNull() ? line(name, path, "none") : add(*boxed.type(), boxed.data(), name, path);
    }
    if (type.holder) {
        value = type.holder->get(value);
        if (!value) return line(name, path, "none");
        if (!type.record) return add(*type.element, value, name, path);
        // The place is noted before the members are listed, so a record that leads back to itself
        // ends in "-> " and that place instead of endless recursion. operator[] adds a null string
        // for a new address, which is how a first visit is told.
        if (const QString& first = seen_[value]; !first.isNull()) return line(name, path, "-> " + first);
        seen_[value] = path.isEmpty() ? name : path;
    }
    if (type.record) {
        const QString text = type.kind == Kind::Structure ? inlineText(type.record(), value) : QString();
        line(name, path, text.isEmpty() ? QLatin1String(type.record().storedName()) : text);
        if (text.isEmpty()) addRecord(type.record(), value, path);
    } else if (type.items) {
        addItems(type, value, path.isEmpty() ? name : path);
    } else if (type.kind == Kind::Bytes) {
        const auto& bytes = *static_cast<const QByteArray*>(value);
        // Up to 32 bytes are shown in full. Longer ones are stood for by 16 hex digits of their
        // hash, so that a comparison still notices a change when the size is the same.
        const QByteArray text =
            bytes.size() <= 32 ? bytes.toHex(' ') : Sha256(bytes).toHex().left(16) + "...";
        line(name, path, QStringLiteral("%1 bytes: %2").arg(bytes.size()).arg(QLatin1String(text)));
    } else {
        line(name, path, textOf(type, value));
    }
}

void Lister::addRecord(const RecordType& type, const void* record, const QString& path) {
    ++depth_;
    const QString front = path.isEmpty() ? QString() : path + '.';
    for (const Member& member : type.storedMembers()) {
        if (isDefault(*member.type, member.in(record))) continue;
        const QString name = QLatin1String(member.name);
        // A container gets a line with its count before its entries, which stand one level deeper.
        if (member.type->items)
            line(name, front + name, QString::number(member.type->items->count(member.in(record))));
        add(*member.type, member.in(record), name, front + name);
    }
    // The cast goes through void*, so a type with a block must have its ModPropertyBag at the very
    // address of the record.
    if (type.block()) addBag(*static_cast<const ModPropertyBag*>(record), path);
    --depth_;
}

void Lister::addBag(const ModPropertyBag& bag, const QString& path) {
    for (const auto& [id, value] : bag.knowns()) {
        const QString name = QStringLiteral("[%1]").arg(id);
        add(ValueTypeOf<Boxed>(), &value, name, path + name);
    }
    // These entries are there only as stored bytes, so they are listed as such.
    for (const auto& entry : bag.unknowns()) {
        const QString name = QStringLiteral("[%1]").arg(entry.key);
        add(ValueTypeOf<QByteArray>(), &entry.blob, name, path + name);
    }
}

void Lister::addItems(const ValueType& type, const void* value, const QString& path) {
    ++depth_;
    const ValueType::Items& items = *type.items;
    const char* at = static_cast<const char*>(items.first(value));
    // A table with two dimensions lies in memory with the second index running fastest: with 3
    // rows here, entry 7 is [2,1]. At least 1 is used because the indices are divided by it.
    const size_t rows = items.rows ? std::max<size_t>(items.rows(value), 1) : 1;
    for (size_t i = 0; i < items.count(value); ++i, at += items.stride) {
        QString name = QString::number(i / rows);
        if (items.rows) name += ',' + QString::number(i % rows);
        // Entries with a key are named by it, so that PrintDifference pairs them even if their
        // order has changed. A key that is itself held is named by the place where it was listed,
        // or by its position if it has not been.
        if (type.key)
            name = type.key->holder ? seen_.value(type.key->holder->get(at), QString::number(i))
                                    : textOf(*type.key, at);
        name = '[' + name + ']';
        add(*type.element, at + items.valueAt, name, path + name);
    }
    --depth_;
}

std::vector<Line> ListFile(const QString& path) {
    return Lister().list(Utils::ConvertByteArrayToObject(Files::Read(path)));
}

void Print(const QString& text) {
    std::fputs((text + '\n').toUtf8().constData(), stdout);
}

}  // namespace

std::vector<Line> ListMembers(const Boxed& value) {
    return Lister().list(value);
}

// Lines are paired by path, not by position, so an added entry does not make all that follow look
// changed. Only the first differences, up to most, are printed, but all are counted in the result.
int PrintDifference(const std::vector<Line>& before, const std::vector<Line>& after, int most) {
    int differences = 0;
    const auto tell = [&](const QString& line) {
        if (differences++ < most) Print(line);
    };
    QHash<QString, const Line*> left, right;
    for (const Line& line : before) left.insert(line.path, &line);
    for (const Line& line : after) right.insert(line.path, &line);
    for (const Line& line : before) {
        const Line* other = right.value(line.path);
        // Defaults are not listed, so a number that goes from 5 to 0 shows up as "- path: 5" and
        // not as "5 => 0"; the other way round it gets a "+" below.
        if (!other) tell(QStringLiteral("- %1: %2").arg(line.path, line.text));
        if (other && other->text != line.text) {
            tell(QStringLiteral("  %1: %2 => %3").arg(line.path, line.text, other->text));
        }
    }
    for (const Line& line : after) {
        if (!left.contains(line.path)) tell(QStringLiteral("+ %1: %2").arg(line.path, line.text));
    }
    return differences;
}

int PrintDifference(const Boxed& before, const Boxed& after, int most) {
    return PrintDifference(ListMembers(before), ListMembers(after), most);
}

namespace {

int Inspect(const QCommandLineParser& given) {
    const QStringList files = given.positionalArguments();
    const std::vector<Line> lines = ListFile(files[0]);
    if (files.size() == 2) {
        // Differences do not make the command fail; it returns 0 either way.
        PrintDifference(lines, ListFile(files[1]));
        return 0;
    }
    // Here the indentation shows the place, two spaces for each level, so the short name is
    // enough; the full path serves the comparison.
    for (const Line& line : lines) Print(QString(line.depth * 2, ' ') + line.name + ": " + line.text);
    return 0;
}

const DevCommand kInspect({.name = "inspect",
                           .what = "a stored file as text, or what differs in two",
                           .words = {{"FILE", "a save, settings or a catalogue"}, {"[OTHER]", "the second"}},
                           .run = Inspect});

}  // namespace
