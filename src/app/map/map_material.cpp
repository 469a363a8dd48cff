#include "app/map/map_material.h"

#include <QCoreApplication>
#include <QSGMaterialShader>

#include <cstring>

namespace {

class MapShader : public QSGMaterialShader {
  public:
    MapShader() {
        const QString folder = QCoreApplication::applicationDirPath() + "/content/shaders/";
        setShaderFileName(VertexStage, folder + "map.vert.qsb");
        setShaderFileName(FragmentStage, folder + "map.frag.qsb");
    }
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
        return state.isMatrixDirty() || state.isOpacityDirty();
    }
    void updateSampledImage(RenderState& state, int, QSGTexture** texture, QSGMaterial* material,
                            QSGMaterial*) override;
};

class MapMaterial : public QSGMaterial {
  public:
    explicit MapMaterial(QSGTexture* texture) : texture(texture) { setFlag(Blending); }
    QSGMaterialType* type() const override {
        static QSGMaterialType type;
        return &type;
    }
    QSGMaterialShader* createShader(QSGRendererInterface::RenderMode) const override { return new MapShader; }
    int compare(const QSGMaterial* other) const override {
        const auto difference =
            texture->comparisonKey() - static_cast<const MapMaterial*>(other)->texture->comparisonKey();
        return difference < 0 ? -1 : difference > 0;
    }
    QSGTexture* texture;
};

void MapShader::updateSampledImage(RenderState& state, int, QSGTexture** texture, QSGMaterial* material,
                                   QSGMaterial*) {
    *texture = static_cast<MapMaterial*>(material)->texture;
    (*texture)->commitTextureOperations(state.rhi(), state.resourceUpdateBatch());
}

const QSGGeometry::AttributeSet& Attributes() {
    static const QSGGeometry::Attribute attributes[] = {
        QSGGeometry::Attribute::createWithAttributeType(0, 2, QSGGeometry::FloatType,
                                                        QSGGeometry::PositionAttribute),
        QSGGeometry::Attribute::createWithAttributeType(1, 2, QSGGeometry::FloatType,
                                                        QSGGeometry::TexCoordAttribute),
        QSGGeometry::Attribute::createWithAttributeType(2, 4, QSGGeometry::UnsignedByteType,
                                                        QSGGeometry::ColorAttribute)};
    static const QSGGeometry::AttributeSet set = {3, sizeof(MapVertex), attributes};
    return set;
}

}  // namespace

MapNode::MapNode(const MapMesh& mesh, QSGTexture* texture) {
    auto* geometry = new QSGGeometry(Attributes(), int(mesh.vertices.size()), int(mesh.indices.size()),
                                     QSGGeometry::UnsignedIntType);
    geometry->setDrawingMode(QSGGeometry::DrawTriangles);
    geometry->setVertexDataPattern(QSGGeometry::StaticPattern);
    std::memcpy(geometry->vertexData(), mesh.vertices.data(), mesh.vertices.size() * sizeof(MapVertex));
    std::memcpy(geometry->indexData(), mesh.indices.data(), mesh.indices.size() * sizeof(uint32_t));
    setGeometry(geometry);
    setMaterial(new MapMaterial(texture));
    setFlags(OwnsGeometry | OwnsMaterial);
}
