// The tour opens views in realistic states, checks their layouts and takes pictures (docs/testing.md). Each feature has
// a file in routes/ with the steps to its views:
//
//   TOUR(Mail, Inbox, Advanced) {                       feature, route, TestAccount[, TestGameOptions' members]
//       game.Tap("BtnMail");
//       tour.Look("MailView");
//       game.Tap("ListMails/0");
//       tour.Visit("MailDetailView", "attachments");
//   }
//
// A route runs once in Chinese and once in English, each time in a new process with a new server.
#pragma once

#include "client/support/TestGame.h"
#include "platform/screen/Screen.h"

#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace client {

class Tour;

// Where pictures are saved, if at all, and the size that they are taken at.
struct TourPictures {
    std::string folder;
    std::string screen; // "" (a phone), "tall", "wide" or "desktop"
};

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
    // Runs the route and reports to ChildProcesses: "view", "picture" and "fault".
    static void Walk(const TourRoute& route, bool isEnglish, const TourPictures& pictures);
    static bool HasScreen(std::string_view name);

    // Waits until the view is open and has stopped moving (at most `seconds`), checks it on three screen sizes and
    // takes its picture. `state` distinguishes several stops at the same view. Views that are still open at the end of
    // the route are closed.
    void Look(NamedView view, std::string_view state = {}, double seconds = 1.5);
    // Closes the view as a player would: with the back key, a closing button, a tap outside, or by waiting.
    void Leave(NamedView view);
    // Look, then Leave.
    void Visit(NamedView view, std::string_view state = {});
    // Takes a picture of the current screen without checks, for scenes that aren't views. Layer::Gui also includes the
    // developer panels.
    void Scene(std::string_view name, Layer upTo = Layer::Ui);

    bool IsEnglish() const { return isEnglish_; }

private:
    Tour(TestGame& game, std::string feature, bool isEnglish, TourPictures pictures);

    void WaitUntilStill(NamedView view, double seconds);
    void Resize(int width, int height);
    void TakePicture(const std::string& name, bool isOnSheet, Layer upTo = Layer::Ui);
    // Returns false if the fault was already reported or is a deliberate exception.
    bool ReportFault(std::string_view view, std::string_view kind, std::string_view element, std::string_view detail,
                     std::string_view where = {});
    void ReportLog();

    TestGame& game_;
    const std::string feature_;
    const bool isEnglish_;
    const TourPictures pictures_;
    std::vector<NamedView> looked_; // in visiting order
    std::set<std::string> reported_;
};

#define TOUR(feature, route, account, ...) \
    static void Walk##feature##route(Tour& tour, TestGame& game); \
    [[maybe_unused]] static const bool walks##feature##route = \
        (TourRoute::All().push_back({#feature, #route, TestAccount::account, {__VA_ARGS__}, &Walk##feature##route}), \
         true); \
    static void Walk##feature##route(Tour& tour, [[maybe_unused]] TestGame& game)

} // namespace client
