// The library alone, between the stand-ins of the platform's store and of the backend.
#include "engine/files/files.h"
#include "library/core/io/system_io.h"
#include "library/store_library/module.h"
#include "tests/library/server/client/test_client.h"

namespace store_library {
namespace {

using engine::outside::PurchaseProcessingResult;
using server::Fault;
using testing::ElementsAre;
using Code = StoreServicesResponseCode;

// Answers only when the test does.
struct ScriptedStore final : engine::outside::IPurchasing, engine::outside::IStoreController, IProductProvider {
    std::string Version() const override { return "1"; }
    // Keeps the listener and gives no answer, so a test decides when and how the start ends. The
    // count shows how often it was tried.
    void Initialize(engine::outside::IStoreListener& game, engine::outside::PurchasingConfiguration) override {
        listener = &game;
        ++starts;
    }
    // The store and the game's own list differ on purpose: gems is in both, unlisted only here,
    // no_ads only in ProductModels.
    std::vector<StoreProductModel> Products() const override {
        return {{.definition = {"gems"}, .price_text = "$1"}, {.definition = {"unlisted", ProductType::Subscription}}};
    }
    // Each fetch replaces the callbacks of the one before, so a test that calls them answers the
    // latest fetch.
    void FetchAdditionalProducts(std::vector<ProductInitData>, std::function<void()> done,
                                 FetchFailed failed) override {
        fetched = done;
        fetch_failed = failed;
    }
    void InitiatePurchase(const std::string& sku) override { asked.push_back(sku); }
    std::vector<ProductInitData> ProductModels() override { return {{"gems"}, {"no_ads", ProductType::NonConsumable}}; }

    struct History final : engine::outside::ITransactionHistoryExtension {
        std::string LastStoreSpecificPurchaseErrorCode() const override { return "Unknown"; }
        std::optional<engine::outside::PurchaseFailureDescription> LastPurchaseFailureDescription() const override {
            return {};
        }
    } history;
    engine::outside::IStoreListener* listener = nullptr;
    int starts = 0;
    std::function<void()> fetched;
    FetchFailed fetch_failed;
    std::vector<std::string> asked;
};

struct StoreLibrary : testing::Test {
    StoreLibrary() { Build(); }
    // The device is stopped in the body of the destructor, while the service and the store still
    // exist.
    ~StoreLibrary() override { device.Kill(); }

    // Stands for a start of the app and may be called again within a test. Files stay where they
    // are, and states and passes are not reset, so a second start adds to them.
    void Build(bool is_crypt = true) {
        device.Start();
        service = nullptr;
        StoreServicesBuilder builder;
        builder.SetLogger(device.log).SetDataCrypt(is_crypt).SetLoggerFilter(core::logging::FilterState::Full);
        builder.WithProductProvider(store).SetPurchasing(*store).SetPreferences(
            device.Get<engine::files::Preferences>());
        // The pointer shares ownership of nothing: it refers to the client of the device and will
        // not delete it. The store timeout of 20 seconds is what the tests on late answers step
        // over.
        builder.SetServerManager({std::shared_ptr<void>(), &device.Client()}).WithStoreTimeout(20);
        // Without an extractor set by the test the builder makes its default one.
        service = builder.WithCustomOrDefaultServerInfoExtractor(extractor).Build();
        // Both subscriptions come before Init, or the first change of state would be missed.
        listening += service->StateChanged.Subscribe([&](StoreServiceState state) { states.push_back(state); });
        listening += service->NewStorePipelineFinished.Subscribe([&] { ++passes; });
        service->Init();
    }
    void Open() {
        // The extensions live only for the length of this call. No Apple extension is among them.
        const engine::outside::ExtensionProvider extensions{&store->history};
        store->listener->OnInitialized(store.get(), &extensions);
    }
    void FailToOpen() { store->listener->OnInitializeFailed({}, "offline"); }
    // Goes straight to the listener, so a purchase can also arrive that nobody asked for here.
    PurchaseProcessingResult Deliver(std::string sku, std::string id, std::string receipt = "secret receipt") {
        return store->listener->ProcessPurchase({.definition = {sku}, .transaction_id = id, .receipt = receipt});
    }
    ConsumableProduct& Gems() { return *service->GetConsumableProduct("gems"); }
    PurchaseState StateOfGems() { return Gems().StateInfo().PurchaseState(); }
    void Answer(const std::string& request, std::string_view json) {
        device.ChangeAnswers(request, engine::ReadJson(json).As<engine::Dictionary>());
    }
    // The backend knows the item, and one purchase of it.
    void ListPurchaseOnBackend(bool is_consumed) {
        // The entry for no_ads has no uid, which leaves that product without one.
        Answer("in.grouped_store_items", R"({"consumables": [{"uid": "item", "sku": "gems"}, {"sku": "no_ads"}]})");
        Answer("in.purchase_statuses", R"({"consumables": [{"purchase_uid": "p1", "item_uid": "item", "quantity": 1,
            "purchase_date": 5, "is_refunded": false, "is_sandbox": true, "is_consumed": )" +
                                           std::string(is_consumed ? "true" : "false") + "}]}");
    }
    // The raw text of the list of purchases whose consumption the backend has not yet confirmed.
    std::string PendingUids() { return device.Get<engine::files::Preferences>().Text("StoreServices::ConsumeData"); }

