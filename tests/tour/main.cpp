/*
 * Picks routes from the command line, walks them in child processes and sums up their records.
 * WalkRoutes queues two jobs for each route, first Chinese and then English, and relies on this
 * order when it reads the results. With --speed, the collected times are printed and nothing else
 * is done with the findings. Otherwise the contact sheets are written, and if no route was named,
 * views that none of them showed become faults. The exit code is then 1 if there are faults, and 2
 * stands for arguments that aren't understood.
 */
#include "base/Text.h"
#include "client/support/ChildProcesses.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/ViewDeclaration.h"
#include "platform/Application.h"
#include "tour/AllowedFaults.h"
#include "tour/ContactSheet.h"
#include "tour/Tour.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <functional>
#include <map>
#include <thread>

#include <malloc.h>
#include <strings.h>

namespace client {
namespace {

constexpr const char* TourUsage = R"(tour [--out FOLDER] [--screen tall|wide|desktop] [--speed] [NAME...]

  --out FOLDER   saves FOLDER/Feature/View.zh.png and .en.png, and the contact sheet FOLDER/Feature.png
  --screen NAME  takes these pictures on a taller phone, a 4:3 screen or in a desktop's window
  --speed        prints how long the views take to open, as ./bench does, and no faults
  NAME           a feature, or Feature.Route; without any, all routes are walked and every built view must be shown

JOBS limits the number of routes that run side by side. The routes:
)";

struct TourFindings {
    std::set<std::string> views;
    std::map<std::string, std::vector<std::string>> pictures; // by feature
    std::set<std::string> faults;                             // by a key that is the same in both languages
    std::map<std::string, double> firstOpenings; // milliseconds that each view takes to open, and to draw its pictures
    std::map<std::string, double> openings;      // the same once its pictures are drawn
    bool isForSpeed = false;

