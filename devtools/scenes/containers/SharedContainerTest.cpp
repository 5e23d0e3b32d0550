#include "base/EngineLog.h"
#include "devtools/scenes/TestScene.h"
#include "engine/containers/SharedList.h"

#include <semaphore>
#include <thread>

namespace scenes {
namespace {

using Numbers = engine::SharedList<int32_t>;

void Print(const Numbers& list) {
    std::string text;
    for (const int32_t number : list) text += std::to_string(number) + (text.size() % 60 > 50 ? "\n" : " ");
    EngineLog::Log(text);
}

class SharedContainerTest final : public Behaviour {
    void OnStart() override {
        std::counting_semaphore<2> filled(0);
        Numbers list = Numbers::Get(8);
        std::thread worker([list, &filled]() mutable {
            for (int32_t number = 1000; number <= 1010; number++) list.Add(number);
            EngineLog::Log("4 done");
            filled.release();
        });
        filled.acquire();
        worker.join();
        Print(list);
        list.Reverse();
        Print(list);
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
