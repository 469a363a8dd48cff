/*
 * Turns a finished mesh and its textures into a scene graph node that Qt can draw by itself. The
 * vertices and indices are copied into a geometry whose attribute set describes the vertex type,
 * and a material names the pair of shaders and holds the textures. When Qt draws the node, it asks
 * the material for a shader, which then hands over matrix, opacity and textures. Nodes own
 * geometry and material but not the textures, so these have to be deleted later than the nodes.
 */
#include "app/map/map_material.h"

#include <QCoreApplication>
#include <QSGMaterialShader>

#include <algorithm>
#include <cstring>
#include <vector>

namespace {

// A pair of shaders, by the name of their files.
struct Look {
    const char* name;
    // Qt tells materials apart by the address of this object and keeps one shader for each
    // address, so it must stay in place while materials use it.
    QSGMaterialType type;
};
Look picture{"map", {}}, land{"land", {}};

class MapShader : public QSGMaterialShader {
  public:
    explicit MapShader(const Look& look) {
        const QString path = QCoreApplication::applicationDirPath() + "/content/shaders/" + look.name;
        setShaderFileName(VertexStage, path + ".vert.qsb");
        setShaderFileName(FragmentStage, path + ".frag.qsb");
    }
    // The uniform block of both shader pairs has to begin with the matrix in bytes 0 to 63,
    // followed by the opacity in bytes 64 to 67. What isn't dirty keeps its old bytes.
    bool updateUniformData(RenderState& state, QSGMaterial*, QSGMaterial*) override {
        QByteArray& data = *state.uniformData();
        if (state.isMatrixDirty()) {
            const QMatrix4x4 matrix = state.combinedMatrix();
            std::memcpy(data.data(), matrix.constData(), 64);
        }
        if (state.isOpacityDirty()) {
            const float opacity = state.opacity();
            std::memcpy(data.data() + 64, &opacity, 4);
        }
        // True tells Qt that the buffer has new contents; without it the changed bytes might not
        // reach the shaders.
        return state.isMatrixDirty() || state.isOpacityDirty();
    }
    void updateSampledImage(RenderState& state, int binding, QSGTexture** texture, QSGMaterial* material,
                            QSGMaterial*) override;
};

class MapMaterial : public QSGMaterial {
  public:
    MapMaterial(Look& look, std::vector<QSGTexture*> textures) : look_(look), textures(std::move(textures)) {
        setFlag(Blending);  // so that the nodes are drawn in their order
    }
    QSGMaterialType* type() const override { return &look_.type; }
    QSGMaterialShader* createShader(QSGRendererInterface::RenderMode) const override {
        return new MapShader(look_);
    }
    // No two are equal, or Qt would lay their meshes into one large buffer.
    int compare(const QSGMaterial* other) const override { return this < other ? -1 : this > other; }

  private:
    Look& look_;

  public:
    const std::vector<QSGTexture*> textures;  // in the order of their bindings, which count from 1
};

// Binding 1 takes textures[0], so the land's three sheets sit at bindings 1 to 3. The commit puts
// a waiting upload into this frame's batch, before the texture is drawn with.
void MapShader::updateSampledImage(RenderState& state, int binding, QSGTexture** texture,
                                   QSGMaterial* material, QSGMaterial*) {
    *texture = static_cast<MapMaterial*>(material)->textures[size_t(binding - 1)];
    (*texture)->commitTextureOperations(state.rhi(), state.resourceUpdateBatch());
}

QSGGeometry::Attribute Attribute(int place, int count, QSGGeometry::Type type) {
    return QSGGeometry::Attribute::createWithAttributeType(
        place, count, type, place ? QSGGeometry::UnknownAttribute : QSGGeometry::PositionAttribute);
}

// Qt derives each offset from the sizes before it: 0, 8 and 16 here. MapVertex must therefore keep
// this order without gaps. The set is static because geometries only refer to it.
const QSGGeometry::AttributeSet& PictureAttributes() {
    static const QSGGeometry::Attribute attributes[] = {Attribute(0, 2, QSGGeometry::FloatType),
                                                        Attribute(1, 2, QSGGeometry::FloatType),
                                                        Attribute(2, 4, QSGGeometry::UnsignedByteType)};
    static const QSGGeometry::AttributeSet set = {3, sizeof(MapVertex), attributes};
    return set;
}

// The position takes 8 bytes, so the four groups of bytes start at 8, 12, 16 and 20. Shaders read
// each byte as a value from 0 to 1.
const QSGGeometry::AttributeSet& LandAttributes() {
    static const QSGGeometry::Attribute attributes[] = {
        Attribute(0, 2, QSGGeometry::FloatType), Attribute(1, 4, QSGGeometry::UnsignedByteType),
        Attribute(2, 4, QSGGeometry::UnsignedByteType), Attribute(3, 4, QSGGeometry::UnsignedByteType),
        Attribute(4, 4, QSGGeometry::UnsignedByteType)};
    static const QSGGeometry::AttributeSet set = {5, sizeof(LandVertex), attributes};
    return set;
}

// The indices count from vertex `first`.
template <typename Vertex>
QSGGeometry* Triangles(const QSGGeometry::AttributeSet& attributes, std::span<const Vertex> vertices,
                       std::span<const uint32_t> corners, uint32_t first = 0) {
    // Indices have 32 bits, so a mesh may have more than 65536 vertices.
    auto* geometry =
        new QSGGeometry(attributes, int(vertices.size()), int(corners.size()), QSGGeometry::UnsignedIntType);
    geometry->setDrawingMode(QSGGeometry::DrawTriangles);
    geometry->setVertexDataPattern(QSGGeometry::StaticPattern);
    std::ranges::copy(vertices, static_cast<Vertex*>(geometry->vertexData()));
    std::ranges::transform(corners, geometry->indexDataAsUInt(),
                           [=](uint32_t corner) { return corner - first; });
    return geometry;
}

}  // namespace

MapNode::MapNode(QSGGeometry* geometry, QSGMaterial* material) {
    setGeometry(geometry);
    setMaterial(material);
    setFlags(OwnsGeometry | OwnsMaterial);
}

MapNode::MapNode(const MapMesh& mesh, QSGTexture* texture)
    : MapNode(Triangles<MapVertex>(PictureAttributes(), mesh.vertices, mesh.indices),
              new MapMaterial(picture, {texture})) {}

MapNode::MapNode(const LandMesh& mesh, const std::array<QSGTexture*, 3>& sheets)
    : MapNode(Triangles<LandVertex>(LandAttributes(), mesh.vertices, mesh.indices),
              new MapMaterial(land, {sheets.begin(), sheets.end()})) {}

// Copies just the range of vertices between the smallest and largest corner, unused ones included.
// Corners 100, 102 and 104 take five vertices and become 0, 2 and 4. The corners must not be
// empty, and come in whole triangles.
MapNode* MapNode::Part(const MapMesh& mesh, std::span<const uint32_t> corners, QSGTexture* texture) {
    const auto [first, last] = std::ranges::minmax(corners);
    const auto used = std::span(mesh.vertices).subspan(first, last - first + 1);
    return new MapNode(Triangles<MapVertex>(PictureAttributes(), used, corners, first),
                       new MapMaterial(picture, {texture}));
}
