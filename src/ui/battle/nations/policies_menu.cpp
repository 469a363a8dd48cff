/*
 * Lists the policies open to a nation in rows by category, shows one of them in detail and adopts
 * or drops it. OnShow() first builds the slots with CreateSlots(), then RefreshPolicies() brings
 * them up to date and picks one to show. ShowPolicy() keeps that slot in shownSlot_, on which the
 * decide button acts. Adopting and dropping both start in ClickOnPolicy(), wait for a confirmation
 * and end in RefreshPolicies(), so that points, names and buttons agree again.
 */
#include "ui/battle/nations/policies_menu.h"

#include "base/enum_names.h"
#include "battle/nation/headquarters.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/settings/rules.h"
#include "core/settings/why_off.h"
#include "host/scenes.h"
#include "i18n/phrases.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "ports/sounds.h"
#include "ports/tutorial.h"
#include "ui/battle/nations/show_then_decide.h"
#include "ui/battle/turn_owner.h"
#include "ui/panel_button.h"

static const InScene<PoliciesMenu> kPoliciesMenuInScene({Scene::Game},
                                                        {.creation = Creation::Overlays, .isHidden = true});

static QString WhyNoPolicies() {
    // An empty text means that policies are on; ManagePoliciesPanel() tests for just that.
    return WhyOff(&Rules::policies, "info-disabled policies").text();
}
static QString TellFullPoints() {
    const Player* const player = Turn::now().currPlayer;
    // The mark appears only in a person's turn and only while his points are full; otherwise the
    // badge is empty.
    return player && !player->IsComputer && AreHQPointsFull(*player) ? "!" : QString();
}
static const PanelButton kPoliciesButton({.place = 50,
                                          .icon = "book",
                                          .tooltip = "btn-policies",
                                          .panel = [] { return PoliciesMenu::instance; },
                                          .press = [] { PoliciesMenu::instance->ManagePoliciesPanel(); },
                                          .needsTurn = true,
                                          .refusal = WhyNoPolicies,
                                          .badge = TellFullPoints,
                                          .givesWay = true,
                                          .closesOthers = true,
                                          .coversMap = true});

namespace {

// Tells whether the rules leave a category any use; CreateSlots() makes no row for the others.
bool MakesSense(Policies::Categories category) {
    const Rules& rules = Rules::now();
    using enum Policies::Categories;
    if (category == Conscription) return rules.manpower;
    // One of the two rules is enough to keep the category.
    if (category == Economy) return rules.manpower || rules.research;
    // Only Occupation depends on the partisans rule here; for the categories not named above the
    // first half is already true.
    return category != Occupation || rules.partisans;
}

// "Units_production" is shown as "txt-units production".
QString CategoryName(const char* name) {
    return Translate("txt-" + QString(name).toLower().replace('_', ' '));
}

QString PointsOf(const Player& player) {
    return Translate("txt-HQ points") + QString::number(player.HighCommandPoints) + " / " +
           QString::number(GetMostHQPoints(player));
}

}  // namespace

// Used for a new slot, and again with the slot's own policy at each refresh, because the last two
// flags depend on what the nation holds and can pay.
void PolicySlotGO::SetUpPolicySlot(const std::shared_ptr<Policy>& shown) {
    policy = shown;
    policyName_text = Policies::GetPolicyName(*shown);
    cost = QString::number(shown->HighCommandPointsCost);
    representation_image.SetPath(Policies::GetPolicyIcon(*shown));
    isHeld = Panels::TurnOwner().HasPolicy(shown->Type);
    // A held policy is never too expensive, as it can only be dropped. With 5 points a policy for
    // 8 is marked and one for 5 is not.
    isTooExpensive = !isHeld && Panels::TurnOwner().HighCommandPoints < shown->HighCommandPointsCost;
    Q_EMIT changed();
}

void PoliciesMenu::OnCreate() {
    instance = this;
    LocalizeTooltip(highCommandPoints_text, "tooltip-HQ points info");
    close.onClick = [this] { ClosePoliciesPanel(); };
    decide.onClick = [this] {
        // Null when there was no slot to show, and the button then does nothing.
        if (shownSlot_) ClickOnPolicy(shownSlot_->policy);
    };
}

