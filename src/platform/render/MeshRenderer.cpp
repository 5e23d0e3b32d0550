/*
 * Draws a mesh whose pieces follow the object's nodes, and also shadows, bakes, sorts and
 * hit-tests it. Draw, DrawShadow, BakePoseInto and Hit get the current pose from NodeFrames and
 * skip pieces whose node has no frame. Draw then settles the order of the pieces, paints the solid
 * ones as wide borders, and paints the pieces themselves on top. The node lookups are cached in
 * nodes_, which has to be cleared when the mesh changes.
 */
#include "platform/render/MeshRenderer.h"

#include "platform/render/ShaderGlobals.h"
#include "platform/render/Shading.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Sketch.h"

#include <algorithm>

namespace platform {

namespace {

// Materials with a lower queue lie on the floor: their pieces keep the order in which they were
// added.
constexpr int GroundQueue = 2000;
constexpr int CoveringQueue = 3000;

using NodeFrameList = std::vector<std::optional<Frame>>;

// Slot 0 holds the object's own frame, so node -1 maps to 0 and node n to n + 1.
const std::optional<Frame>& FrameOf(const NodeFrameList& frames, const Piece& piece) {
    return frames[static_cast<size_t>(piece.node + 1)];
}

void DrawPiece(Sketch& sketch, const Piece& piece, const Frame& node, const Ink& ink) {
    const auto placed = [&] { return node * Frame::Of(piece.at, piece.turn, piece.size / 2); };
    switch (piece.kind) {
    case PieceKind::Ball: return sketch.Ellipsoid(placed(), ink);
    case PieceKind::Box: return sketch.Box(placed(), piece.round * node.MeanScale(), ink);
    case PieceKind::Rod:
    case PieceKind::Cone: {
        // Turns diameters into world radii: a diameter of 0.4 on a node scaled by 2 gives 0.4. The
        // mean scale is used because a round section has a single radius.
        const float half = node.MeanScale() / 2;
        const auto draw = piece.kind == PieceKind::Rod ? &Sketch::Rod : &Sketch::Cone;
        return (sketch.*draw)(node.Point(piece.at), node.Point(piece.to), piece.size.x * half, piece.size.y * half,
                              ink);
    }
    case PieceKind::Stamp: {
        const Frame frame = placed();
        // An unturned glow keeps the lengths of its axes, and with them the node's scale, but
        // takes their directions from the camera.
        if (piece.stamp == Stamp::Glow && piece.turn == Quaternion()) {
            const Frame face = sketch.Face(Facing::Camera, {}, {});
            return sketch.Flat(frame.origin, face.x * frame.x.Length(), face.y * frame.y.Length(),
                               {piece.stamp, ink.color});
        }
        return sketch.Flat(frame.origin, frame.x, frame.y, {piece.stamp, ink.color});
    }
    case PieceKind::Plate:
    case PieceKind::Line: {
        // Kept between calls to save allocations; thread_local, so threads don't share it. The
        // next plate or line overwrites it.
        static thread_local std::vector<Vector3> points;
        points.clear();
        for (const Vector3 point : piece.points) points.push_back(node.Point(point));
        if (piece.kind == PieceKind::Plate) return sketch.Plate(points, ink);
        return sketch.Line(points, piece.size.x * node.MeanScale(), ink.color);
    }
    }
}

// Sorts the visible pieces from back to front.
class PieceOrder {
public:
    PieceOrder(const Sketch& sketch, const std::vector<Piece>& pieces, const NodeFrameList& frames) {
        entries_.reserve(pieces.size());
        order_.reserve(pieces.size());
        for (size_t i = 0; i < pieces.size(); i++) {
            const Piece& piece = pieces[i];
            const auto& frame = FrameOf(frames, piece);
            if (!frame) continue;
            const Vector3 middle = frame->Point(piece.Middle());
            // Pieces without a host count as in front, so that the second loop of Add(-1) picks
            // them up.
            Entry entry{static_cast<int>(i), piece.host, true, sketch.Depth(middle)};
            if (piece.host >= 0) {
                const Piece& host = pieces[static_cast<size_t>(piece.host)];
                const auto& hostFrame = FrameOf(frames, host);
                if (!hostFrame) continue;
                const Vector3 side =
                    piece.side == Vector3() ? middle - hostFrame->Point(host.Middle()) : hostFrame->Offset(piece.side);
                // The side faces the camera when it points against the line of sight.
                entry.isInFront = Vector3::Dot(side, sketch.Sight(middle)) < 0;
            }
            // A NaN depth would break the ordering that the sort relies on.
            if (std::isfinite(entry.depth)) entries_.push_back(entry);
        }
        // Groups the guests of a host, those behind it first, then from far to near. The index
        // settles equal depths, because this sort isn't stable and the order could otherwise
        // change between frames.
        std::ranges::sort(entries_, [](const Entry& a, const Entry& b) {
            if (a.host != b.host) return a.host < b.host;
            if (a.isInFront != b.isInFront) return b.isInFront;
            return a.depth != b.depth ? a.depth > b.depth : a.piece < b.piece;
        });
        Add(-1);
    }
    std::vector<int> Take() { return std::move(order_); }

private:
    struct Entry {
        int piece;
        int host;
        bool isInFront;
        float depth;
    };

