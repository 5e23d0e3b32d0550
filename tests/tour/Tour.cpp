/*
 * Walks one route through a game of its own and reports what it finds as records for the parent
 * process. Walk calls the route, whose steps come back through Look, Leave, Visit and Scene. Look
 * waits until the view is still, checks its layout at each size in TourScreens and hands the
 * faults to ReportFault, which drops allowed and repeated ones. Look and Scene end by restoring
 * the size that belongs to the language, so that the next steps of the route find the layout they
 * started with.
 */
#include "tour/Tour.h"

#include "base/Files.h"
#include "base/Split.h"
#include "base/Text.h"
#include "client/support/ChildProcesses.h"
#include "client/support/Client.h"
#include "client/support/Elements.h"
#include "client/support/LayoutFaults.h"
#include "client/support/QuitVeto.h"
#include "client/ui/common/FGUIBase.h"
#include "framework/mvc/UIManager.h"
#include "framework/mvc/ViewOpening.h"
#include "framework/mvc/ViewTable.h"
#include "platform/screen/Screen.h"
#include "platform/ui/List.h"
#include "tour/AllowedFaults.h"
#include "tour/QuickPng.h"

#include <algorithm>
#include <chrono>
#include <stdexcept>

namespace client {

class TipsView;

namespace {

// Pixels are two thirds of the UI's units: the first screen is 1080x1920, the others 1080x2400, 1440x1920 and a
// desktop's.
struct TourScreen {
    std::string_view name;
    int width;
    int height;
};
constexpr TourScreen TourScreens[] = {
    {"", 720, 1280}, {"tall", 720, 1600}, {"wide", 960, 1280}, {"desktop", 2134, 1280}};

// The English player opens the views in a desktop's window. Pages must have the right place wherever they open.
const TourScreen& ScreenOf(bool isEnglish) {
    return TourScreens[isEnglish ? std::size(TourScreens) - 1 : 0];
}

std::string ViewName(NamedView view) {
    return std::string(UIID::GetMeta(view)->Name);
}

// Null means that the view isn't open, has no content panel or doesn't show it. Look uses this
// both to wait for a view and to notice that it has gone.
ui::Component* PaneOfView(NamedView view) {
    const auto open = UIManager::Instance().GetUI<FGUIBase>(view);
    return open && open->ContentPanel() && open->ContentPanel()->IsShown() ? open->ContentPanel().Get() : nullptr;
}

// The positions and texts in the window. They change while something moves, fades or is being typed.
std::vector<float> PoseOf(ui::Component& pane) {
    std::vector<float> pose;
    // Of a text only the length is compared, which is enough to notice typing.
    for (ui::Element* one : Elements::ShownIn(pane))
        pose.insert(pose.end(), {one->X(), one->Y(), one->ActualWidth(), one->ActualHeight(), one->Alpha(),
                                 static_cast<float>(one->Text().size())});
    return pose;
}

// Reports how long each view takes to be created, filled and laid out.
void MeasureOpening(UIBase& view, double seconds) {
    // The layout of the lists is forced here, so that its time counts as part of the opening. It
    // is added to the seconds that were passed in, and the record holds milliseconds after a tab.
    const auto start = std::chrono::steady_clock::now();
    if (const FGUIBase* window = dynamic_cast<FGUIBase*>(&view); window && window->ContentPanel())
        for (ui::Element* element : Elements::ShownIn(*window->ContentPanel()))
            if (const auto* list = dynamic_cast<ui::List*>(element)) list->EnsureLayout();
    seconds += std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    ChildProcesses::Report("opening", Format("{0}\t{1}", view.Name(), seconds * 1e3));
}

} // namespace

// The TOUR macro adds routes while static objects are initialized, in no fixed order between
// source files. A static inside the function exists from the first call on, so each of them finds
// the list ready.
std::vector<TourRoute>& TourRoute::All() {
    static std::vector<TourRoute> routes;
    return routes;
}

Tour::Tour(TestGame& game, std::string feature, bool isEnglish, TourPictures pictures)
    : game_(game), feature_(std::move(feature)), isEnglish_(isEnglish), pictures_(std::move(pictures)) {}

bool Tour::HasScreen(std::string_view name) {
    return std::ranges::find(TourScreens, name, &TourScreen::name) != std::end(TourScreens);
}

void Tour::Walk(const TourRoute& route, bool isEnglish, const TourPictures& pictures) {
    TestGameOptions options = route.options;
    options.isEnglish = isEnglish;
    TestGame game(route.account, options);
    Tour tour(game, std::string(route.feature), isEnglish, pictures);
    framework::OnViewOpened = &MeasureOpening;
    QuitVeto veto(game); // in some views the back key quits the program
    tour.Resize(ScreenOf(isEnglish).width, ScreenOf(isEnglish).height);
    try {
        route.walk(tour, game);
        // The latest view is left first, since it may lie over earlier ones. Views that the route
        // has already left are still in the list, but Leave returns at once for them.
        for (size_t i = tour.looked_.size(); i > 0; i--) tour.Leave(tour.looked_[i - 1]);
    } catch (...) {
        // The picture and the log have to be taken before the exception goes on, because the game
        // is destroyed on the way out.
        tour.TakePicture(Format("{0}-failed", route.name), true);
        tour.ReportLog();
        throw;
    }
    tour.ReportLog();
}

void Tour::Look(NamedView view, std::string_view state, double seconds) {
    const std::string name = ViewName(view);
    if (!game_.RunUntil([&] { return PaneOfView(view) != nullptr; }, 10))
        throw std::runtime_error(name + " doesn't open");
    WaitUntilStill(view, seconds);
    // A view such as a tip can close by itself during the wait. There would be nothing left to
    // check, so the route fails with a hint.
    if (!PaneOfView(view)) throw std::runtime_error(name + " closed while the tour waited; give Look fewer seconds");
    ChildProcesses::Report("view", name);
    looked_.push_back(view);
    if (view != NamedView("TipsView"))
        UIManager::Instance().Close<TipsView>(); // may still be open from an earlier step

    const std::string stop = state.empty() ? name : Format("{0}-{1}", name, state);
    // With the phone as the pictured screen, the stop "MailView" is saved as "MailView", and its
    // faults on the tall screen are filed under "MailView-tall". Sizes that aren't pictured get a
    // picture only if they have a fault that wasn't reported before.
    for (const TourScreen& screen : TourScreens) {
        Resize(screen.width, screen.height);
        const bool isPictured = screen.name == pictures_.screen;
        const std::string where =
            isPictured ? stop : Format("{0}-{1}", stop, screen.name.empty() ? "phone" : screen.name);
        bool hasFaults = false;
        if (ui::Component* pane = PaneOfView(view))
            for (const LayoutFault& fault : FindLayoutFaults(*pane, isEnglish_))
                hasFaults |= ReportFault(name, fault.kind, fault.element, fault.detail, where);
        if (isPictured || hasFaults) TakePicture(where, isPictured);
    }
    Resize(ScreenOf(isEnglish_).width, ScreenOf(isEnglish_).height);
}

void Tour::Leave(NamedView view) {
    const auto isClosed = [&] { return !game_.IsOpen(view); };
    if (isClosed()) return;
    // A view whose "stuck" fault is allowed isn't tried with the player's means but closed
    // directly. An independent view gets up to 8 seconds to go away, and after that the back key
    // is tried on it as on the others.
    if (!IsAllowedFault(ViewName(view), "stuck", "")) {
        // Tips and the like close by themselves, and the back key would close the window below them.
        if (UIID::HasFlag(view, ViewFlags::Independent) && game_.RunUntil(isClosed, 8)) return;
        if (game_.BackOutUntil(isClosed)) return;
        ReportFault(ViewName(view), "stuck", "", "neither the back key, a closing button nor a tap leaves it");
    }
    // Closes the view even after a fault, so that the rest of the route can go on without it.
    UIManager::Instance().Close(view);
}

void Tour::Visit(NamedView view, std::string_view state) {
    Look(view, state);
    Leave(view);
}

void Tour::Scene(std::string_view name, Layer upTo) {
    // The result of find is used unchecked, so the screen must be in TourScreens. RunTour accepts
    // only names that HasScreen knows, and the default "" is the phone.
    const TourScreen& screen = *std::ranges::find(TourScreens, pictures_.screen, &TourScreen::name);
    Resize(screen.width, screen.height);
    TakePicture(std::string(name), true, upTo);
    Resize(ScreenOf(isEnglish_).width, ScreenOf(isEnglish_).height);
}

// Returns when the pose has stayed equal for ten frames in a row, when the pane is gone or when
// the time is up. The caller isn't told which, so Look asks for the pane again, and a view with an
// endless animation is checked as it is after `seconds`.
void Tour::WaitUntilStill(NamedView view, double seconds) {
    constexpr int StillFrames = 10;
    std::vector<float> pose;
    int frames = 0;
    game_.RunUntil(
        [&] {
            ui::Component* pane = PaneOfView(view);
            if (!pane) return true;
            // Stores the new pose and yields the previous one. The first is compared with an empty
            // pose, so a pane with elements needs at least eleven frames.
            const std::vector<float> before = std::exchange(pose, PoseOf(*pane));
            frames = pose == before ? frames + 1 : 0;
            return frames >= StillFrames;
        },
        seconds);
}

// Runs frames without advancing the time, so that the view doesn't change its state.
void Tour::Resize(int width, int height) {
    if (Screen::Width() == width && Screen::Height() == height) return;
    Screen::SetSize(width, height);
    for (int frame = 0; frame < 2; frame++) game_.Client().application.Step(0);
}

void Tour::TakePicture(const std::string& name, bool isOnSheet, Layer upTo) {
    // Without a folder the checks still run, only the pictures are left out.
    if (pictures_.folder.empty()) return;
    const std::string file = Format("{0}/{1}/{2}.{3}.png", pictures_.folder, feature_, name, isEnglish_ ? "en" : "zh");
    WriteFile(file, QuickPng(*Screen::Capture(upTo)));
    // Only reported pictures reach the contact sheet. Those taken just for a fault on another size
    // stay in the folder.
    if (isOnSheet) ChildProcesses::Report("picture", file);
}

bool Tour::ReportFault(std::string_view view, std::string_view kind, std::string_view element, std::string_view detail,
                       std::string_view where) {
    if (IsAllowedFault(view, kind, element)) return false;
    // Rows of the same list usually have the same fault, so report it once.
    std::string key = Format("{0} {1}", view, kind);
    // Parts that are only digits are left out of the key: "ListMails/3/Title" and
    // "ListMails/7/Title" both add " ListMails Title". The key stands before the tab of the
    // record, where tour/main.cpp uses it to merge the two languages.
    for (const std::string_view part : Split(element, "/"))
        if (part.find_first_not_of("0123456789") != part.npos) key += Format(" {0}", part);
    if (!reported_.insert(key).second) return false;
    ChildProcesses::Report("fault", Format("{0}\t{1} ({2}): {3}: {4} {5}", key, where.empty() ? view : where,
                                           isEnglish_ ? "en" : "zh", kind, element, detail));
    return true;
}

void Tour::ReportLog() {
    // The feature stands in for the view here and the message for the element, so rows of
    // allowed.tsv can match on both.
    for (const std::string& exception : game_.TakeExceptions()) ReportFault(feature_, "exception", exception, "");
    for (const std::string& line : game_.Client().log.lines) {
        if (line.starts_with("The layout of ")) ReportFault(feature_, "layout-file", line, "");
        if (line.find("can't make its item") != line.npos) ReportFault(feature_, "missing-item", line, "");
    }
}

} // namespace client
