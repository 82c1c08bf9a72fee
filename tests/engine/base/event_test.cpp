#include "engine/base/event.h"

#include <gmock/gmock.h>

#include "engine/base/errors.h"

namespace engine {
namespace {

using testing::ElementsAre;

TEST(Event, CallsThoseWhoWereThereWhenTheRaiseBegan) {
    Event<int> event;
    std::vector<std::string> calls;
    Subscription late, removed, gone;
    const Subscription first = event.Subscribe([&](int) {
        calls.push_back("first");
        late = event.Subscribe([&](int) { calls.push_back("late"); });
        removed.End();
        gone = Subscription();
    });
    removed = event.Subscribe([&](int) { calls.push_back("unsubscribed meanwhile"); });
    gone = event.Subscribe([&](int) { calls.push_back("owner is gone"); });

    event.Raise(1);
    EXPECT_THAT(calls, ElementsAre("first", "unsubscribed meanwhile"));
}

TEST(Event, AListenerMayDestroyTheEvent) {
    auto event = std::make_unique<Event<>>();
    int calls = 0;
    Subscription subscription = event->Subscribe([&] {
        ++calls;
        event = nullptr;
    });
    const Subscription second = event->Subscribe([&] { ++calls; });
    event->Raise();
    EXPECT_EQ(calls, 2);
    subscription.End();
}

TEST(Event, FreesAListenerThatHoldsItsOwnSubscription) {
    struct Waiter {
        Subscription subscription;
    };
    std::weak_ptr<Waiter> waiter;
    {
        Event<> event;
        const auto made = std::make_shared<Waiter>();
        made->subscription = event.Subscribe([made] {});
        waiter = made;
    }
    EXPECT_TRUE(waiter.expired());
}

TEST(Event, CanBeRaisedForThoseWhoListenedEarlier) {
    Event<> event;
    std::vector<std::string> calls;
    const Subscription early = event.Subscribe([&] { calls.push_back("early"); });
    const auto audience = event.PresentAudience();
    const Subscription late = event.Subscribe([&] { calls.push_back("late"); });
    audience.Raise();
    EXPECT_THAT(calls, ElementsAre("early"));
}

TEST(Event, HasThreeWaysToMeetAThrowingListener) {
    LogCapture log;
    Event<> event;
    int after = 0;
    const Subscription throws = event.Subscribe([] { throw Error("broken"); });
    const Subscription next = event.Subscribe([&] { ++after; });

    EXPECT_THROW(event.Raise(), Error);
    event.RaiseSafely();
    EXPECT_EQ(after, 0);
    event.RaiseToEach();
    EXPECT_EQ(after, 1);
    EXPECT_EQ(log.Count(LogChannel::Exception, "broken"), 2);
}

} // namespace
} // namespace engine