    std::shared_ptr<ScriptedStore> store = std::make_shared<ScriptedStore>();
    std::shared_ptr<IServerInfoExtractor> extractor;
    server::TestClient device;
    std::shared_ptr<StoreService> service;
    std::vector<StoreServiceState> states;
    int passes = 0;
    // Declared last and so destroyed first: the handlers refer to states and passes, which have to
    // outlive them.
    engine::Subscriptions listening;
};

// --- starting ---

TEST_F(StoreLibrary, StartsAndFetchesAgainEveryThreeSecondsUntilItWorks) {
    using enum StoreServiceState;
    FailToOpen();
    // The retry is due at 3 seconds: nothing has happened at 2.9, and the next step to 3.1 makes
    // the second start.
    device.Run(2.9f);
    EXPECT_EQ(store->starts, 1);
    device.Run(0.2f);
    Open();
    // Taking the list out leaves it empty, so the second half of the test sees just its own
    // states.
    EXPECT_THAT(std::exchange(states, {}), ElementsAre(OnInit, InitFailed, OnWaitReInit, OnInit, Operational));
    EXPECT_EQ(Gems().MetaInfo().StoreMetaInfo().localized_price_string, "$1");
    // A product that only the store knows is added with the type the store gives, and asking for
    // it as another type finds nothing.
    EXPECT_TRUE(service->GetSubscription("unlisted"));
    EXPECT_FALSE(service->GetConsumableProduct("unlisted"));

    store->ProductModelsChanged.Raise();
    store->fetch_failed({}, std::nullopt);
    device.Run(3.1f);
    // By now this is the callback of the second fetch, made 3 seconds after the first had failed.
    store->fetched();
    EXPECT_THAT(states, ElementsAre(OnFetch, FetchFailed, OnWaitReFetch, OnFetch, Operational));
    Gems().InitiatePurchase();
    EXPECT_THAT(store->asked, ElementsAre("gems"));
}

TEST_F(StoreLibrary, AnAnswerThatDoesNotFitTheStateIsLoggedAndChangesNothing) {
    FailToOpen();
    // The store may still answer while a retry is waiting, and that answer is accepted. The
    // failure after it no longer fits and is refused.
    Open();
    FailToOpen();
    EXPECT_EQ(service->State(), StoreServiceState::Operational);
    store->ProductModelsChanged.Raise();
    // Four seconds pass the moment of the retry planned at the first failure. It fires during a
    // fetch, and its DoInit is turned down.
    device.Run(4);
    EXPECT_EQ(service->State(), StoreServiceState::OnFetch);
    EXPECT_EQ(device.Logged("Cannot move from Operational by command FailInit"), 1);
    EXPECT_EQ(device.Logged("Cannot move from OnFetch by command DoInit"), 1);
}

// --- transactions ---

TEST_F(StoreLibrary, AProductIsBeingBoughtUntilAllItsPurchasesHaveEndedAndALateAnswerStillCounts) {
    Open();
    Gems().InitiatePurchase();
    Gems().InitiatePurchase();
    Deliver("gems", "t1");
    // One of the two purchases has ended, the other is still open, and the open one decides the
    // state.
    EXPECT_EQ(StateOfGems(), PurchaseState::Purchasing);
    // Past the limit of 20 seconds the second purchase fails by timeout. The state is then that of
    // the first one, which is paid and waiting to be consumed.
    device.Run(21);
    EXPECT_EQ(StateOfGems(), PurchaseState::PurchaseSucceed);
    EXPECT_EQ(Gems().LastFailedTransaction()->response_code, Code::StoreTimeout);

    // The store's answer comes after the timeout and takes the place of the failure. The repeated
    // delivery has the same id and adds no third payment.
    Deliver("gems", "t2");
    Deliver("gems", "t2");
    EXPECT_FALSE(Gems().LastFailedTransaction());
    EXPECT_EQ(Gems().PaidTransactions().size(), 2u);
    Gems().Consume();
    EXPECT_EQ(StateOfGems(), PurchaseState::Idle);
    // The receipt stays out of the log even though the filter lets everything through.
    EXPECT_EQ(device.Logged("secret receipt"), 0);
}

TEST_F(StoreLibrary, EveryFailureOfThePlatformsStoreHasItsResponseCode) {
    Open();
    // The position in the list is the number of the platform's reason, so reason 0 must give 303
    // and reason 8 must give 300.
    const int codes[]{303, 304, 305, 306, 307, 308, 309, 301, 300};
    for (int reason = 0; reason < 9; ++reason) {
        store->listener->OnPurchaseFailed({{"gems"}}, engine::outside::PurchaseFailureReason(reason));
        EXPECT_EQ(int(Gems().LastFailedTransaction()->response_code), codes[reason]);
        // Settles the failure before the next reason is tried.
        Gems().Consume();
    }
    // Without a receipt the store is told that the matter is closed, and no transaction is left on
    // the product.
    EXPECT_EQ(Deliver("gems", "no receipt", ""), PurchaseProcessingResult::Complete);
    EXPECT_EQ(StateOfGems(), PurchaseState::Idle);
    // With a receipt but no id it is recorded as a failure with a code of its own.
    Deliver("gems", "");
    EXPECT_EQ(Gems().LastFailedTransaction()->response_code, Code::StoreEmptyTransactionId);
}

TEST_F(StoreLibrary, ANonConsumableIsRestoredUnlessItWasJustBoughtHere) {
    Open();
    Product& no_ads = *service->GetProduct("no_ads");
    // Delivers once, notes the outcome and consumes, so that the next delivery is again the last
    // finished one.
    const auto code_of = [&](std::string id) {
        Deliver("no_ads", id);
        const Code code = no_ads.LastFinishedTransaction()->response_code;
        no_ads.Consume();
        return code;
    };
    EXPECT_EQ(code_of("never bought here"), Code::NewStoreSuccessRestore);
    no_ads.InitiatePurchase();
    // Starting a purchase leaves a mark in the preferences, which tells a later delivery that it
    // was bought here. The text is compared whole because it is a stored format: with a renamed
    // key, marks already stored would no longer be read.
    EXPECT_EQ(device.Get<engine::files::Preferences>().Text(RestoreTrackingService::StorageKey),
              R"({"_purchaseCalls":[{"_sku":"no_ads","_isManuallyPurchased":true}]})");
    EXPECT_EQ(code_of("bought"), Code::NewStoreSuccess);
    no_ads.InitiatePurchase();
    // A status from the backend, even an empty list, arriving between the start and the delivery
    // makes the delivery count as a restore.
    no_ads.ServerInfo().UpdateServerStatus(std::vector<NonConsumablePurchase>());
    EXPECT_EQ(code_of("known to the backend"), Code::NewStoreSuccessRestore);
}

TEST_F(StoreLibrary, OnlyApplesStoreRestoresOnRequest) {
    struct Apple final : engine::outside::IAppleStoreExtension {
        // Answers within the call, so the result has been raised by the time Restore returns.
        void RestoreTransactions(std::function<void(bool, std::optional<std::string>)> done) override {
            done(true, {});
        }
    } apple;
    std::vector<bool> answers;
    listening += service->RestoreFinished.Subscribe([&](bool is_restored) { answers.push_back(is_restored); });
    Open();
    // Open gives no Apple extension, so the request is refused and RestoreFinished stays silent;
    // the single answer at the end confirms it.
    EXPECT_FALSE(service->Restore());

    const engine::outside::ExtensionProvider extensions{.transaction_history = &store->history, .apple = &apple};
    // A repeated success of the store brings the extension to a service that is already running.
    store->listener->OnInitialized(store.get(), &extensions);
    EXPECT_TRUE(service->Restore());
    EXPECT_THAT(answers, ElementsAre(true));
}

// --- the file ---

TEST_F(StoreLibrary, APurchaseIsOnTheDiskBeforeTheStoreMayForgetIt) {
    Open();
    EXPECT_EQ(Deliver("gems", "t1", std::string(9000, 'r')), PurchaseProcessingResult::Complete);
    // Nothing runs between the answer and this reading by a separate storage, so the file must
    // have been written before Complete was returned.
    EXPECT_TRUE(TransactionStorage(true, {}).Load().at(0)->IsPaid());
}

TEST_F(StoreLibrary, TransactionsAreReadWhetherScrambledOrPlainAndOpenOnesAreConfirmed) {
    // The plain form of the file, JSON in UTF-16. It serves both as input and as the exact text
    // expected back.
    const auto text_with = [](std::string_view state) {
        return core::io::Encoded(R"({"_transactions":[{"_id":"t1","_productId":"gems","_receipt":"r",)" +
                                     std::string(state) + R"(,"_purchaseDate":1700000000123}]})",
                                 core::io::Encoding::Utf16);
    };
    const auto file = engine::files::DataFolder() / "7472616E73616374696F6E5F73746F7261676500000000000000000000000000";
    engine::files::WriteFile(file, text_with(R"("_state":3,"_isValid":false)"));
    // Scrambling is on, yet the plain file is read. Its transaction is open, so the product counts
    // as being bought until the store has opened and confirms it.
    Build(true);
    EXPECT_EQ(StateOfGems(), PurchaseState::Purchasing);
    Open();
    EXPECT_EQ(StateOfGems(), PurchaseState::PurchaseSucceed);

    // Now the other way round: scrambling is off, and the file last written with it on is still
    // read.
    Build(false);
    Open();
    Gems().Consume();
    // The whole text is compared, so the order of the keys and the milliseconds of the date must
    // survive. The state is 7 after consuming, and the transaction has become valid.
    EXPECT_EQ(engine::files::ReadFile(file), text_with(R"("_state":7,"_isValid":true)"));
}

TEST_F(StoreLibrary, ATransactionWithAnUnknownStateIsConfirmedAndBlocksNoPurchase) {
    for (const std::string state : {"1", "2", "9"}) {
        // The round before left a copy of its own transactions, which could stand in for the file
        // written here.
        std::filesystem::remove(TransactionStorage::PathOfCopy());
        // Receipt, validity and date are left out as well, and the transaction must load without
        // them.
        engine::files::WriteFile(
            TransactionStorage::Path(),
            core::io::Encoded(R"({"_transactions":[{"_id":"t1","_productId":"gems","_state":)" + state + "}]}",
                              core::io::Encoding::Utf16));
        Build(false);
        Open();
        // If such a transaction counted as open, the product would stay in Purchasing.
        EXPECT_EQ(StateOfGems(), PurchaseState::PurchaseSucceed) << state;
    }
}

TEST_F(StoreLibrary, AWrongBitInWhicheverFileOfTransactionsChangesNothing) {
    Open();
    Deliver("gems", "t1");
    // Leaves the two transactions in different states, so a mix-up while mending would show.
    Gems().Consume();
    Deliver("gems", "t2");
    const std::array paths{TransactionStorage::Path(), TransactionStorage::PathOfCopy()};
    const std::array intact{*engine::files::ReadFile(paths[0]), *engine::files::ReadFile(paths[1])};
    // One file is damaged at a time; the other holds what is needed to mend it.
    for (const int damaged : {0, 1})
        for (std::size_t place = 0; place < intact[damaged].size(); place += 13) {
            std::string bytes = intact[damaged];
            // Flips one bit in every thirteenth byte. As 13 and 8 have no common factor, the bit
            // moves through all eight places: byte 0 has bit 0 flipped, byte 13 bit 5, byte 26 bit
            // 2.
            bytes[place] ^= char(1 << place % 8);
            engine::files::WriteFile(paths[damaged], bytes);
            // Constructing the holder reads the files and mends the damaged one, so the next round
            // begins with both intact.
            const TransactionsHolder holder(true, {}, [](const auto&) { return true; });
            ASSERT_EQ(holder.All().size(), 2u);
            ASSERT_TRUE(holder.GetTransaction("gems", "t1")->IsConsumedPayment()) << place;
            ASSERT_TRUE(holder.GetTransaction("gems", "t2")->IsPaid()) << place;
            ASSERT_EQ(engine::files::ReadFile(paths[damaged]), intact[damaged]) << "it is mended at once";
        }
}

TEST_F(StoreLibrary, OnlyTheNewestPaymentsForWhatIsUsedUpAreRemembered) {
    Open();
    const auto payment = [](std::string id, std::string product, TransactionState state, std::int64_t date) {
        return std::make_shared<ProductTransaction>(ProductTransaction{id, product, "", state, true, date});
    };
    using enum TransactionState;
    // Three payments that must stay whatever their age: one for a non-consumable, one not yet
    // consumed, and one for a product the service does not list.
    Transactions saved{payment("owned", "no_ads", Consumed, 1), payment("waiting", "gems", Success, 2),
                       payment("not listed", "pearls", Consumed, 3)};
    // Adds 320 consumed payments, dated 420 down to 101. The newest come first, so a cut by
    // position from the end would keep the wrong ones.
    for (int date = 420; date > 100; --date) saved.push_back(payment(std::to_string(date), "gems", Consumed, date));
    TransactionStorage(true, {}).Save(saved);
    Build();
    Open();
    const Transactions kept = TransactionStorage(true, {}).Load();
    // The 300 newest of the consumed gems and the three others. The oldest one kept is 420 - 300 +
    // 1 = 121.
    EXPECT_EQ(kept.size(), 303u);
    for (const std::string id : {"owned", "waiting", "not listed", "121", "420"})
        EXPECT_EQ(std::ranges::count(kept, id, &ProductTransaction::id), 1) << id;
}

TEST_F(StoreLibrary, ADamagedFileOfTransactionsIsKeptAside) {
    engine::files::WriteFile(TransactionStorage::Path(), "what is left of it");
    Build();
    Open();
    Deliver("gems", "t1");
    // The unreadable file is moved to another name with its bytes unchanged, and saving a new
    // transaction does not touch it.
    EXPECT_EQ(engine::files::ReadFile(TransactionStorage::Path().string() + ".damaged"), "what is left of it");
    EXPECT_EQ(device.Logged("Crypt: True |"), 1);
}

// --- the backend ---

TEST_F(StoreLibrary, ProductsLearnWhatTheBackendKnowsAndOpenPurchasesAreConsumedThere) {
    ListPurchaseOnBackend(false);
    Open();
    // A pass is one complete round with the backend, from the list of items to the consumption of
    // open purchases.
    ASSERT_TRUE(device.RunUntil([&] { return passes == 1; }));
    EXPECT_EQ(Gems().Uid(), "item");
    EXPECT_FALSE(service->GetProduct("no_ads")->Uid());
    EXPECT_THAT(device.Sent("in.consume_purchases"), testing::HasSubstr(R"("purchase_uids":["p1"])"));
    EXPECT_EQ(Gems().ServerInfo().Info().consume_info.value().GetStatusCount(ConsumeStatus::Consumed), 1);
    // The consumption has been confirmed, so nothing is left to be settled at a later start.
    EXPECT_EQ(PendingUids(), R"({"Data":[]})");
}

TEST_F(StoreLibrary, APurchaseWhoseConsumeAnswerWasLostIsSettledAtTheNextStart) {
    ListPurchaseOnBackend(false);
    // Only the consume request is answered with a page instead of JSON. The service cannot tell
    // whether the purchase was consumed.
    device.backend.SetTrouble({.fault = Fault::LoginPage, .only = "in.consume_purchases"});
    Open();
    ASSERT_TRUE(device.RunUntil([&] { return passes == 1; }));
    EXPECT_EQ(device.Logged("Request ended with a parse error."), 1);
    // So the purchase stays noted, together with its item.
    EXPECT_EQ(PendingUids(), R"({"Data":[{"PurchaseUid":"p1","ItemUid":"item"}]})");

    // The backend did carry out the request, and now lists the purchase as consumed.
    ListPurchaseOnBackend(true);
    // The note has to be written out before the restart, or the new service would not find it.
    device.Get<engine::files::Preferences>().Save();
    Build();
    Open();
    // The count goes on from the first service, so this is the first pass of the second.
    ASSERT_TRUE(device.RunUntil([&] { return passes == 2; }));
    // The product learns of the consumption although its answer never arrived, and the note is
    // removed.
    EXPECT_EQ(Gems().ServerInfo().Info().consume_info.value().GetStatusCount(ConsumeStatus::Consumed), 1);
    EXPECT_EQ(PendingUids(), R"({"Data":[]})");
}

TEST_F(StoreLibrary, AfterABrokenAnswerTheBackendIsAskedAgainInTwoMinutesFromTheBeginningIfAFetchCameBetween) {
    // The subscription lacks its dates, which breaks the reading of the whole answer.
    Answer("in.purchase_statuses", R"({"subscriptions": [{"item_uid": "without its dates"}]})");
    Open();
    device.Run(100);
    // One line after 100 seconds: the request is not repeated at short intervals.
    EXPECT_EQ(device.Logged("Server state OnPurchaseStatusesObtain faulted"), 1);
    Answer("in.purchase_statuses", "{}");
    store->ProductModelsChanged.Raise();
    // The completed fetch does not bring the next attempt forward: nothing has passed at 115
    // seconds, while by 145 the two minutes are over.
    store->fetched();
    device.Run(15);
    EXPECT_EQ(passes, 0);
    device.Run(30);
    EXPECT_EQ(passes, 1);
    // The items were asked for a second time, so the round started from its first step and not
    // from the statuses that had failed.
    EXPECT_EQ(device.backend.Count("in.grouped_store_items"), 2);
}

TEST_F(StoreLibrary, EveryOutcomeOfARequestHasItsCode) {
    using enum ServerResponseCode;
    // Requests are made directly here, without the store being opened, so the device has to be
    // signed in first.
    device.SignIn();
    const auto ask = [&] {
        const auto answer = service->GetPurchaseTransactionsAsync();
        EXPECT_TRUE(device.RunUntil([&] { return answer.IsDone(); }));
        return answer.Result();
    };
    EXPECT_TRUE(ask().IsRequestSuccess());
    Answer("in.purchase_transactions", R"({"rc": 5})");
    const auto refusal = ask();
    // A refusal is still a readable answer: the response is there with its code 5, but it does not
    // count as a success.
    EXPECT_TRUE(refusal.response && refusal.model_rc == 5 && !refusal.IsRequestSuccess());
    for (const auto& [fault, code] : {std::pair(Fault::InternalError, InternalServerError),
                                      {Fault::BrokenJson, FormatMismatch},
                                      {Fault::Absent, NetworkIssue}}) {
        device.backend.SetTrouble({.fault = fault, .only = "in.purchase_transactions"});
        EXPECT_EQ(ask().server_rc, code);
    }
    // A missing request has its result at once, without the device having to run.
    EXPECT_EQ(RunRequestAsync(nullptr, {}).Result().response_code, RequestFault);
}

TEST_F(StoreLibrary, WithTheEmptyExtractorTheBackendIsNotAsked) {
    extractor = std::make_shared<EmptyServerInfoExtractor>();
    // Replaces the service that the fixture built before the extractor was set. That one was never
    // opened, so passes is still 0.
    Build();
    Open();
    // The round still finishes and is reported, even with nothing to ask.
    EXPECT_TRUE(device.RunUntil([&] { return passes == 1; }));
    EXPECT_EQ(device.backend.Count("in.grouped_store_items"), 0);
}

TEST(ServerStatus, PurchasesAreAppendedEvenToAnEmptyListAndAnythingElseIsIgnored) {
    ConsumableProductServerInfo info;
    std::vector<ServerChangeType> changes;
    const auto listening = info.Changed.Subscribe([&](ServerChangeType change) { changes.push_back(change); });
    // With no status yet, even an empty list sets one and is reported as an update. The two
    // purchases after it are an append, and the 7 raises no event.
    info.AppendServerStatus(std::vector<ConsumablePurchase>());
    info.AppendServerStatus(std::vector<ConsumablePurchase>(2));
    info.AppendServerStatus(7);
    EXPECT_THAT(changes, ElementsAre(ServerChangeType::UpdateStatus, ServerChangeType::AppendStatus));
    EXPECT_EQ(info.Status()->size(), 2u);
}

TEST(StoreAnswers, MissingValuesHaveDefaultsAndValuesOfAWrongTypeFail) {
    const auto items = ParseServerProducts(R"({"consumables": [{"local_price": {"sku": "s"}}], "subscriptions": 7})");
    // A price that is missing altogether reads -1, while one that is present without its amount
    // reads 0.
    EXPECT_EQ(items->model.consumables.at(0).base_price.usd, -1);
    EXPECT_EQ(items->model.consumables.at(0).local_price.usd, 0);
    // Without an rc the products count as 0, but the transactions below as -1.
    EXPECT_EQ(items->rc, 0);
    // A missing uid is allowed, a uid of the wrong type is not.
    EXPECT_THROW(ParseServerProducts(R"({"consumables": [{"uid": 7}]})"), engine::Error);
    EXPECT_EQ(ParsePurchaseTransactions("{}")->rc, -1);

    const auto counts = ParsePurchaseStatistics(R"({"consumables": {"a": 3}, "subscriptions": [1]})")->model;
    EXPECT_EQ(counts.consumables.at(0).purchase_count, 3);
    // A list where an object of counts belongs is read as having no counts.
    EXPECT_TRUE(counts.subscriptions.empty());

    const auto result = ParseServerConsumeResult(R"({"missing": ["a", "", 4], "failed": {"item": 1, "": "x"}})")->model;
    // Empty texts and numbers are passed over here; for the failed items the keys are taken and
    // the empty one is dropped.
    EXPECT_THAT(result.missing, ElementsAre("a"));
    EXPECT_THAT(result.failed_item_uids, ElementsAre("item"));
    // A count that is no number makes the whole result fail, rather than being skipped.
    EXPECT_FALSE(ParseServerConsumeResult(R"({"consumed": {"a": {"gems": "many"}}})"));
}

TEST(AmazonSubscriptions, AChildIsBoughtThroughItsParentOnAmazonOnly) {
    struct Catalogue final : IProductProvider, IAmazonSubscriptionRelationsProvider {
        std::vector<ProductInitData> ProductModels() override {
            return {{"club", ProductType::Subscription}, {"club_monthly", ProductType::Subscription}};
        }
        std::optional<std::vector<AmazonSubscriptionRelation>> SubscriptionRelations() const override {
            // The first relation names a parent that is not in the catalogue. It must not get in
            // the way of club, which is the parent in the second.
            return std::vector<AmazonSubscriptionRelation>{{"unknown", {"club"}}, {"club", {"club_monthly"}}};
        }
    } catalogue;
    for (const auto& [platform, bought] : {std::pair(Platform::Amazon, "club"), {Platform::Android, "club_monthly"}}) {
        ProductsStorage storage(catalogue, &catalogue, platform, {});
        storage.Init();
        std::vector<std::string> triggered;
        engine::Subscriptions listening;
        // Listens to every product, because the purchase may be triggered on another one than the
        // one asked. Exactly one trigger is expected.
        for (Product* const product : storage.CurrentProducts())
            listening += product->StateInfo().PurchaseTriggered.Subscribe([&](auto& id) { triggered.push_back(id); });
        storage.GetSubscription("club_monthly")->InitiatePurchase();
        EXPECT_THAT(triggered, ElementsAre(bought));
    }
}

} // namespace
} // namespace store_library
