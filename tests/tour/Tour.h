// The tour visits views in real states, checks their layouts and takes pictures (docs/testing.md). Each feature says
// how a player gets to its views in a file in routes/:
//
//   TOUR(Mail, Inbox, Advanced) {                       feature, route, TestAccount[, TestGameOptions' members]
//       game.Tap("BtnMail");
//       tour.Look(UIID::MailView);
//       game.Tap("ListMails/0");
//       tour.Visit(UIID::MailDetailView, "attachments");
//   }
//
// A route runs once in Chinese and once in English, each time in a new process with a new server.
#pragma once

#include "client/support/TestGame.h"
#include "framework/mvc/UIID.h"
#include "platform/screen/Screen.h"

#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace client {

class Tour;

struct TourRoute {
    std::string_view feature;
    std::string_view name;
    TestAccount account;
    TestGameOptions options;
    void (*walk)(Tour& tour, TestGame& game);

    static std::vector<TourRoute>& All();
};

class Tour {
public:
    // Walks the route and reports to ChildProcesses: "view", "picture" and "fault". No folder: no pictures.
    static void Walk(const TourRoute& route, bool isEnglish, const std::string& folder);

    // Waits until the view is open and stands still (at most `seconds`), checks it on three screens and takes its
    // picture. `state` tells several stops at one view apart. A view that is still open when the route ends is left.
    void Look(int32_t view, std::string_view state = {}, double seconds = 1.5);
    // Leaves the view as a player would: the back key, a closing button, a tap beside it, or waiting.
    void Leave(int32_t view);
    // Look, then Leave.
    void Visit(int32_t view, std::string_view state = {});
    // Takes a picture of the screen as it is, without checks: for scenes that aren't views. Layer::Gui also shows the
    // developers' panels.
    void Scene(std::string_view name, Layer upTo = Layer::Ui);

    bool IsEnglish() const { return isEnglish_; }

private:
    Tour(TestGame& game, std::string feature, bool isEnglish, std::string folder);

    void WaitUntilStill(int32_t view, double seconds);
    void Resize(int width, int height);
    void TakePicture(const std::string& name, bool isOnSheet, Layer upTo = Layer::Ui);
    // False if it was reported before, or is a deliberate exception.
    bool ReportFault(std::string_view view, std::string_view kind, std::string_view element, std::string_view detail,
                     std::string_view where = {});
    void ReportLog();

    TestGame& game_;
    const std::string feature_;
    const bool isEnglish_;
    const std::string folder_;
    std::vector<int32_t> looked_; // in the order of the stops
    std::set<std::string> reported_;
};

#define TOUR(feature, route, account, ...) \
    static void Walk##feature##route(Tour& tour, TestGame& game); \
    [[maybe_unused]] static const bool walks##feature##route = \
        (TourRoute::All().push_back({#feature, #route, TestAccount::account, {__VA_ARGS__}, &Walk##feature##route}), \
         true); \
    static void Walk##feature##route(Tour& tour, [[maybe_unused]] TestGame& game)

} // namespace client
