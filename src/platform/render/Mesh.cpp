/*
 * Builds a mesh from JSON or piece by piece and works out the geometry that sorting, culling and
 * hit tests need. Read stores the node paths before it passes the pieces to Add, because Add
 * checks a piece's node against those paths and its host against the pieces already stored. A host
 * therefore has a lower index than its guests, so chains of hosts can't loop.
 */
#include "platform/render/Mesh.h"

#include "platform/render/JsonValues.h"

namespace platform {

namespace {

// The outward normal of the host's surface closest to a point.
Vector3 SideOf(const Piece& host, Vector3 place) {
    if (host.kind == PieceKind::Ball || host.kind == PieceKind::Box) {
        const Vector3 local = host.turn.Inverse() * (place - host.at);
        const auto share = [](float at, float size) { return size > 0 ? at / size : 0; };
        const Vector3 shares{share(local.x, host.size.x), share(local.y, host.size.y), share(local.z, host.size.z)};
        // The normal of an ellipsoid follows place / size², hence the second division. With the
        // size (2, 1, 1), the local point (1, 0.5, 0) gives (0.25, 0.5, 0), which leans towards y.
        if (host.kind == PieceKind::Ball)
            return host.turn *
                   Vector3{share(shares.x, host.size.x), share(shares.y, host.size.y), share(shares.z, host.size.z)};
        // The axis with the largest share of its size wins: for the size (2, 1, 1), the local
        // point (0.5, 0.4, 0) has the shares (0.25, 0.4, 0) and so belongs to the y face.
        const float most = std::max({std::abs(shares.x), std::abs(shares.y), std::abs(shares.z)});
        const auto only = [most](float value) { return std::abs(value) == most ? value : 0; };
        return host.turn * Vector3{only(shares.x), only(shares.y), only(shares.z)};
    }
    if (host.kind == PieceKind::Rod || host.kind == PieceKind::Cone) {
        const Vector3 axis = host.to - host.at;
        const float along = Vector3::Dot(place - host.at, axis) / std::max(axis.SquaredLength(), 1e-9f);
        // Within 1% of an end, or beyond it, the point belongs to the flat cap, whose normal runs
        // along the axis.
        if (host.kind == PieceKind::Cone && (along < 0.01f || along > 0.99f)) return along < 0.5f ? -axis : axis;
        return place - (host.at + axis * std::clamp(along, 0.0f, 1.0f));
    }
    Vector3 normal = host.turn * Vector3::Forward();
    if (host.points.size() > 2)
        normal = Vector3::Cross(host.points[1] - host.points[0], host.points[2] - host.points[0]);
    // Flat pieces have two sides, so the normal is turned to the one where the point lies.
    return Vector3::Dot(normal, place - host.Middle()) < 0 ? -normal : normal;
}

Piece ReadPiece(const base::Json& json) {
    Piece piece;
    piece.kind = JsonValues::Named(json["Kind"], piece.kind);
    piece.at = JsonValues::Vector(json["At"]);
    piece.to = JsonValues::Vector(json["To"]);
    piece.size = JsonValues::Vector(json["Size"], piece.size);
    if (json.Has("Turn")) piece.turn = Quaternion::Euler(JsonValues::Vector(json["Turn"]));
    piece.color = JsonValues::Colour(json["Color"]);
    piece.round = JsonValues::Number(json["Round"], 0);
    piece.stamp = JsonValues::Named(json["Stamp"], piece.stamp);
    for (const base::Json& point : json["Points"].AsArray()) piece.points.push_back(JsonValues::Vector(point));
    piece.isFlat = json["Flat"].AsBool();
    piece.isLight = json["Light"].AsBool();
    piece.node = static_cast<int>(json["Node"].AsInt(-1));
    piece.host = static_cast<int>(json["Host"].AsInt(-1));
    piece.side = JsonValues::Vector(json["Side"]);
    return piece;
}

} // namespace

Vector3 Piece::Middle() const {
    if (kind == PieceKind::Rod || kind == PieceKind::Cone) return (at + to) / 2;
    if (points.empty()) return at;
    Vector3 sum;
    for (const Vector3 point : points) sum += point;
    return sum / static_cast<float>(points.size());
}

float Piece::Reach() const {
    // Half the length plus the larger radius: 2 long with the diameters 0.4 and 0.6 gives 1.3.
    if (kind == PieceKind::Rod || kind == PieceKind::Cone)
        return (Vector3::Distance(at, to) + std::max(size.x, size.y)) / 2;
    if (points.empty()) return size.Length() / 2;
    const Vector3 middle = Middle();
    float reach = 0;
    for (const Vector3 point : points) reach = std::max(reach, Vector3::Distance(point, middle));
    return reach;
}

base::Ref<Mesh> Mesh::Read(const base::Json& json) {
    auto mesh = base::Make<Mesh>();
    for (const base::Json& path : json["Nodes"].AsArray()) mesh->nodes.push_back(path.AsString());
    // Add doesn't measure pieces on a node, since they move, so a mesh with nodes starts from 5 by
    // default.
    mesh->radius = JsonValues::Number(json["Radius"], mesh->nodes.empty() ? 0.0f : 5.0f);
    for (const base::Json& piece : json["Pieces"].AsArray()) mesh->Add(ReadPiece(piece));
    return mesh;
}

int Mesh::Add(Piece piece) {
    const int index = static_cast<int>(pieces_.size());
    if (piece.node < -1 || piece.node >= static_cast<int>(nodes.size()) || piece.host < -1 || piece.host >= index)
        throw base::ArgumentException("piece " + std::to_string(index) + " names a node or host that doesn't exist");
    const Vector3 middle = piece.Middle();
    // SideOf compares positions directly, so both pieces must share a node. Otherwise the side
    // stays zero and PieceOrder uses the direction between the two middles.
    if (piece.host >= 0 && piece.side == Vector3()) {
        const Piece& host = pieces_[static_cast<size_t>(piece.host)];
        if (host.node == piece.node) piece.side = SideOf(host, middle);
    }
    if (piece.node < 0) {
        radius = std::max(radius, middle.Length() + piece.Reach());
        // Running mean: middles at 0, 3 and 6 move the center to 0, 1.5 and 3.
        center += (middle - center) / static_cast<float>(++fixedCount_);
    }
    pieces_.push_back(std::move(piece));
    return index;
}

} // namespace platform
