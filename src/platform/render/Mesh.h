// The shape of a model: simple solids, each attached to one of the model's nodes. docs/platform.md describes the
// format.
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
    Plate, // a flat convex polygon through `points`, visible from both sides
    Line,  // through `points`, size.x wide
    Stamp, // a flat symbol of size.x by size.y in the xy plane; a Glow that is not turned faces the camera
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
    bool isFlat = false;  // without shading and outline: paint, eyes, lights
    bool isLight = false; // added to what is behind it
    int node = -1;        // in Mesh::nodes; -1: the renderer's object
    // An earlier piece that this one is attached to. This one is drawn right after the host while the host's side that
    // carries it faces the camera, otherwise right before it. Pieces without a host are sorted by distance.
    int host = -1;
    Vector3 side; // outwards from the host, in the host's node; if it is zero and both are in the same node, Mesh::Add
                  // computes it

    Vector3 Middle() const;
    // Radius of the bounding sphere around Middle().
    float Reach() const;
};

class Mesh final : public base::Object {
public:
    // Reads the members "Nodes", "Radius" and "Pieces". Throws FormatException.
    static base::Ref<Mesh> Read(const base::Json& json);

    // Returns the piece's index. Throws ArgumentException if its node or host doesn't exist yet.
    int Add(Piece piece);
    const std::vector<Piece>& Pieces() const { return pieces_; }

    std::vector<std::string> nodes; // paths below the renderer's object
    // Radius of a sphere around the renderer's object that contains the mesh in any pose. Add enlarges it for pieces
    // without a node.
    float radius = 0;
    Vector3 center; // mean position of the pieces without a node

private:
    std::vector<Piece> pieces_;
    int fixedCount_ = 0; // pieces without a node
};

} // namespace platform
