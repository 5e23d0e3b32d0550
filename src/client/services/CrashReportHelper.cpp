#include "client/services/CrashReportHelper.h"

#include "client/Names.h"
#include "client/services/BuildInfoUtility.h"
#include "client/utility/Utility.h"
#include "framework/common/PathUtils.h"
#include "framework/common/PlayerCode.h"
#include "platform/system/Device.h"

#include <fcntl.h>
#include <unistd.h>
#include <algorithm>
#include <csignal>
#include <cstring>
#include <filesystem>
#include <fstream>

namespace client {

namespace {

// A signal handler may only use data that was prepared beforehand.
struct Report {
    char path[1024] = {};
    char head[1024] = {};
    char player[64] = {};
    char sceneData[128] = {};
    volatile std::sig_atomic_t scene = -1;
} report;

std::filesystem::path CrashFile() {
    return PathUtils::TemporaryPath() / "crash.txt";
}

void Put(int file, const char* text) {
    [[maybe_unused]] const auto written = write(file, text, std::strlen(text));
}

void OnCrash(int signal) {
    const int file = open(report.path, O_WRONLY | O_CREAT | O_APPEND, 0600);
    if (file >= 0) {
        char numbers[] = "scene 0, signal 00\n";
        numbers[6] = static_cast<char>('0' + std::clamp(static_cast<int>(report.scene), 0, 9));
        numbers[16] = static_cast<char>('0' + signal / 10);
        numbers[17] = static_cast<char>('0' + signal % 10);
        Put(file, report.head);
        Put(file, report.player);
        Put(file, report.sceneData);
        Put(file, numbers);
        close(file);
    }
    std::signal(signal, SIG_DFL);
    std::raise(signal);
}

template <size_t Size>
void Keep(char (&place)[Size], const std::string& text) {
    place[text.copy(place, Size - 1)] = 0;
}

} // namespace

void CrashReportHelper::InitCrashReport() {
    Keep(report.path, CrashFile().string());
    Keep(report.head, "channel nv, version " + BuildInfoUtility::GetBuildInfo().Version() + ", device " +
                          UserUtility::PublicDeviceId() + ", " + Device::Model() + ", ");

    // After a stack overflow the handler needs a stack of its own.
    static char spare[64 << 10];
    const stack_t stack{.ss_sp = spare, .ss_flags = 0, .ss_size = sizeof spare};
    stack_t present{};
    sigaltstack(nullptr, &present);
    if (present.ss_flags & SS_DISABLE) sigaltstack(&stack, nullptr); // sanitizers install their own
    struct sigaction action {};
    action.sa_handler = OnCrash;
    action.sa_flags = SA_ONSTACK;
    for (const int signal : {SIGSEGV, SIGABRT, SIGFPE, SIGILL, SIGBUS}) sigaction(signal, &action, nullptr);
}

std::vector<std::string> CrashReportHelper::TakeReports() {
    const std::filesystem::path taken = CrashFile().replace_filename("crash.last.txt");
    std::error_code error;
    std::filesystem::rename(CrashFile(), taken, error);
    if (error) return {};
    std::vector<std::string> reports;
    std::ifstream file(taken);
    for (std::string line; std::getline(file, line);) reports.push_back(line);
    return reports;
}

void CrashReportHelper::SetUser(int64_t playerID) {
    Keep(report.player, "player " + LongToBase32(playerID) + ", ");
}

void CrashReportHelper::AddSceneData(std::string_view key, std::string_view value) {
    Keep(report.sceneData, std::string(key) + " " + std::string(value) + ", ");
}

void CrashReportHelper::SetScene(int32_t scene) {
    report.scene = scene;
}

} // namespace client
