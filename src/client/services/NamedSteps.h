// Lets a feature take part in login, refresh and restart from its own source file. The central code only lists the
// names of the steps, in the order in which they must run:
//
//   RunSteps({"UnlockManager.Init", "ChallengeController.Init"});      app/LoginStage.cpp, app/Restart.cpp, ...
//   RunSteps({"QuestController.InitByQuest"}, reply);                  session/InitDataReceivers.cpp, ...
//
// The feature defines them, inside namespace client:
//
//   NAMED_STEP(UnlockManager, Init) { UnlockManager::Instance().Init(); }
//   NAMED_STEP_WITH(QuestController, InitByQuest, protocol::InitGameQuestDataS2C) {
//       QuestController::Instance().InitByQuest(data.Quest.OrEmpty());
//   }
//   PUSH_STEP(MailController, OnReceiveMail, PushMail)                 needs network/PushMessageHandlers.h
//
// A step that throws is logged, and the following steps still run.
#pragma once

#include <initializer_list>
#include <string_view>
#include <typeinfo>

namespace client {

namespace named_steps {

using Step = void (*)(const void* data);
bool Add(std::string_view name, const std::type_info& dataType, Step step);
void Run(std::initializer_list<std::string_view> names, const std::type_info& dataType, const void* data);

} // namespace named_steps

inline void RunSteps(std::initializer_list<std::string_view> names) {
    named_steps::Run(names, typeid(void), nullptr);
}
template <class Data>
void RunSteps(std::initializer_list<std::string_view> names, const Data& data) {
    named_steps::Run(names, typeid(Data), &data);
}

} // namespace client

#define NAMED_STEP(type, name) \
    static void Step_##type##_##name(); \
    [[maybe_unused]] static const bool Step_##type##_##name##_is_registered = \
        client::named_steps::Add(#type "." #name, typeid(void), [](const void*) { Step_##type##_##name(); }); \
    static void Step_##type##_##name()

// One name may be defined once for each type of data.
#define NAMED_STEP_WITH(type, name, Data) NAMED_STEP_NUMBERED(type, name, Data, __COUNTER__)
#define NAMED_STEP_NUMBERED(type, name, Data, number) NAMED_STEP_DEFINE(type, name, Data, number)
#define NAMED_STEP_DEFINE(type, name, Data, number) \
    static void Step_##type##_##name(const Data& data); \
    [[maybe_unused]] static const bool Step_##number##_is_registered = \
        client::named_steps::Add(#type "." #name, typeid(Data), \
                                 [](const void* data) { Step_##type##_##name(*static_cast<const Data*>(data)); }); \
    static void Step_##type##_##name([[maybe_unused]] const Data& data)

// Registers a singleton's method as the handler of a push when the login stage begins.
#define PUSH_STEP(type, method, messageID) \
    NAMED_STEP(type, method) { \
        network::PushMessageHandlers::Register<protocol::MessageID::messageID>( \
            base::Bind<&type::method>(&type::Instance())); \
    }
