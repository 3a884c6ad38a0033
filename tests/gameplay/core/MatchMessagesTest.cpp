/*
 * Covers the command queue, the event log and the flight time of a planned set. Commands go into
 * the router and come out first in, first out. Events go through the log, which keeps a bounded
 * history and tells its listeners at once, within Publish, so a listener can change the list or
 * publish again while the log is still telling. The play options take their flight time from the
 * tuning unless they carry one of their own.
 */
#include <gtest/gtest.h>

#include "base/Errors.h"
#include "gameplay/core/GameplayTuning.h"
#include "gameplay/core/InputCommandRouter.h"
#include "gameplay/core/MatchEventLog.h"

namespace gameplay {
namespace {

TEST(InputCommandRouter, CommandsComeOutInTheOrderTheyWentIn) {
    InputCommandRouter router;
    router.Enqueue(std::make_shared<PauseMatchCommand>(TeamSide::Near, 1.0));
    router.Enqueue(std::make_shared<ResumeMatchCommand>(TeamSide::Near, 2.0));
    // The null command is refused before it is stored, which is why the count below is still 2.
    EXPECT_THROW(router.Enqueue(nullptr), base::ArgumentNullError);
    EXPECT_EQ(router.PendingCount(), 2u);

    const MatchCommandPtr first = router.TryDequeue();
    EXPECT_TRUE(As<PauseMatchCommand>(first));
    EXPECT_FALSE(As<ResumeMatchCommand>(first));
    EXPECT_EQ(router.TryDequeue()->RealTimestamp, 2.0);
    // An empty queue answers with a null pointer instead of throwing.
    EXPECT_FALSE(router.TryDequeue());
}

/// Writes its name down for every event, and then does what it was told.
struct Listener final : IMatchEventSink {
    Listener(char name, std::string& heard, std::function<void()> then = {})
        : Name(name), Heard(heard), Then(std::move(then)) {}
    void Publish(const MatchEventPtr&) override {
        Heard += Name;
        // Then is emptied before it is called, so an event published from inside it finds nothing
        // left to run here. Calling it in place would let such an action start itself again.
        if (Then) std::exchange(Then, {})();
    }
    char Name;
    // All listeners of a test write to the same string, which makes the order between them
    // visible. The string has to outlive them.
    std::string& Heard;
    std::function<void()> Then;
};

MatchEventPtr AnEvent() { return std::make_shared<PhaseChangedEvent>(MatchPhase::InPlay); }

TEST(MatchEventLog, DropsTheOldestQuarterWhenFull) {
    MatchEventLog log;
    log.Capacity = 8;
    for (int i = 0; i < 8; ++i) log.Publish(AnEvent());
    const auto newest = std::make_shared<WatchdogEvent>("x");
    log.Publish(newest);
    // The ninth event finds eight stored, so a quarter of the capacity, 8 / 4 = 2, goes first: 8 -
    // 2 + 1 = 7.
    EXPECT_EQ(log.Events().size(), 7u);
    EXPECT_EQ(log.Events().back(), newest);
    EXPECT_EQ(log.OfType<WatchdogEvent>().size(), 1u);
}

TEST(MatchEventLog, ListenersComeAndGoWhileItTells) {
    std::string heard;
    MatchEventLog log;
    Listener d('d', heard);
    Listener b('b', heard);
    // Declared before the listeners c and a, whose lambdas hold these by reference and assign or
    // end them in the middle of a Publish.
    base::Subscription first, second, third, fourth;
    Listener c('c', heard, [&] { fourth = log.AddListener(d); });
    // Whoever leaves costs nobody else the event, even when he publishes another before he goes.
    Listener a('a', heard, [&] {
        first.End();
        log.Publish(AnEvent());
    });
    first = log.AddListener(a);
    second = log.AddListener(b);
    third = log.AddListener(c);
    log.Publish(AnEvent());
    // Listener a hears the first event, leaves and publishes a second. That one runs to its end
    // first: b, then c, which adds d, then d. Only then does the first event go on, to b, c and
    // also d, who joined after it was sent.
    EXPECT_EQ(heard,
              "a"
              "bcd"
              "bcd");
    heard.clear();
    second.End();
    log.Publish(AnEvent());
    // Both a and b are gone, and c has used up its action, so d is not added twice.
    EXPECT_EQ(heard, "cd");
}

TEST(PlayOption, FliesAsLongAsItsKindOfSet) {
    const GameplayTuning tuning;
    const struct {
        PlayTemplateKind Template;
        bool Fast, BackRow, Combination;
        float Flight;
    } cases[] = {{PlayTemplateKind::FreeBall, false, false, false, 1.15f},
                 {PlayTemplateKind::CentralQuick, true, false, false, 0.48f},
                 {PlayTemplateKind::Tandem, true, false, true, 0.8f},
                 {PlayTemplateKind::Pipe, false, true, false, 1.15f}};
    for (const auto& expected : cases) {
        PlayOption option{.Template = expected.Template};
        EXPECT_EQ(option.IsFast(), expected.Fast);
        EXPECT_EQ(option.BackRow(), expected.BackRow);
        EXPECT_EQ(option.Combination(), expected.Combination);
        EXPECT_EQ(option.FlightTime(tuning), expected.Flight);
        // A flight time set on the option itself takes the place of the one its template gets from
        // the tuning.
        option.Flight = 0.7f;
        EXPECT_EQ(option.FlightTime(tuning), 0.7f);
    }
}

} // namespace
} // namespace gameplay
