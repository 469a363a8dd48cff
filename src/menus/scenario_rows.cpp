/*
 * Fills the lists in which a scenario is picked and its nations are set up. AddScenarios walks the
 * files in the order given and puts a heading row before each run of files with the same heading;
 * a click on a scenario hands its file to the listing's callback. A nation's row writes straight
 * into the Player it was offered and reads the income back from there, so that slider and text
 * agree with what was stored.
 */
#include "menus/scenario_rows.h"

#include "core/persistence/file_note.h"
#include "core/persistence/save_files.h"
#include "core/players/player.h"
#include "core/settings/player_settings.h"
#include "i18n/localization_manager.h"
#include "i18n/phrases.h"
#include "i18n/translate.h"
#include "view/scenario_picture.h"

#include <QHash>

namespace {

constexpr float kLeastIncome = 1, kMostIncome = 30;  // tenths of what a nation earns

QString ExtentOf(const QFileInfo& file) {
    const auto note = FileNote::Read(file.filePath());
    // Without a note the extent stays empty; the scenario is listed all the same.
    if (!note) return {};
    const char* text = note->lastTurn > 0 ? "txt-scenario extent" : "txt-scenario units";
    return Translate(text)
        .replace("{0}", QString::number(note->lastTurn))
        .replace("{1}", LocalizationManager::GetCultureInfo().toString(note->units));
}

}  // namespace

void ScenarioRow::Offer(const QFileInfo& scenario, const QString& name) {
    file = scenario;
    choose.SetText(Markup::Escape(name));
    extent = ExtentOf(scenario);
    picture = KnownScenarioPicture(scenario);
    const auto& won = PlayerSettings::Instance().CompletedScenarioz;
    // Victories are looked up by the bare file name, so files of one name in two folders share
    // their marks. Null means that there is no entry.
    const QString* sides = won.find(Utils::GetFileNameWithoutExtension(scenario));
    wonAllies.SetVisible(sides && sides->contains("Allies"));
    wonAxis.SetVisible(sides && sides->contains("Axis"));
}

void ScenarioRow::SetChosen(bool isChosen) {
    if (std::exchange(isChosen_, isChosen) != isChosen) Q_EMIT chosenChanged();
    // The picture is looked up again only for a chosen row that still has none.
    if (!isChosen || !picture.isEmpty()) return;
    picture = KnownScenarioPicture(file);  // drawn since, for the sheet beside the list
    Q_EMIT pictureChanged();
}

void AddScenarios(Rows<ScenarioRow>& rows, const std::vector<QFileInfo>& files,
                  const ScenarioListing& listing) {
    const auto nameOf = [&](const QFileInfo& file) { return listing.title(file) + listing.note(file); };
    // Counted over all files before the search drops any, so a name doesn't change while the
    // player types. Two files titled "Island" under one heading, a and b, become "Island (a)" and
    // "Island (b)".
    QHash<QString, int> uses;
    for (const QFileInfo& file : files) ++uses[listing.heading(file) + nameOf(file)];
    QString lastHeading;
    for (const QFileInfo& file : files) {
        const QString title = listing.title(file);
        if (!IsFoundBy(listing.search, title)) continue;
        // Files of a group must follow each other, or its heading comes twice. Files that the
        // search dropped never get here, so a group without finds has no heading.
        if (const QString heading = listing.heading(file); heading != std::exchange(lastHeading, heading))
            rows.Add([&](ScenarioRow& row) { row.heading = Markup::Escape(heading); });
        const QString name = nameOf(file);
        const bool isShared = uses[lastHeading + name] > 1;  // as by a resized copy
        rows.Add([&](ScenarioRow& row) {
            row.Offer(file, isShared ? name + " (" + file.completeBaseName() + ')' : name);
            // The callback is copied, since the click comes long after the listing may be gone.
            row.choose.onClick = [file, choose = listing.choose] { choose(file); };
        });
    }
}

void MarkChosen(Rows<ScenarioRow>& rows, const std::optional<QFileInfo>& chosen) {
    for (ScenarioRow& row : rows) row.SetChosen(row.file == chosen);
}

void NationRow::Offer(Player& nation) {
    // The row only points at the nation, which must outlive it.
    player = &nation;
    flag.SetPath("Flags/" + nation.Country.text());
    country = Markup::Escape(LocalizedCountry(nation.FamiliarName()));
    isPerson.SetValueWithoutNotify(!nation.IsComputer);
    isPerson.SetTooltip(Translate("drpdwn-human"));
    playsFirst.SetValueWithoutNotify(nation.IsPlayingFirst);
    playsFirst.SetTooltip(Translate("txt-plays first"));
    income.SetRange(kLeastIncome, kMostIncome, true);
    income.SetTooltip(Translate("txt-income"));
    ShowIncome();
}

void NationRow::SetPerson(bool isLed) {
    isPerson.SetValueWithoutNotify(isLed);
    player->IsComputer = !isLed;
    // A change of leader also replaces an income set by hand, hence the new reading below.
    player->SetDefaultIncomeModifier();
    ShowIncome();
}

void NationRow::SetIncome(float tenths) {
    player->IncomeModifier = uint8_t(tenths);
    ShowIncome();
}

void NationRow::ShowIncome() {
    income.SetValueWithoutNotify(player->IncomeModifier);
    // The modifier counts tenths: 15 is shown as 150 percent.
    incomeText = Percent(QString::number(player->IncomeModifier * 10));
}
