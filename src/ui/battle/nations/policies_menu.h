// The policies board: what the nation has adopted, what its headquarters could afford, and what each policy
// changes. One policy of each category holds at a time.
#pragma once

#include "core/players/policy.h"
#include "host/controls/controls.h"
#include "host/input_lock.h"

class PolicySlotGO : public QObject {
    Q_OBJECT
    CONTROL(Button, button)
    CONTROL(Label, policyName_text)
    CONTROL(Label, cost)
    CONTROL(Picture, representation_image)
    Q_PROPERTY(bool isHeld MEMBER isHeld NOTIFY changed)
    Q_PROPERTY(bool isTooExpensive MEMBER isTooExpensive NOTIFY changed)

  public:
    void SetUpPolicySlot(const std::shared_ptr<Policy>& shown);  // for the current player
    std::shared_ptr<Policy> policy;
    bool isHeld = false;
    bool isTooExpensive = false;

  Q_SIGNALS:
    void changed();
};

class PolicyCategory : public QObject {
    Q_OBJECT
    CONTROL(Label, name)
    CONTROL(Label, held)  // the policy in force, or that there is none
    CONTROL(Button, jump)
    CONTROL_ROWS(PolicySlotGO, slots_)

  public:
    Policies::Categories category{};
};

class PoliciesMenu : public LockingPanel {
    Q_OBJECT
    CONTROL(Label, highCommandPoints_text)
    CONTROL_ROWS(PolicyCategory, categories)
    CONTROL(Button, close)
    // The policy that the pointer or the keyboard is on
    CONTROL(Picture, icon)
    CONTROL(Label, policyName)
    CONTROL(Label, policyCost)
    CONTROL(Label, policyDescription)
    CONTROL(Label, idle)          // tells that a rule is off without which the policy does nothing
    CONTROL(Label, replacedName)  // the policy that this one would replace
    CONTROL(Label, replacedDescription)
    CONTROL(Label, balance)  // the headquarters points that would be left
    CONTROL(Button, decide)
    // Headquarters points: now, after the decision, and the most that can be saved
    Q_PROPERTY(int points MEMBER points_ NOTIFY refreshed)
    Q_PROPERTY(int pointsAfter MEMBER pointsAfter_ NOTIFY refreshed)
    Q_PROPERTY(int mostPoints MEMBER mostPoints_ NOTIFY refreshed)
    Q_PROPERTY(QObject* shownSlot READ shownSlot NOTIFY refreshed)

  public:
    static inline Handle<PoliciesMenu> instance;

    void ManagePoliciesPanel();  // opens or closes it
    void ClosePoliciesPanel();
    QObject* shownSlot() const { return shownSlot_; }

  Q_SIGNALS:
    void refreshed();
    void categoryAsked(int index);  // brings the category into sight

  protected:
    void OnCreate() override;
    void OnShow() override;

  private:
    void CreateSlots();
    void AddSlot(PolicyCategory& category, const std::shared_ptr<Policy>& policy);
    void ShowCategory(int index);
    void RefreshPolicies();
    void ShowPolicy(PolicySlotGO& slot);
    void ClickOnPolicy(const std::shared_ptr<Policy>& policy);
    void AskToAdopt(const std::shared_ptr<Policy>& policy);

    PolicySlotGO* shownSlot_ = nullptr;
    int points_ = 0;
    int pointsAfter_ = 0;
    int mostPoints_ = 100;
};
