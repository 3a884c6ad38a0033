/*
 * Lays out the slots for the club's bags: one for all practice bags, then one for each other bag,
 * then empty places up to BagRules::Slots. A slot shows a ribbon, a running clock or a lock,
 * depending on whether time is left and whether the bag was started. BagClock keeps a running
 * clock up to date, and a tap looks the bag up again before it opens a sheet or goes to
 * BagRevealScreen.
 */
#include "presentation/screens/bags/BagRack.h"

#include <algorithm>

#include "app/economy/BagRules.h"
#include "presentation/screens/bags/BagArt.h"
#include "presentation/screens/bags/BagClock.h"
#include "presentation/screens/bags/BagRevealScreen.h"
#include "presentation/screens/bags/ClockTexts.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/AppArt.h"

namespace presentation {

using app::BagRules;
using app::BagType;

namespace {

constexpr float SmallestOpen = 8.0f, SmallestWait = 12.0f;
constexpr float EmptySlotInk = 0.22f;

} // namespace

void BagRack::Build(Element& dock) {
    const auto profile = Shell.Profile();
    Element& rack = dock.Add("#bag-rack.bag-rack");
    // The first practice bag stands for all of them, and their number is passed on as the slot's
    // count.
    const auto practice = std::ranges::find(profile->Bags, BagType::Practice, &app::BagData::Type);
    if (practice != profile->Bags.end()) AddSlot(rack, *practice, BagRules::PracticeBags(*profile));
    for (const app::BagData& bag : profile->Bags)
        if (bag.Type != BagType::Practice) AddSlot(rack, bag, 1);

    const int taken = BagRules::SlotBags(*profile);
    for (int slot = taken; slot < BagRules::Slots; ++slot) {
        Element& empty = AppVisuals::Row(rack, "slot").AddClass("empty");
        empty.Add<AppArt>({}, "bag-Small", engine::Color::White.WithAlpha(EmptySlotInk));
        // Only the first empty slot carries the hint. With four slots and two taken, slots 2 and 3
        // are drawn empty and slot 2 has the words.
        if (slot == taken) AppVisuals::Text(empty, Loc::T("bags.win-a-match"), true);
    }
}

void BagRack::AddSlot(Element& rack, const app::BagData& bag, int count) {
    const int secondsLeft = BagClock::SecondsLeft(bag);
    const bool isReady = secondsLeft == 0;
    // Keeps the id and not the bag, since the profile may have changed by the time of the tap. A
    // bag that has become ready meanwhile is opened, and for one that is gone OpenBag does
    // nothing.
    Button& slot = Ui.Button(rack, ".slot", {}, [this, id = bag.Id] {
        const auto profile = Shell.Profile();
        const app::BagData* held = BagClock::Find(*profile, id);
        if (held && BagClock::SecondsLeft(*held) > 0)
            Shell.OpenSheet("Bag", id);
        else
            Shell.Of<BagRevealScreen>().OpenBag(id);
    });
    // Ready slots share one name, while the others can be told apart by the bag's id.
    slot.SetName(isReady ? "open-bag" : "bag-slot-" + bag.Id);
    slot.Add<AppArt>({}, BagArt::Closed(bag.Type), BagArt::BagColor(bag.Type)).SetPickable(false);

    if (isReady) {
        Label& open = AppVisuals::Text(slot.AddClass("ready"), Loc::T("bags.open"), true);
        open.AddClass("slot-ribbon");
        AppVisuals::ShrinkToFit(open, SmallestOpen);
    } else if (bag.Started()) {
        Label& clock = AppVisuals::Text(slot, {}, true);
        // Follow calls back once right away, so the label does not stay empty. The callback may
        // refer to the label because it runs on that same element.
        BagClock::Follow(Shell, clock, bag, BagClock::Shown::Time,
                         [&clock](int seconds) { clock.SetText(ClockTexts::Slot(seconds)); });
    } else {
        // A bag that was not started gets a fixed text, with no timer behind it.
        Element& wait = AppVisuals::Row(slot.AddClass("waiting"), "slot-wait").SetPickable(false);
        wait.Add<AppArt>({}, "lock");
        AppVisuals::ShrinkToFit(AppVisuals::Text(wait, ClockTexts::Short(secondsLeft), true), SmallestWait);
    }
    if (count > 1) AppVisuals::Text(slot, "×" + Loc::Amount(count), true).AddClass("slot-count");
}

} // namespace presentation
