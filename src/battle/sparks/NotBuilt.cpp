// What is still to come.
#include "base/NotBuilt.h"
#include "base/math/FPQuaternion.h"
#include "battle/ai/SparkBehaviorTree.h"
#include "battle/config/Points.h"
#include "battle/creatures/BattleCreature.h"
#include "battle/shell/ISparkDoll.h"
#include "battle/sparks/Display.h"
#include "battle/sparks/DisplaySubSystem.h"
#include "battle/sparks/Spark.h"
#include "battle/sparks/SparkManagerImpl.h"
#include "engine/movement/Movement.h"
#include "engine/movement/Rigidbody.h"

namespace battle {

// Pairs with the extern template declaration in DisplaySubSystem.h, which stops the units that
// include it from instantiating the manager themselves. The program may contain this definition
// once, and it needs Display as a complete type, hence the include of Display.h.
template class SparkManager<Display>;

Spark::Spark() {}
// Defaulted out of line because Spark.h only forward declares ISparkDoll, SparkBehaviorTree and
// Movement, while their headers are included here.
Spark::~Spark() = default;
ITransformInfo* Spark::MainBodyInfo() const {
    // The result of NotBuilt must convert to whatever the function returns: here a pointer, below
    // also bool, integers, FP, strings and structs.
    return NotBuilt("Spark.MainBodyInfo");
}
ICreatureInfo* Spark::OwnerInfo() const {
    return NotBuilt("Spark.OwnerInfo");
}
int32_t Spark::GetOwnerID() const {
    return NotBuilt("Spark.GetOwnerID");
}
bool Spark::GetEffectTransformInTargetSpace(const Point3DF&, float, FPVector3&, FPQuaternion&) const {
    // The two output parameters are not written, so a caller has to initialise them before it
    // reads them.
    return NotBuilt("Spark.GetEffectTransformInTargetSpace");
}
Point3DF Spark::GetEffectOffset(const Point3DF&) const {
    return NotBuilt("Spark.GetEffectOffset");
}
bool Spark::IsBasedOnTime() const {
    return NotBuilt("Spark.IsBasedOnTime");
}
FPVector3 Spark::GetRayStartPoint() const {
    return NotBuilt("Spark.GetRayStartPoint");
}
void Spark::OnTick(FP) {
    // ISparkInfo::OnTick isn't called from here, and neither liveTime nor the tick count moves.
    NotBuilt("Spark.OnTick");
}
void Spark::OnUninit() {
    NotBuilt("Spark.OnUninit");
}
bool Spark::HandleInstruction(int32_t, int32_t) {
    return NotBuilt("Spark.HandleInstruction");
}
void Spark::HandleTrigger(const FiringTrigger&) {
    NotBuilt("Spark.HandleTrigger");
}
void Spark::HandleAllHitTriggers(BattleCreature*, const FPVector3&) {
    NotBuilt("Spark.HandleAllHitTriggers");
}
void Spark::HandleAllBlockTriggers(BattleCreature*, const FPVector3&) {
    NotBuilt("Spark.HandleAllBlockTriggers");
}
void Spark::HandleAllBrokenShieldTriggers() {
    NotBuilt("Spark.HandleAllBrokenShieldTriggers");
}
void Spark::Abort(int32_t, bool) {
    NotBuilt("Spark.Abort");
}
void Spark::DestroySelf(bool) {
    NotBuilt("Spark.DestroySelf");
}
bool Spark::CheckIsAllDown() {
    return NotBuilt("Spark.CheckIsAllDown");
}
void Spark::SetFlag(SparkFlags, bool) {
    // flags_ keeps its initial 0, so HasFlag answers false whatever is set.
    NotBuilt("Spark.SetFlag");
}
void Spark::ApplyCross() {
    NotBuilt("Spark.ApplyCross");
}
void Spark::AnnulCross() {
    NotBuilt("Spark.AnnulCross");
}
void Spark::ApplyAvoiding() {
    NotBuilt("Spark.ApplyAvoiding");
}
void Spark::AnnulAvoiding() {
    NotBuilt("Spark.AnnulAvoiding");
}
void Spark::EnableNodeTempTemporarily(bool, std::string_view) {
    NotBuilt("Spark.EnableNodeTempTemporarily");
}
bool Spark::MovementFilter(const Movement*, int32_t) {
    return NotBuilt("Spark.MovementFilter");
}
void Spark::FlushMovement() {
    NotBuilt("Spark.FlushMovement");
}
// The overload that takes a time span is inline in Spark.h; this one takes the index of a frame.
FP Spark::GetScaledTime(int32_t) const {
    return NotBuilt("Spark.GetScaledTime");
}
void Spark::SetTarget(BattleCreature*, Rigidbody*, const FPVector3&, bool) {
    NotBuilt("Spark.SetTarget");
}
void Spark::SendBehaviorTreeEvent(SparkEvent) {
    NotBuilt("Spark.SendBehaviorTreeEvent");
}
bool Spark::IsBehaviorDown() const {
    return NotBuilt("Spark.IsBehaviorDown");
}
void Spark::Init(Ref<ISparkDoll>, const DisplayConfig*, BattleCreature*, Ref<SparkArgument>) {
    // None of the arguments is stored. param_ stays null, and Argument() returns null accordingly.
    NotBuilt("Spark.Init");
}
void Spark::OnAppearing() {
    NotBuilt("Spark.OnAppearing");
}
void Spark::OnLeaving() {
    NotBuilt("Spark.OnLeaving");
}
Transform* Spark::MainBody() const {
    return NotBuilt("Spark.MainBody");
}
void Spark::OverrideTime(int32_t, int32_t, FP) {
    NotBuilt("Spark.OverrideTime");
}
// Needed by the Move template in Spark.h, which calls it wherever it is instantiated and then adds
// the new movement.
void Spark::EndMovements(Actor*, int32_t) {
    NotBuilt("Spark.EndMovements");
}
// Takes a DisplayArgument where Spark::Init takes a SparkArgument. Spark::Init isn't virtual, so
// this hides it instead of overriding it.
void Display::Init(Ref<ISparkDoll>, const DisplayConfig*, BattleCreature*, Ref<DisplayArgument>) {
    NotBuilt("Display.Init");
}
int32_t Display::DataID() const {
    return NotBuilt("Display.DataID");
}
std::string Display::DataString() const {
    return NotBuilt("Display.DataString");
}
void Display::SetMovement(bool, bool, bool) {
    NotBuilt("Display.SetMovement");
}
void Display::OnUninit() {
    NotBuilt("Display.OnUninit");
}
DisplaySubSystem::DisplaySubSystem() {}
DisplaySubSystem::~DisplaySubSystem() = default;
void DisplaySubSystem::Initialize() {
    NotBuilt("DisplaySubSystem.Initialize");
}
void DisplaySubSystem::CreateDisplay(BattleCreature*, int32_t, FP) {
    NotBuilt("DisplaySubSystem.CreateDisplay");
}
void DisplaySubSystem::RemoveDisplay(BattleCreature*, int32_t) {
    NotBuilt("DisplaySubSystem.RemoveDisplay");
}
// Overrides a virtual function, so calls through a SparkManager<Display> pointer arrive here too.
void DisplaySubSystem::RemoveEntities(int32_t) {
    NotBuilt("DisplaySubSystem.RemoveEntities");
}
void DisplaySubSystem::GetDebugStr(std::string&) const {
    // Leaves the text as the caller passed it, with nothing appended.
    NotBuilt("DisplaySubSystem.GetDebugStr");
}

} // namespace battle
