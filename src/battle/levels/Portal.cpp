/*
 * Shows a portal and reports when the local player walks in or out of it. Load creates the visible
 * doll and a static trigger box, whose enter and leave events reach OnEnter and OnLeave. These
 * raise the multicasts only while the state is Open, so SetState decides whether a contact counts.
 */
#include "battle/levels/Portal.h"

#include "base/Logger.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/SyncComponent.h"
#include "battle/rundata/RGPlayer.h"
#include "battle/shell/IComplexShows.h"
#include "battle/shell/Shows.h"
#include "engine/core/Actor.h"
#include "engine/movement/Rigidbody.h"
#include "engine/physics/PhysicsGraph.h"
#include "engine/shell/LayerDef.h"

namespace battle {

namespace {
// A body without userdata, or whose actor has no PlayerCreature, counts as not local.
bool IsLocalPlayer(const Body& body) {
    if (!body.userdata || body.userdata->tag != "BattleActor") return false;
    const auto player = body.userdata->GetComponent<PlayerCreature>();
    return player && player->client->IsMe();
}
} // namespace

void Portal::Load(std::string_view portalName) {
    if (doll) doll->Unload();
    doll = Shows::GameShows()->ComplexShows()->CreatePortal(portalName);
    actor->AddComponent<SyncComponent>()->SetSyncTransform(doll);
    rigidbody_ = actor->AddComponent<StaticRigidbody>();
    Body& body = *rigidbody_->body;
    body.layer = LayerDef::Portal;
    body.tag = "Portal";
    body.SetShape(Shape::Obb);
    body.SetWidth(2);
    body.SetHeight(2);
    body.UpdateTransformation();
    PhysicsGraph::Instance().UpdateRectInTree(&body); // with its new size
    body.GetCollider()->asTrigger = true;
    body.GetCollider()->AddEnterEventListener(Bind<&Portal::OnEnter>(this));
    body.GetCollider()->AddLeaveEventListener(Bind<&Portal::OnLeave>(this));
}

void Portal::SetState(PortalState value) {
    state = value;
    if (doll) doll->SetState(value);
    // OnEnter ignored contacts made before the opening. Once they are forgotten, the collider can
    // report a body that is still inside as entering again.
    if (value == PortalState::Open && rigidbody_) rigidbody_->body->GetCollider()->ClearEnteredBodies();
}

void Portal::OnEnter(Body* body) {
    if (state != PortalState::Open || !IsLocalPlayer(*body)) return;
    GAME_LOG("Player Enter Portal");
    onEnterPortal.Raise(index);
}

void Portal::OnLeave(Body* body) {
    // A player who walks out after the portal has left the Open state raises no leave event.
    if (state != PortalState::Open || !IsLocalPlayer(*body)) return;
    GAME_LOG("Player Leave Portal");
    onLeavePortal.Raise(index);
}

void Portal::OnUninit() {
    Component::OnUninit();
    if (doll) doll->Unload();
}

} // namespace battle