    // The first text with a key is printed and later ones are dropped, so a fault in both
    // languages appears and counts once. For a speed run faults are collected but not printed.
    void AddFault(const std::string& key, const std::string& text) {
        if (faults.insert(key).second && !isForSpeed) std::printf("%s\n", text.c_str());
    }
};

std::string FullName(const TourRoute& route) {
    return Format("{0}.{1}", route.feature, route.name);
}

// Case doesn't matter: "mail" selects all routes of the feature Mail, and "mail.inbox" only
// Mail.Inbox.
bool IsNamed(const TourRoute& route, const std::string& name) {
    return strcasecmp(name.c_str(), std::string(route.feature).c_str()) == 0 ||
           strcasecmp(name.c_str(), FullName(route).c_str()) == 0;
}

size_t JobsAtOnce() {
    const char* jobs = std::getenv("JOBS");
    return jobs ? std::strtoul(jobs, nullptr, 10) : std::thread::hardware_concurrency();
}

// Of several walks, the fastest counts, because it was disturbed least by other load.
void KeepFastest(std::map<std::string, double>& openings, const std::map<std::string, double>& walk) {
    for (const auto& [view, time] : walk) {
        // emplace inserts the time of a new view and leaves a known one alone. Either way `best`
        // refers to the stored value, which can only get smaller.
        double& best = openings.emplace(view, time).first->second;
        best = std::min(best, time);
    }
}

// A window that opens again in the same walk is pooled, so the first time of each walk counts.
void AddOpenings(TourFindings& findings, const ChildProcesses::Result& result) {
    std::map<std::string, double> walk;
    for (const auto& [kind, text] : result.records) {
        // With --speed, "again" separates the two walks of one process. The times before it go to
        // firstOpenings, and the exchange empties `walk` for the second walk, whose times go to
        // openings. Without that record all times end up in openings.
        if (kind == "again") KeepFastest(findings.firstOpenings, std::exchange(walk, {}));
        // For "MailView\t12.5" the name ends at the tab, and strtod skips the tab as white space
        // and reads 12.5. emplace ignores later openings of the same view in this walk.
        if (const size_t tab = text.find('\t'); kind == "opening")
            walk.emplace(text.substr(0, tab), std::strtod(text.c_str() + tab, nullptr));
    }
    KeepFastest(findings.openings, walk);
}

void PrintMedian(const char* name, const std::map<std::string, double>& openings) {
    std::vector<double> times;
    for (const auto& [view, time] : openings) times.push_back(time);
    std::ranges::sort(times);
    // With an even number of times this is the upper of the two middle ones: of four, the third
    // smallest.
    if (!times.empty()) std::printf("%s %.3g ms\n", name, times[times.size() / 2]);
}

void PrintSpeed(const TourFindings& findings) {
    std::vector<std::pair<double, std::string>> times;
    for (const auto& [view, time] : findings.openings) times.emplace_back(time, view);
    if (times.empty()) return;
    // The slowest view comes first, which the maximum and the list below rely on.
    std::ranges::sort(times, std::greater());
    PrintMedian("view_open_median_ms", findings.openings);
    PrintMedian("view_first_open_median_ms", findings.firstOpenings);
    std::printf("view_open_max_ms %.3g ms\n", times.front().first);
    // The five slowest views go to stderr, so that stdout holds only the named figures.
    for (size_t i = 0; i < std::min<size_t>(times.size(), 5); i++)
        std::fprintf(stderr, "  %s %.3g ms\n", times[i].second.c_str(), times[i].first);
}

TourFindings WalkRoutes(const std::vector<TourRoute>& routes, const TourPictures& pictures, bool isForSpeed) {
    std::vector<std::function<void()>> jobs;
    for (const TourRoute& route : routes)
        for (const bool isEnglish : {false, true})
            jobs.push_back([&route, &pictures, isEnglish, isForSpeed] {
                Tour::Walk(route, isEnglish, pictures);
                if (!isForSpeed) return;
                ChildProcesses::Report("again", "");
                Tour::Walk(route, isEnglish, pictures);
            });
    const std::vector<ChildProcesses::Result> results = ChildProcesses::Run(jobs, JobsAtOnce());

    TourFindings findings{.isForSpeed = isForSpeed};
    for (size_t i = 0; i < routes.size(); i++) {
        // Each language counts its stops from 0, and equal keys keep the order of insertion. Two
        // stops thus give Chinese 0, English 0, Chinese 1, English 1, which is also their order on
        // the sheet.
        std::multimap<size_t, std::string> stops; // sorted by stop, so that both languages are side by side
        // The jobs of route i are at 2 * i and 2 * i + 1, as the loops above queued them.
        for (const ChildProcesses::Result* result : {&results[2 * i], &results[2 * i + 1]}) {
            AddOpenings(findings, *result);
            size_t stop = 0;
            for (const auto& [kind, text] : result->records) {
                // Only "fault" records are sure to have a tab, so its position is used for them
                // alone.
                const size_t tab = text.find('\t');
                if (kind == "view") findings.views.insert(text);
                if (kind == "picture") stops.emplace(stop++, text);
                if (kind == "fault") findings.AddFault(text.substr(0, tab), text.substr(tab + 1));
            }
            // The whole message is the key, so a route that fails in the same way in both
            // languages counts once, while different failures are both kept.
            const std::string failure = Format("{0}: the route failed: {1}", FullName(routes[i]), result->failure);
            if (!result->failure.empty()) findings.AddFault(failure, failure);
        }
        for (const auto& [stop, file] : stops) findings.pictures[std::string(routes[i].feature)].push_back(file);
    }
    return findings;
}

// Without --out no picture was reported, so there are no jobs here and nothing is written.
void WriteSheets(const TourFindings& findings, const std::string& folder) {
    std::vector<std::function<void()>> jobs;
    for (const auto& feature : findings.pictures)
        jobs.push_back([&] {
            const Application application; // needed for the font
            WriteContactSheets(folder + "/" + feature.first, feature.second);
        });
    for (const ChildProcesses::Result& result : ChildProcesses::Run(jobs, JobsAtOnce()))
        if (!result.failure.empty()) std::printf("A contact sheet can't be written: %s\n", result.failure.c_str());
}

void FindViewsWithoutRoute(TourFindings& findings) {
    const std::span<const ViewDeclaration> views = AllViews();
    for (const ViewDeclaration& view : views) {
        const std::string name(view.Name);
        // Views that are declared but not registered are passed over, as are those with an allowed
        // "not-shown" fault. RunTour calls this only when all routes were walked, since otherwise
        // most views would be missing for no other reason.
        if (Registry::FindView(name) && !findings.views.contains(name) && !IsAllowedFault(name, "not-shown", ""))
            findings.AddFault(name, name + ": is built, but no route in tests/tour/routes/ shows it");
    }
}

int PrintTourUsage() {
    std::fputs(TourUsage, stderr);
    for (const TourRoute& route : TourRoute::All()) std::fprintf(stderr, "  %s\n", FullName(route).c_str());
    return 2;
}

int RunTour(const std::vector<std::string>& arguments) {
    TourPictures pictures;
    bool isForSpeed = false;
    std::vector<std::string> names;
    for (size_t i = 0; i < arguments.size(); i++) {
        const auto isMeant = [&](const TourRoute& route) { return IsNamed(route, arguments[i]); };
        // An option without its value, or a screen that HasScreen doesn't know, fails its test and
        // falls through to the usage at the end. The ++i consumes the value, so that it isn't read
        // as a route's name.
        if (arguments[i] == "--out" && i + 1 < arguments.size())
            pictures.folder = arguments[++i];
        else if (arguments[i] == "--screen" && i + 1 < arguments.size() && Tour::HasScreen(arguments[i + 1]))
            pictures.screen = arguments[++i];
        else if (arguments[i] == "--speed")
            isForSpeed = true;
        else if (std::ranges::any_of(TourRoute::All(), isMeant))
            names.push_back(arguments[i]);
        else {
            const int code = PrintTourUsage();
            // Printed after the long list of routes, where it is easier to see. Arguments that
            // start with a dash get only the usage.
            if (!arguments[i].starts_with('-'))
                std::fprintf(stderr, "\nNo feature or route is called %s.\n", arguments[i].c_str());
            return code;
        }
    }
    std::vector<TourRoute> routes;
    for (const TourRoute& route : TourRoute::All()) {
        if (!names.empty() && std::ranges::none_of(names, [&](const auto& name) { return IsNamed(route, name); }))
            continue;
        routes.push_back(route);
        // The folders have to exist before the walks, which save their pictures in FOLDER/Feature.
        if (!pictures.folder.empty())
            std::filesystem::create_directories(std::filesystem::path(pictures.folder) / route.feature);
    }

    TourFindings findings = WalkRoutes(routes, pictures, isForSpeed);
    if (isForSpeed) {
        PrintSpeed(findings);
        return 0;
    }
    WriteSheets(findings, pictures.folder);
    if (names.empty()) FindViewsWithoutRoute(findings);
    // "Not shown" is a plain difference. It also includes views that aren't built or are allowed
    // to be missing, so it can be larger than the number of faults.
    std::printf("tour: %zu views shown, %zu not shown, %zu faults\n", findings.views.size(),
                AllViews().size() - findings.views.size(), findings.faults.size());
    return findings.faults.empty() ? 0 : 1;
}

} // namespace
} // namespace client

int main(int count, char** arguments) {
    // Reusing the memory of one picture for the next is much cheaper than getting fresh pages from the system.
    mallopt(M_MMAP_THRESHOLD, 32 << 20);
    // Both limits are needed: blocks below 32 MiB come from the heap, and up to 256 MiB of free
    // memory at its top isn't given back. A desktop picture of 2134x1280 with four bytes per pixel
    // takes about 10.9 MB and stays well below the first limit.
    mallopt(M_TRIM_THRESHOLD, 256 << 20);
    return client::RunTour({arguments + 1, arguments + count});
}
