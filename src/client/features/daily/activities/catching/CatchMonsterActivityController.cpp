/*
 * Runs the monster hunt: its entry in the hall, the basket of caught monsters, the start of a
 * fight and the brochure's new marks. The activity arrives from the schedule and the basket from
 * the inventory data, each through its own named step. Later catches come in as stuff through
 * AddMonster, which adds them, trims the basket to its capacity and asks for a quest sync.
 * CatchMonsterActivityData tells its four quest modules apart only by their order in the activity,
 * so that order matters.
 */
#include "client/features/daily/activities/catching/CatchMonsterActivityController.h"

#include "base/EngineLog.h"
#include "battle/config/ConfigData.h"
#include "client/archive/Archive.h"
#include "client/archive/DailyMark.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/LevelData.h"
#include "client/features/daily/activities/ActivityEntries.h"
#include "client/features/daily/activities/ActivityScheduleController.h"
#include "client/features/daily/activities/catching/CatchMonsterMainWnd.h"
#include "client/features/heroes/collection/BrochureController.h"
#include "client/features/heroes/collection/CollectionEvents.h"
#include "client/features/items/stuff/StuffKinds.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/run/RogueLikeGame.h"
#include "client/services/NamedSteps.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/Global.h"
#include "config/MonsterBasket.h"
#include "config/enums/ActivityUIType.h"
#include "config/enums/QuestOccasion.h"
#include "config/records/CatchMonsterRegionDefine.h"
#include "config/records/GlobalDefine.h"
#include "config/records/ModeDefine.h"
#include "framework/mvc/Registry.h"
#include "protocol/Types.h"

#include <algorithm>