void PoliciesMenu::ManagePoliciesPanel() {
    Sounds::PlayUISound("Click");
    const QString refusal = WhyNoPolicies();
    if (!refusal.isEmpty()) return Dialogs::ShowMessage(refusal, 2);
    // Waiting for the turn only prevents opening; a menu that is open can still be closed.
    if (!shown() && Panels::MustWaitForTurn()) return;
    SetShown(!shown());
    if (!shown()) return;
    Tutorial::PerformAction(TutorialActions::OPEN_POLICIES_MENU);
    // A nation that already has a policy has done this step, so the tutorial hears of it on
    // opening.
    if (!Panels::TurnOwner().ListActivePolicies.empty())
        Tutorial::PerformAction(TutorialActions::PICK_POLICY);
}

void PoliciesMenu::ClosePoliciesPanel() {
    Sounds::PlayUISound("Click");
    Hide();
}

void PoliciesMenu::OnShow() {
    LockingPanel::OnShow();
    // The slots must exist before the refresh, which picks the first of them.
    CreateSlots();
    RefreshPolicies();
}

void PoliciesMenu::CreateSlots() {
    // Reset before the rows are cleared, because it points at a slot in one of them.
    shownSlot_ = nullptr;
    categories.Clear();
    const auto offers = OfferPolicies(Panels::TurnOwner());
    for (const auto& [name, number] : NamesOf(Policies::Categories()).values) {
        const auto category = Policies::Categories(number);
        if (!MakesSense(category)) continue;
        categories.Add([&, name = name](PolicyCategory& row) {
            row.category = category;
            row.name = CategoryName(name);
            row.jump.onClick = [this, index = categories.size()] { ShowCategory(index); };
            // A row keeps the order of `offers`. ShowCategory() and RefreshPolicies() take its
            // first slot by default, so this order decides what is shown.
            for (const std::shared_ptr<Policy>& policy : offers) {
                if (policy->Category == category) AddSlot(row, policy);
            }
        });
    }
}

// Shows the category's policy in force, or its cheapest.
void PoliciesMenu::ShowCategory(int index) {
    const auto& slots = categories[index].slots_;
    // The first slot stands unless a held one turns up, so the row needs at least one.
    PolicySlotGO* shown = &slots[0];
    for (PolicySlotGO& slot : slots) {
        if (slot.isHeld) shown = &slot;
    }
    ShowPolicy(*shown);
    Q_EMIT categoryAsked(index);
}

void PoliciesMenu::AddSlot(PolicyCategory& category, const std::shared_ptr<Policy>& policy) {
    // The handlers below keep this slot's address, which is good until CreateSlots() clears the
    // rows.
    PolicySlotGO& slot = category.slots_.Add([&](PolicySlotGO& made) { made.SetUpPolicySlot(policy); });
    ShowThenDecide(*this, slot.button,
                   {.isShown = [this, &slot] { return shownSlot_ == &slot; },
                    .show = [this, &slot] { ShowPolicy(slot); },
                    .decide = [this, &slot] { ClickOnPolicy(slot.policy); }});
}

void PoliciesMenu::RefreshPolicies() {
    for (PolicyCategory& category : categories) {
        const auto held = FindHeldPolicy(Panels::TurnOwner(), category.category);
        // Empty when the nation has adopted nothing in this category.
        category.held = held ? Policies::GetPolicyName(*held) : QString();
        // Comes before ShowPolicy() below, which reads isHeld and isTooExpensive from the slot.
        for (PolicySlotGO& slot : category.slots_) slot.SetUpPolicySlot(slot.policy);
    }
    highCommandPoints_text = PointsOf(Panels::TurnOwner());
    // Only after the slots were made anew; later refreshes keep the player's choice.
    if (!shownSlot_ && !categories.IsEmpty()) shownSlot_ = &categories[0].slots_[0];
    if (shownSlot_) ShowPolicy(*shownSlot_);
}