    // Appends the guests behind the host, the host itself, then the guests in front, each with its
    // own guests around it. If piece 0 has guest 1 behind and guest 2 in front, the order is 1, 0,
    // 2. The binary search needs entries_ sorted by host. Guests of a host that was left out are
    // not reached, so they disappear with it.
    void Add(int host) {
        auto guest = std::ranges::lower_bound(entries_, host, {}, &Entry::host);
        for (; guest != entries_.end() && guest->host == host && !guest->isInFront; ++guest) Add(guest->piece);
        if (host >= 0) order_.push_back(host);
        for (; guest != entries_.end() && guest->host == host; ++guest) Add(guest->piece);
    }

    std::vector<Entry> entries_;
    std::vector<int> order_;
};

// Decides which pieces get a border, cast a shadow and can be hit.
bool IsSolid(const Piece& piece) {
    return !piece.isFlat && !piece.isLight && piece.kind != PieceKind::Stamp && piece.kind != PieceKind::Line;
}

} // namespace

void MeshRenderer::Settings::Read(const base::Json& json) {
    RendererSettings::Read(json, Shader::Lit);
    mesh = Mesh::Read(json);
}

const Material& MeshRenderer::InitialMaterial() const {
    return Renderer::InitialMaterial(settings, Shader::Lit);
}

void MeshRenderer::SetMesh(Ref<const Mesh> mesh) {
    settings.mesh = std::move(mesh);
    // NodeFrames compares only the number of nodes, so another mesh with as many nodes would
    // otherwise keep the old objects.
    nodes_.clear();
}

NodeFrameList MeshRenderer::NodeFrames() const {
    const std::vector<std::string>& paths = settings.mesh->nodes;
    if (nodes_.size() != paths.size()) {
        nodes_.clear();
        // A path without an object still takes a slot, so that the indices keep matching
        // Piece::node.
        for (const std::string& path : paths) nodes_.emplace_back(Owner().FindChild(path).Get());
    }
    NodeFrameList frames;
    frames.reserve(nodes_.size() + 1);
    frames.emplace_back(GetTransform().WorldFrame());
    for (size_t i = 0; i < nodes_.size(); i++) {
        const SceneObject* node = nodes_[i].Get();
        std::optional<Frame> frame;
        if (node && node->IsActive()) {
            // A parent is usually listed shortly before its children, so search backwards.
            size_t parent = i;
            while (parent > 0 && nodes_[parent - 1].Get() != node->Parent().Get()) parent--;
            // The search ends one past the parent's index, which is the parent's slot in frames.
            // For the nodes "Arm" and "Arm/Hand", the hand stops at 1, the arm's frame. At 0 no
            // listed parent was found: the parent is either this object, whose frame is in slot 0,
            // or something unlisted, and then the world frame is computed in full.
            const bool isKnown = parent > 0 || node->Parent().Get() == &Owner();
            frame = isKnown ? *frames[parent] * node->GetTransform().LocalFrame() : node->GetTransform().WorldFrame();
        }
        frames.push_back(frame);
    }
    return frames;
}

void MeshRenderer::Draw(Sketch& sketch) const {
    const Mesh* mesh = GetMesh();
    if (!mesh) return;
    const Frame own = GetTransform().WorldFrame();
    // The longest axis scales the radius, so that uneven scaling can't push pieces out of the
    // tested sphere. Testing before NodeFrames saves that work for meshes out of view.
    if (!sketch.Sees(own.origin, mesh->radius * std::max({own.x.Length(), own.y.Length(), own.z.Length()}))) return;
    const NodeFrameList frames = NodeFrames();
    const std::vector<Piece>& pieces = mesh->Pieces();
    const Material& material = SharedMaterial();

    std::vector<int> order;
    if (material.renderQueue >= GroundQueue) {
        order = PieceOrder(sketch, pieces, frames).Take();
    } else { // drawn in the order in which they were added
        for (size_t i = 0; i < pieces.size(); i++)
            if (FrameOf(frames, pieces[i])) order.push_back(static_cast<int>(i));
    }

    // Borders of the whole mesh are painted before its first piece, so the pieces cover the parts
    // of them that fall inside the silhouette.
    const auto drawBorder = [&](Color color, float pixels) {
        if (color.a == 0) return;
        for (const int index : order) {
            const Piece& piece = pieces[static_cast<size_t>(index)];
            if (IsSolid(piece)) DrawPiece(sketch, piece, *FrameOf(frames, piece), {color, true, pixels});
        }
    };
    // 6% of a unit in pixels, within limits: at 50 pixels per unit and a scale of one it is 3, at
    // 200 it stops at 6. The depth is at least 1, so an object close to or behind the camera gives
    // a usable value.
    const float border =
        std::clamp(0.06f * own.MeanScale() * sketch.PixelsAt(std::max(sketch.Depth(own.origin), 1.0f)), 1.5f, 6.0f);
    // The rim goes first and is wider, so the border painted next leaves a band of it visible: 5.4
    // against 3 pixels.
    drawBorder(material.values.rim.WithOpacity(0.45f), border * 1.8f);
    if (material.shader == Shader::CharacterBattle_DepthTest)
        drawBorder(material.values.seeThrough, border);
    else if (const Material* outline = OutlineMaterial())
        drawBorder(outline->values.base, border);

    const Shading shading(material);
    const bool isLit = shading.IsLit();
    for (const int index : order) {
        const Piece& piece = pieces[static_cast<size_t>(index)];
        if (material.shader == Shader::AfterImage && !IsSolid(piece)) continue;
        sketch.GetCanvas().SetBlend(piece.isLight ? Blend::Add : shading.GetBlend());
        DrawPiece(sketch, piece, *FrameOf(frames, piece),
                  {shading.Apply(piece.color), piece.isFlat || piece.isLight || !isLit});
    }
}

// Draws soft shadow patches for large pieces, offset away from the light.
void MeshRenderer::DrawShadow(Sketch& sketch) const {
    if (!CastsShadows || !GetMesh()) return;
    ShaderGlobals& globals = ShaderGlobals::Get();
    if (!globals.Keywords["_MAIN_LIGHT_SHADOWS"]) return;
    const Color color = globals.Colors["_ShadowColor"].WithOpacity(globals.Floats["_ShadowStr"]);
    const NodeFrameList frames = NodeFrames();
    // The patches overlap, so only the largest pieces get one.
    constexpr size_t MostPatches = 3;
    std::vector<const Piece*> casters;
    for (const Piece& piece : GetMesh()->Pieces())
        if (IsSolid(piece) && FrameOf(frames, piece)) casters.push_back(&piece);
    const auto last = casters.begin() + static_cast<ptrdiff_t>(std::min(casters.size(), MostPatches));
    // Only the first places need sorting. Reach is compared without the node's scale.
    std::ranges::partial_sort(casters, last, std::greater(), &Piece::Reach);
    for (const Piece* caster : std::span(casters.begin(), last)) {
        const Piece& piece = *caster;
        const auto& frame = FrameOf(frames, piece);
        const Vector3 middle = frame->Point(piece.Middle());
        const float radius = piece.Reach() * frame->MeanScale() * 1.1f;
        // The higher the piece, the further its patch moves: a middle at height 2 shifts it by 0.4
        // in x and 0.16 in z.
        const Vector3 ground{middle.x + middle.y * 0.2f, 0, middle.z + middle.y * 0.08f};
        sketch.Flat(ground, {radius, 0, 0}, {0, 0, radius}, {Stamp::Glow, color});
    }
}

Ref<Mesh> MeshRenderer::BakePose() const {
    auto baked = base::Make<Mesh>();
    BakePoseInto(*baked, GetTransform());
    return baked;
}

void MeshRenderer::BakePoseInto(Mesh& baked, const Transform& place) const {
    if (!GetMesh()) return;
    const NodeFrameList frames = NodeFrames();
    const Quaternion back = place.Rotation().Inverse();
    // The inverse of the place's position and rotation. Its scale is left out, so the scale of the
    // nodes ends up in the baked pieces.
    const Frame toObject = Frame::Of(back * -place.Position(), back);
    const std::vector<Piece>& pieces = GetMesh()->Pieces();
    // Maps indices of this mesh to those in the baked one, or -1 for pieces left out. They differ
    // when pieces are hidden or the target already has some: with 4 pieces there and piece 0
    // hidden, piece 1 maps to 4.
    std::vector<int> bakedIndex;
    for (Piece piece : pieces) {
        const auto& node = FrameOf(frames, piece);
        const bool isShown = node && (piece.host < 0 || bakedIndex[static_cast<size_t>(piece.host)] >= 0);
        if (!isShown) {
            bakedIndex.push_back(-1);
            continue;
        }
        const Frame frame = toObject * *node;
        // The lengths of these axes are the scale along the piece's own axes. On a node stretched
        // by 2 in x, a piece turned a quarter about z grows in its own y.
        const Frame turned = frame * Frame::Of({}, piece.turn);
        const bool hasAxes =
            piece.kind == PieceKind::Ball || piece.kind == PieceKind::Box || piece.kind == PieceKind::Stamp;
        piece.size = piece.size * (hasAxes ? Vector3{turned.x.Length(), turned.y.Length(), turned.z.Length()}
                                           : Vector3::One() * frame.MeanScale());
        piece.turn = Quaternion::Look(turned.z, turned.y);
        piece.round *= frame.MeanScale();
        piece.at = frame.Point(piece.at);
        piece.to = frame.Point(piece.to);
        for (Vector3& point : piece.points) point = frame.Point(point);
        if (piece.host >= 0) {
            // The side is given in the space of the host's node, so the host's frame converts it.
            // This has to happen before piece.host is replaced, because the index still refers to
            // this mesh.
            piece.side = (toObject * *FrameOf(frames, pieces[static_cast<size_t>(piece.host)])).Offset(piece.side);
            piece.host = bakedIndex[static_cast<size_t>(piece.host)];
        }
        // The piece now counts as fixed, so Add includes it in the baked radius and center, and
        // computes a side that is still zero.
        piece.node = -1;
        bakedIndex.push_back(baked.Add(std::move(piece)));
    }
}

int MeshRenderer::Order() const {
    const Material& material = SharedMaterial();
    // Tested first, so a low queue puts a mesh on the floor whatever its shader.
    if (material.renderQueue < GroundQueue) return Orders::Floor;
    if (material.shader == Shader::AfterImage) return Orders::Standing - 1;
    if (material.shader == Shader::CharacterBattle_DepthTest) return Orders::Standing + 1;
    return material.renderQueue >= CoveringQueue ? Orders::Effects : Orders::Standing;
}

// Standing meshes are sorted by their position on the ground, so that a weapon is in front of or behind its bearer
// regardless of its height. Meshes on the ground are sorted by their render queue.
float MeshRenderer::Depth(const Sketch& sketch) const {
    const int queue = SharedMaterial().renderQueue;
    // Negated, because a greater depth means further back: queue 1000 lies behind queue 1500.
    if (queue < GroundQueue) return -static_cast<float>(queue);
    // A mesh without nodes may lie far from the object's origin, as a baked pose can, so its
    // center stands for it.
    const Vector3 place =
        GetTransform().TransformPoint(GetMesh() && GetMesh()->nodes.empty() ? GetMesh()->center : Vector3());
    return sketch.Depth({place.x, 0, place.z});
}

// Tests the bounding sphere of each piece.
float MeshRenderer::Hit(Vector3 origin, Vector3 direction) const {
    if (!GetMesh()) return -1;
    const NodeFrameList frames = NodeFrames();
    const Vector3 way = direction.Normalized();
    float nearest = -1;
    for (const Piece& piece : GetMesh()->Pieces()) {
        const auto& frame = FrameOf(frames, piece);
        if (!frame || !IsSolid(piece)) continue;
        const Vector3 offset = frame->Point(piece.Middle()) - origin;
        const float radius = piece.Reach() * frame->MeanScale();
        const float along = Vector3::Dot(offset, way);
        // The squared half of the ray's path through the sphere. With a radius of 1 and a middle 5
        // ahead and 0.6 aside, it is 1 - 0.36 = 0.64, so the ray enters at 5 - 0.8 = 4.2.
        const float rest = radius * radius - (offset.SquaredLength() - along * along);
        if (rest < 0 || along < 0) continue;
        // An origin inside the sphere counts as a hit at distance 0.
        const float distance = std::max(0.0f, along - std::sqrt(rest));
        if (nearest < 0 || distance < nearest) nearest = distance;
    }
    return nearest;
}

} // namespace platform
