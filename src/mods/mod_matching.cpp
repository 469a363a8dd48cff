// Whether two players, or a player and a save, play with the same rules.
#include "mods/mods_manager.h"
#include "ports/mods.h"

#include <QSet>

namespace {

// Signatures without a hash add an empty string to the set. That does no harm, as the comparison
// rejects an empty hash before it looks here.
QSet<QString> HashesOf(const std::vector<QString>& signatures) {
    QSet<QString> hashes;
    for (const QString& signature : signatures) hashes << ModsManager::GetSignatureHash(signature);
    return hashes;
}

// Installed for the whole program: every scene asks.
[[maybe_unused]] const bool kInstalled = [] {
    Mods::GetGameplayModSignatures.install(ModsManager::GetGameplayModSignatures);
    Mods::FindModSignatureMismatches.install(ModsManager::FindModSignatureMismatches);
    Mods::DropUnkeptChanges.install(ModsManager::DropUnkeptChanges);
    return true;
}();

}  // namespace

std::vector<QString> ModsManager::GetGameplayModSignatures() {
    std::vector<QString> signatures;
    for (const auto& mod : ModBase::activeMods) {
        // A mod that couldn't be signed is sent as "Bohemia#", with nothing after the separator,
        // and so still shows up as a mismatch.
        if (mod->HasGameplayImpact())
            signatures.push_back(mod->Name + SIGNATURE_SEPARATOR + mod->ContentSignature);
    }
    return signatures;
}

QString ModsManager::GetSignatureHash(const QString& signature) {
    // The last separator counts, since a mod's name may contain one but a hexadecimal hash can't:
    // "A#B#12ab" has the hash "12ab" and the name "A#B".
    const auto at = signature.lastIndexOf(SIGNATURE_SEPARATOR);
    return at < 0 ? QString("") : signature.mid(at + 1);
}

QString ModsManager::GetSignatureModName(const QString& signature) {
    const auto at = signature.lastIndexOf(SIGNATURE_SEPARATOR);
    // Text without a separator is all name and has an empty hash.
    return at < 0 ? signature : signature.first(at);
}

// Content decides, not the name. With "Bohemia#aa" and "Moravia#bb" here and "Bohemia#cc" and
// "Silesia#bb" there, the result is Bohemia alone: "bb" is known on both sides, and neither "aa"
// nor "cc" is.
std::vector<QString> ModsManager::FindModSignatureMismatches(const std::vector<QString>& remoteSignatures) {
    std::vector<QString> remote = remoteSignatures;
    // A blank entry would be reported as a mod with an empty name.
    std::erase_if(remote, [](const QString& signature) { return signature.trimmed().isEmpty(); });
    const std::vector<QString> local = GetGameplayModSignatures();

    std::vector<QString> names;
    const auto collect = [&names](const std::vector<QString>& signatures, const QSet<QString>& known) {
        for (const QString& signature : signatures) {
            const QString hash = GetSignatureHash(signature), name = GetSignatureModName(signature);
            // A mod without a hash has unknown content, so it equals no other.
            if (!hash.isEmpty() && known.contains(hash)) continue;
            if (std::find(names.begin(), names.end(), name) == names.end()) names.push_back(name);
        }
    };
    // Both directions are needed, as a mod may be missing on either side. A name found in both is
    // listed once.
    collect(remote, HashesOf(local));
    collect(local, HashesOf(remote));
    return names;
}