namespace client {

// Store returns true in every case, also when MakeRoom drops part of the catch again.
STUFF_KIND(
    Monster,
    .Store =
        [](StuffData& stuff, config::ItemChangeReason, const ItemChangeArgs&) {
            CatchMonsterActivityController::Instance().AddMonster(stuff.ID, stuff.Num);
            return true;
        },
    .IsBagFull = [] { return CatchMonsterActivityController::Instance().IsBagFull(); })

MODEL(CatchMonsterModel)
CONTROLLER(CatchMonsterActivityController)

NAMED_STEP(CatchMonsterActivityController, RegisterActivityHandle) {
    // Registered for the window kind, not for a module type, because the hunt's entry needs the
    // whole activity with its quest and exchange modules.
    ActivityScheduleController::Instance().RegisterComposeModuleScheduleActivityController(
        config::ActivityUIType::CatchMonster,
        Bind<&CatchMonsterActivityController::OnAddScheduleActivity>(&CatchMonsterActivityController::Instance()));
}

NAMED_STEP_WITH(CatchMonsterActivityController, InitWithMonsterData, protocol::InitGameInventoryDataS2C) {
    CatchMonsterActivityController::Instance().InitWithMonsterData(data.Stuff.OrEmpty().Monster.OrEmpty());
}

ACTIVITY_ENTRIES(Hunts, 2) {
    const auto& hunts = CatchMonsterActivityController::Instance();
    if (!hunts.HasActivity()) return {};
    return {Ref<IActivityEntry>(hunts.GetCurrentActivityData())};
}

// --- the activity

CatchMonsterActivityData::CatchMonsterActivityData(Ref<ScheduleActivityData> data)
    : ScheduleActivityBase(std::move(data)),
      CatchMonster(ScheduleData->GetActivityModule<ActivityModuleCatchMonster>()),
      ExchangeModule(ScheduleData->GetActivityModule<ActivityModuleExchange>()),
      DailyQuestModule(ScheduleData->GetActivityModule<ActivityModuleQuest>(0)),
      ProcessQuestModule(ScheduleData->GetActivityModule<ActivityModuleQuest>(1)),
      PointQuestModule(ScheduleData->GetActivityModule<ActivityModuleQuest>(2)),
      CollectionQuestModule(ScheduleData->GetActivityModule<ActivityModuleQuest>(3)) {}

// Replaces the base's rule that a dot on any module lights the entry.
bool CatchMonsterActivityData::RedPointState() const {
    return HasQuestReward() || HasRedDot(CollectionQuestModule) || HasRedDot(ExchangeModule);
}

void CatchMonsterActivityData::OnClickEntry() {
    CatchMonsterMainWnd::Show();
}

// The basket isn't cleared here; InitWithMonsterData resets the model before it fills it.
void CatchMonsterActivityController::OnModuleUninitialize() {
    activityData_ = nullptr;
    LastRegionID = 0;
    MonsterID2NewDict.Clear();
}

void CatchMonsterActivityController::OnAddScheduleActivity(ScheduleActivityData& data) {
    // An activity sent again replaces the entry with one around the new object. One without known
    // regions is only logged, and the hunt held before stays.
    const auto module = data.GetActivityModule<ActivityModuleCatchMonster>();
    if (module && !module->Regions().empty())
        activityData_ = Make<CatchMonsterActivityData>(&data);
    else
        EngineLog::Error(Format("The hunt {0} has no regions.", data.ScheduleID));
}

// --- the catch

Ref<Monster> CatchMonsterModel::Get(int32_t id) const {
    // A known monster that isn't held comes back as a new object outside the map, which gives Add
    // a base to count from. Null means that the tables don't know the id.
    if (const Ref<Monster>* held = idToMonsters_.Find(id)) return *held;
    return battle::ConfigData().GetCatchMonsterItemByID(id) ? Make<Monster>(id) : nullptr;
}

void CatchMonsterModel::Add(int32_t id, int32_t num) {
    // Unknown ids and counts of zero or less change nothing. The sum is made in 64 bits so that it
    // can't overflow before the clamp. A new object replaces the held one, so a Ref taken earlier
    // keeps its old count.
    const Ref<Monster> held = Get(id);
    if (held && num > 0) idToMonsters_[id] = Make<Monster>(id, ClampItemCount(int64_t{held->Num} + num));
}

std::vector<Ref<Monster>> CatchMonsterModel::AllMonsters() const {
    std::vector<Ref<Monster>> monsters;
    for (const auto& [id, monster] : idToMonsters_) monsters.push_back(monster);
    return monsters;
}

int32_t CatchMonsterModel::Count() const {
    // Stacks that each fit into 32 bits may not do so together, so the sum is wider and clamped at
    // the end.
    int64_t count = 0;
    for (const auto& [id, monster] : idToMonsters_) count += monster->Num;
    return ClampItemCount(count);
}

// Drops the smallest kinds first until `space` monsters are left. With a space of 8 and stacks of
// 3 small and 9 large ones, the excess is 4: the first pass removes the 3, the second takes 1 from
// the 9, and 8 remain.
void CatchMonsterModel::MakeRoom(int32_t space) {
    const auto isSmaller = [](const auto& a, const auto& b) {
        return config::MonsterBasket::IsSmaller(battle::ConfigData(), a->ID, b->ID);
    };
    for (int32_t excess = Count() - space; excess > 0;) {
        // Listed anew in each pass because the last one changed the map. The list's Refs also keep
        // `smallest` alive while its entry is removed or replaced. `space` must not be negative:
        // only then does an excess mean that there is a monster left to find.
        const std::vector<Ref<Monster>> monsters = AllMonsters();
        const Monster& smallest = **std::ranges::min_element(monsters, isSmaller);
        const int32_t leaving = std::min(excess, smallest.Num);
        excess -= leaving;
        if (leaving == smallest.Num)
            idToMonsters_.Remove(smallest.ID);
        else
            idToMonsters_[smallest.ID] = Make<Monster>(smallest.ID, smallest.Num - leaving);
    }
}

void CatchMonsterActivityController::InitWithMonsterData(const protocol::MonsterData& data) {
    // Without the reset, data that comes again would be added to the old counts. Nothing is
    // trimmed here, so a basket above its capacity stays so until the next AddMonster.
    model_->Reset();
    for (const auto& [id, monster] : data.Own) model_->Add(monster.Id, monster.Num);
    LastRegionID = Archive::LoadValue<int32_t>("CatchMonster", "LastRegionID", ArchiveType::Player);
}

// The catch goes in before room is made, so new monsters compete with held ones and may be the
// ones to leave. The quest sync is requested last, once the basket has settled.
void CatchMonsterActivityController::AddMonster(int32_t id, int32_t num) {
    model_->Add(id, num);
    model_->MakeRoom(config::Global::Define()->CatchMonsterItemBagUseSpace);
    QuestController::Instance().RequestSyncQuest(config::QuestOccasion::GainCatchMonsterItem);
}

int32_t CatchMonsterActivityController::GetMonsterCount() const {
    return model_->Count();
}

bool CatchMonsterActivityController::IsBagFull() const {
    // Exactly at capacity already counts as full, though MakeRoom lets that many stay.
    return GetMonsterCount() >= config::Global::Define()->CatchMonsterItemBagUseSpace;
}

int32_t CatchMonsterActivityController::GetAllCatchPoint() const {
    return TokenController::Instance().GetToken(config::Token::ActivityCatchMonsterPoint);
}

// --- hunting

void CatchMonsterActivityController::RequestStartFight(int32_t regionID) {
    // A full basket doesn't forbid the hunt; the player is told, and the fight starts from the
    // message box's callback. The mark is tried second, so that it isn't used up while there is
    // still room.
    if (IsBagFull() && DailyMark{"CatchMonster", "ToldOfFullBasket"}.TryMark())
        return MessageBoxView::Show(config::MessageType::CannotFightByMonsterBagFull,
                                    Bind(this, [this, regionID] { StartFight(regionID); }));
    StartFight(regionID);
}

void CatchMonsterActivityController::StartFight(int32_t regionID) {
    const auto region = battle::ConfigData().GetCatchMonsterRegionByID(regionID);
    const Ref<LevelData> level = region ? AdventureController::Instance().GetLevelData(region->LevelID) : nullptr;
    // Checked before anything is saved, so a failed start leaves the last region as it was.
    if (!level || !level->FirstModeDefine())
        return EngineLog::Error(Format("There is no hunting in region {0}.", regionID));
    // Remembered before the request goes out, so the choice stays even if the fight doesn't start.
    LastRegionID = regionID;
    Archive::SaveValue(regionID, "CatchMonster", "LastRegionID", ArchiveType::Player, true);
    RogueLikeGame::Instance().RequestStartFight(
        {.level = region->LevelID,
         .mode = level->FirstModeDefine()->ID,
         .onStarted = Bind<&CatchMonsterActivityController::RequestRefreshMonsterBrochureInfo>(this)});
}

// --- the brochure

void CatchMonsterActivityController::RequestRefreshMonsterBrochureInfo() {
    BrochureController::Instance().RequestGoodsCollectionInfo(config::GoodsType::Monster,
                                                              [this](const BrochureController::Collection& collection) {
                                                                  // The answer replaces all marks, including those
                                                                  // cleared locally. The command follows the
                                                                  // assignment so that its listeners find the new
                                                                  // marks.
                                                                  MonsterID2NewDict = collection.Vals;
                                                                  SendCmd(UICMD::BrochureUpdate);
                                                              });
}

void CatchMonsterActivityController::RequestCleanMonsterBrochureNewState(const std::vector<int32_t>& ids) {
    bool hasChanged = false;
    // std::exchange clears a mark and tells whether it was set. With ids 1 and 2 marked true and
    // false, the request is sent with both ids; the same call again finds nothing set and sends
    // none.
    for (const int32_t id : ids)
        if (bool* isNew = MonsterID2NewDict.Find(id); isNew && std::exchange(*isNew, false)) hasChanged = true;
    if (hasChanged) BrochureController::RequestCleanCollectionNewState(config::GoodsType::Monster, ids);
}

} // namespace client
