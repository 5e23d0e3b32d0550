/*
 * Draws a ground marker that takes the size of its shape and fills up over time, both through
 * material parameters. Create picks a template by shape id, loads it, puts the shape on the
 * component, empties the fill and then reshapes. OnPlay later starts a timer, and the frame update
 * writes the share of time that has passed to the material until it reaches 1.
 */
#include "client/presentation/effects/FillShapeEffect.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "platform/render/Renderer.h"
#include "platform/time/Time.h"

#include <algorithm>

namespace client {

// Null while no shape is set, so a caller that gets a material may dereference filleShape.
Material* FillShapeEffect::GetMaterial() const {
    const auto renderer = filleShape ? Owner().GetBelow<Renderer>(true) : nullptr;
    return renderer ? &renderer->GetMaterial() : nullptr;
}

void FillShapeEffect::Reshape() {
    Material* material = GetMaterial();
    if (!material) return;
    const FillShape& shape = *filleShape;
    if (shape.type == FillShapeType::Rectangle) {
        GetTransform().SetLocalScale({shape.width(), 1, shape.height()});
        material->SetFloat("_RectangleX", shape.width());
        material->SetFloat("_RectangleY", shape.height());
        return;
    }
    GetTransform().SetLocalScale({shape.radius(), 1, shape.radius()});
    material->SetFloat("_Radius", shape.radius());
    if (shape.type != FillShapeType::Fan) return;
    material->SetFloat("_Radius2", shape.innerRadius());
    // The boundary of 180 matches GetTemplateName, so each template gets its own parameter. The
    // limits keep the value away from 180 itself: 180 is sent as 179.5 in _Angle, and 181 as 187
    // in _Angle2.
    if (shape.angle() <= 180)
        material->SetFloat("_Angle", std::min(shape.angle(), 179.5f));
    else
        material->SetFloat("_Angle2", std::max(shape.angle(), 187.0f));
}

void FillShapeEffect::AutoFilling(float duration) {
    timer_ = 0;
    duration_ = duration;
    filling_ = true;
}

void FillShapeEffect::ResetFilling() {
    filling_ = false;
    Fill(0);
}

void FillShapeEffect::Fill(float value) {
    if (Material* material = GetMaterial()) material->SetFloat("_Scan", value);
}

void FillShapeEffect::OnUpdate() {
    if (!filling_) return;
    timer_ += Time::Delta();
    // Decided before the division, so a duration of 0 fills the marker in the next update and
    // never divides by zero.
    filling_ = timer_ < duration_;
    Fill(filling_ ? timer_ / duration_ : 1);
}

std::string FillShapeEffectResource::GetTemplateName(int32_t shapeID) {
    const FillShape* shape = FillShapeTable::Find(shapeID);
    if (!shape) return {};
    const FillShapeTable& table = *FillShapeTable::Instance();
    switch (shape->type) {
    case FillShapeType::Rectangle: return table.rectanglePrefabName;
    case FillShapeType::Circle: return table.circlePrefabName;
    case FillShapeType::Fan: return shape->angle() <= 180 ? table.fan180PrefabName : table.fan360PrefabName;
    }
    return {};
}

Ref<FillShapeEffectResource> FillShapeEffectResource::Create(int32_t shapeID) {
    const std::string name = GetTemplateName(shapeID);
    if (name.empty()) EngineLog::Warning(Format("The fill shape {0} is missing.", shapeID));
    Ref<FillShapeEffectResource> marker = Make<FillShapeEffectResource>();
    marker->Load(PoolType::BATTLE_EFFECT, name, true);
    // An unknown id ends here, before the table lookup below is dereferenced.
    if (!marker->Object()) return marker;
    FillShapeEffect& fill = marker->Object()->GetOrAdd<FillShapeEffect>();
    fill.filleShape = *FillShapeTable::Find(shapeID);
    fill.ResetFilling();
    fill.Reshape();
    marker->SetLocalScale(fill.GetTransform().LocalScale());
    return marker;
}

void FillShapeEffectResource::OnPlay(float duration) {
    // A marker played for 1 s is full after 0.9 s; one played for 0.1 s or less is full at its
    // first update.
    if (Object()) Object()->GetOrAdd<FillShapeEffect>().AutoFilling(std::max(duration - 0.1f, 0.0f));
}

} // namespace client
