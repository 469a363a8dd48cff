/*
 * Fills a list row with a unit and wires the buttons by which the unit leaves the list. Show
 * copies what the interface needs into the row's controls and members and emits refreshed once at
 * the end, while the row keeps only a weak reference to the unit. The handlers lock that reference
 * at the moment of the click. The pictures of what the unit has come from a table that pairs each
 * picture with a test.
 */
#include "ui/battle/units/unit_row.h"

#include "battle/army.h"
#include "board/sprites.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "i18n/phrases.h"
#include "i18n/translate.h"
#include "ui/battle/store/store_slot.h"
#include "ui/battle/units/disbanding.h"
#include "ui/battle/units/transfer_panel.h"
#include "ui/with_click.h"

namespace {

struct OptionPicture {
    const char* picture;
    bool (*isShown)(const Unit& unit);
};
// The order here is the order of the pictures in the row. A new entry needs a picture of the same
// name under UI/Options.
constexpr OptionPicture kOptions[] = {
    {"Winter", [](const Unit& unit) { return unit.IsWinterSpecialized; }},
    {"Mountaineer", [](const Unit& unit) { return unit.IsMountaineer; }},
    {"Mechanized", [](const Unit& unit) { return unit.IsMechanized; }},
    {"Motorized", [](const Unit& unit) { return unit.IsMotorized; }},
    {"Horse", [](const Unit& unit) { return unit.IsHorsed; }},
    {"Atomic bomb", [](const Unit& unit) { return unit.HasABomb; }},
    {"Drop tank", [](const Unit& unit) { return unit.HasDropTank; }},
    {"Bombs", [](const Unit& unit) { return unit.HasBombs; }},
    {"Rockets", [](const Unit& unit) { return unit.HasRockets; }},
    {"Torpedo", [](const Unit& unit) { return unit.HasTorpedo; }},
    {"Recon", [](const Unit& unit) { return unit.IsRecon; }},
    {"Flamethrower", [](const Unit& unit) { return unit.HasFlamethrower; }},
    {"Anchor", [](const Unit& unit) { return unit.CanBeRefueledOnCarrier; }},
    {"Seaplane", [](const Unit& unit) { return unit.IsCatapultPlane || unit.CanCatapultPlanes; }},
};

// Commanders, units with fewer than 2 MaxMP, boats and planes don't count, but a paratrooper does
// although its type is Plane.
bool IsPoliticalTroop(const Unit& unit) {
    const bool isCarried =
        unit.Type == UnitTypes::Boat || (unit.Type == UnitTypes::Plane && !unit.IsParatrooper);
    return unit.IsPoliticalUnit && !unit.IsCommander && unit.MaxMP >= 2 && !isCarried;
}

QStringList GetOptions(const Unit& unit) {
    QStringList pictures;
    if (IsPoliticalTroop(unit)) pictures << Assets::PathOf(Utils::GetPoliticalSprite(unit));
    for (const OptionPicture& option : kOptions) {
        if (option.isShown(unit)) pictures << QString("UI/Options/") + option.picture;
    }
    // An empty string also equals a null one, so both go. Only the political picture can be empty,
    // since the others begin with a fixed folder.
    pictures.removeAll(QString());
    return pictures;
}

}  // namespace

int UnitRow::unitID() const {
    const auto shown = unit.lock();
    // 0 stands for a row without a unit, be it not yet filled or its unit gone.
    return shown ? shown->ID : 0;
}

void UnitRow::Show(const std::shared_ptr<Unit>& shown) {
    unit = shown;
    portrait_.Show(*shown);
    unitName_text = Markup::Escape(shown->GetUnitName());
    displayName_text = shown->IsConvoy ? QString() : Markup::Escape(shown->GetCounterDisplayName());
    displayName_text.SetVisible(!displayName_text.text().isEmpty());
    // A unit of level 1 shows no rank; one of level 3 shows UI/Ranks/Outline/3.
    level_image.SetVisible(shown->Lvl > 1);
    level_image.SetPath("UI/Ranks/Outline/" + QString::number(shown->Lvl));
    level_image.SetTooltip(Translate("history-rank") + QString::number(shown->Lvl));
    const bool isRound = shown->Type == UnitTypes::Boat || shown->Type == UnitTypes::Plane;
    coreUnit_image.SetPath(isRound ? "UI/Core round" : "UI/Core square");
    coreUnit_image.SetVisible(shown->IsCoreUnit);
    health = GetHealth(*shown);
    options = GetOptions(*shown);
    delete_button.SetTooltip(JoinSentences({Translate("kbd-disband") + FullStop(), TellRefund(*shown)}));
    transfer_button.SetTooltip(Translate("tooltip-transfer unit"));
    // Has to come last: health, options and unitID are read again by the interface only on this
    // signal.
    Q_EMIT refreshed();
}

void UnitRow::BindPartings(std::function<void()> refresh) {
    delete_button.onClick = WithClick([this] { AskToDisband(unit.lock()); });
    transfer_button.onClick = [this, refresh = std::move(refresh)] {
        // The lambda isn't mutable, so this copies refresh and the button works again on the next
        // click.
        TransferPanel::instance->onTransferred = refresh;
        TransferPanel::instance->ManageTransferPanel(unit.lock());
    };
}
