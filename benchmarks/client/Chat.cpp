/*
 * Feeds the chat controller batches of 1,000 private messages and times each batch together with
 * the application frame that follows it, while the chat window stays open.
 */
#include "benchmarks/Bench.h"
#include "client/features/social/chat/ChatController.h"
#include "client/features/social/chat/views/ChatMainView.h"
#include "client/support/Client.h"
#include "client/support/TestGame.h"

namespace {

// Synchronises a thousand private messages received while offline: stores, counts and draws them in the open window.
BENCH("chat_sync_1000_ms", "ms") {
    // The game must exist before the controller and the window are used.
    client::TestGame game(client::TestAccount::Advanced);
    client::ChatController& chat = client::ChatController::Instance();
    client::ChatMainView::Show();
    // Lives outside the timed function, so numbers go on from round to round: the first sends 1 to
    // 1000, the second starts at 1001. Numbers that started over would repeat messages already
    // received.
    int64_t number = 1;
    return bench::Fastest(10,
                          [&] {
                              // Filling the inbox is part of the measured time. The senders cycle
                              // through ten ids, 102 to 111, so each of them sends 100 messages
                              // per round.
                              protocol::ChatSyncPrivateS2C inbox;
                              for (int i = 0; i < 1000; i++, number++)
                                  inbox.PrivateInbox.push_back({.ServerNo = number,
                                                                .IsPrivate = true,
                                                                .Sender = 102 + i % 10,
                                                                .Time = chat.CurrentTime(),
                                                                .Content = "Has anybody seen my other sock?"});
                              chat.OnReceiveSyncPrivate(inbox);
                              game.Client().application.Step(1.0 / 60);
                          }) *
           1e3;
}

} // namespace