void PoliciesMenu::ShowPolicy(PolicySlotGO& slot) {
    shownSlot_ = &slot;
    const Player& nation = Panels::TurnOwner();
    const Policy& policy = *slot.policy;
    // A category's held policy gives way to a new one, so it is described beside it. The held
    // policy itself replaces nothing.
    const auto replaced = slot.isHeld ? nullptr : FindHeldPolicy(nation, policy.Category);
    icon.SetPath(Policies::GetPolicyIcon(policy));
    policyName = Policies::GetPolicyName(policy);
    policyCost = Translate("txt-hq cost") + QString::number(policy.HighCommandPointsCost);
    policyDescription = Policies::GetPolicyDescription(policy);
    replacedName.SetVisible(replaced != nullptr);
    replacedDescription.SetVisible(replaced != nullptr);
    if (replaced) {
        replacedName = Translate("txt-policy replaced").replace("{0}", Policies::GetPolicyName(*replaced));
        replacedDescription = Policies::GetPolicyDescription(*replaced);
    }

    // The key of a rule that the policy needs but that is off; null hides the note.
    const char* const missing = FindRuleThatIsOff(policy);
    idle.SetVisible(missing);
    if (missing) idle = Translate("txt-policy idle").replace("{0}", Translate(missing));

    mostPoints_ = GetMostHQPoints(nation);
    points_ = nation.HighCommandPoints;
    pointsAfter_ = GetPointsAfter(nation, policy);
    // The points left are written only if the nation can pay, and an error takes their place if
    // not.
    balance = slot.isTooExpensive
                  ? Translate("error-not enough hq points")
                  : Translate("txt-points left").replace("{0}", QString::number(pointsAfter_));
    decide.SetText(Translate(slot.isHeld ? "btn-drop policy" : "btn-adopt policy"));
    // Dropping has no refusal. For adopting the reason comes from AskAdoptPolicy(), which
    // AskToAdopt() asks again at the press.
    decide.Refuse(slot.isHeld ? "" : AskAdoptPolicy(nation, policy).text());
    // Sent last, when the points and all the texts are in place.
    Q_EMIT refreshed();
}

void PoliciesMenu::ClickOnPolicy(const std::shared_ptr<Policy>& policy) {
    Sounds::PlayUISound("Click");
    // The same press adopts a policy that isn't held and drops one that is.
    if (!Panels::TurnOwner().HasPolicy(policy->Type)) return AskToAdopt(policy);
    const QString question =
        AsQuestion(Translate("info-confirmation remove policy") + Policies::GetPolicyName(*policy));
    Dialogs::ShowConfirmationWindow(question, [this, policy, asked = Panels::TurnOwner().Name] {
        // The answer can come after the menu was closed or the turn has passed. Without this check
        // the policy would be dropped for whichever nation is in turn by then.
        if (!shown() || Panels::TurnOwner().Name != asked) return;
        DropPolicy(Panels::TurnOwner(), *policy);
        RefreshPolicies();
    });
}

void PoliciesMenu::AskToAdopt(const std::shared_ptr<Policy>& policy) {
    // Checked before the question, so that nobody confirms a choice that is then refused.
    if (const Refusal refusal = AskAdoptPolicy(Panels::TurnOwner(), *policy); refusal.isGiven()) {
        Dialogs::ShowMessage(refusal.text(), 2);
        return;
    }
    // Asks by category, where ClickOnPolicy() asks by type: true means that another policy of the
    // same category would give way.
    const bool replaces = Panels::TurnOwner().HasPolicy(policy->Category);
    const QString question = Policies::GetPolicyName(*policy) + '\n' +
                             Translate(replaces ? "confirmation.pickNewPolicy" : "confirmation.pickPolicy");
    Dialogs::ShowConfirmationWindow(question, [this, policy, asked = Panels::TurnOwner().Name] {
        // The order counts: AdoptPolicy() runs only if the menu is open and the same nation is in
        // turn, and if it fails neither the refresh nor the tutorial step follows.
        if (!shown() || Panels::TurnOwner().Name != asked || !AdoptPolicy(Panels::TurnOwner(), policy))
            return;
        RefreshPolicies();
        Tutorial::PerformAction(TutorialActions::PICK_POLICY);
    });
}
