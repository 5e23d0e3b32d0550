// The shape of a model: simple solids, each fixed to one of the model's nodes. docs/platform.md describes the data.
//
//   auto mesh = Make<Mesh>();
//   mesh->Add({.kind = PieceKind::Box, .at = {0, 0.5f, 0}, .size = {2, 1, 1}, .color = Color::Hex(0xC08060)});
#pragma once

#include "base/Enum.h"
#include "base/Object.h"
#include "platform/math/Color.h"
#include "platform/math/Quaternion.h"
#include "platform/render/Stamp.h"

#include <string>
#include <vector>

namespace base {
class Json;
}

namespace platform {

enum class PieceKind : int32_t {
    Ball,  // an ellipsoid of `size`
    Rod,   // round at both ends: from `at` with the diameter size.x, to `to` with the diameter size.y
    Cone,  // like a rod, with flat ends: a cylinder where both diameters are equal
    Box,   // of `size`, with corners rounded by `round`
    Plate, // a flat convex polygon through `points`, seen from both sides
    Line,  // through `points`, size.x wide
    Stamp, // a flat symbol of size.x by size.y in the plane of x and y; a Glow that is not turned faces the eye
};
BASE_ENUM(PieceKind, Ball, Rod, Cone, Box, Plate, Line, Stamp)

struct Piece {
    PieceKind kind = PieceKind::Ball;
    Vector3 at;
    Vector3 to;
    Vector3 size = Vector3::One();
    Quaternion turn;
    Color color;
    float round = 0;
    Stamp stamp = Stamp::Dot;
    std::vector<Vector3> points;
    bool isFlat = false;  // without shading and outline: paint, eyes, light
    bool isLight = false; // added to what is behind it
    int node = -1;        // in Mesh::nodes; -1: the renderer's object
    // An earlier piece that this one sits on. It is drawn right after that piece while its side of it faces the eye,
    // else right before it. Pieces without a host are sorted by distance.
    int host = -1;
    Vector3 side; // outwards from the host, in the host's node; Mesh::Add finds it when it is zero and the nodes are
                  // the same

    Vector3 Middle() const;
    // The radius of a ball around the middle that holds it.
    float Reach() const;
};

class Mesh final : public base::Object {
public:
    // From the members "Nodes", "Radius" and "Pieces". Throws FormatException.
    static base::Ref<Mesh> Read(const base::Json& json);

    // Returns its index. Throws ArgumentException for a node or host that doesn't exist yet.
    int Add(Piece piece);
    const std::vector<Piece>& Pieces() const { return pieces_; }

    std::vector<std::string> nodes; // paths below the renderer's object
    // Of the ball around the renderer's object that holds everything in any pose. Add widens it for pieces without a
    // node.
    float radius = 0;
    Vector3 center; // the mean place of the pieces without a node

private:
    std::vector<Piece> pieces_;
    int fixedCount_ = 0; // pieces without a node
};

} // namespace platform
