/*
 * Fills shared lists of numbers, logs them and releases them, once on the calling thread and once
 * with a worker thread doing the filling. Each run takes its own list from Get, so the buttons do
 * not depend on one another. The worker works on a copy of the list object, so its numbers reach
 * the log only through elements that the copies share.
 */
#include "base/EngineLog.h"
#include "devtools/scenes/TestScene.h"
#include "engine/containers/SharedList.h"

#include <imgui/imgui.h>

#include <semaphore>
#include <thread>

namespace scenes {
namespace {

using Numbers = engine::SharedList<int32_t>;

// Each number on a line of its own.
void Print(const Numbers& list) {
    std::string text;
    for (const int32_t number : list) text += std::to_string(number) + "\n";
    EngineLog::Log(text);
}

// The range is half-open: first 1000 and count 11 add 1000 to 1010.
void AddNumbers(Numbers& list, int32_t first, int32_t count) {
    for (int32_t number = first; number < first + count; number++) list.Add(number);
}

class SharedContainerTest final : public Behaviour {
    void OnStart() override { FillByWorker("4 done", 1000, 11); }

    void OnGui() override {
        const ScenePanel panel;
        if (ImGui::Button("Action1")) FillHere(10);
        if (ImGui::Button("Action2")) FillHere(20);
        if (ImGui::Button("Action3")) FillHere(30);
        if (ImGui::Button("Action4")) FillByWorker("4 done", 1000, 11);
        if (ImGui::Button("Action5")) FillByWorker("5 done", 2000, 10);
    }

    static void FillHere(int32_t first) {
        Numbers list = Numbers::Get(8);
        AddNumbers(list, first, 10);
        Print(list);
        list.Release();
    }

    // Another thread fills the list, while this one waits.
    static void FillByWorker(const char* message, int32_t first, int32_t count) {
        // Starts at zero, so acquire() blocks until the worker has added its numbers and released
        // once. The worker holds it by reference, and join() keeps this function from leaving
        // while the worker may still be inside release().
        std::counting_semaphore<2> filled(0);
        Numbers list = Numbers::Get(8);
        std::thread worker([=, &filled]() mutable {
            AddNumbers(list, first, count);
            EngineLog::Log(message);
            filled.release();
        });
        filled.acquire();
        worker.join();
        Print(list);
        list.Reverse();
        Print(list);
        // The Require on the copy is matched by the copy's own Release, which leaves the last
        // Release as the counterpart of Get.
        Numbers other = list;
        other.Require();
        other.Release();
        list.Release();
    }
};

const TestScene sharedContainerTest{"SharedContainerTest", "Another thread fills a shared list. The log shows it.",
                                    [] { SceneObject::Create("Test").Add<SharedContainerTest>(); }};

} // namespace
} // namespace scenes
