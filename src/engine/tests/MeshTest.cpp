/*
 * Builds meshes from short lists of solids and checks the geometry that BuildMesh returns: extent,
 * facing, cloth values, closedness and sharing. Three successive entries of `indices` form a
 * triangle and point into `positions` and `normals`. The cross product of two of its sides gives
 * its front, and the normals have to agree with that.
 */
#include <gtest/gtest.h>

#include "engine/render/Solid.h"

namespace {

class SolidTest : public testing::TestWithParam<const char*> {};

// A solid whose triangles face inwards has holes on the screen, one with wrong normals is lit from below.
TEST_P(SolidTest, FacesOutwardsAndKeepsItsSize) {
    Solid solid;
    solid.shape = GetParam();
    solid.position = {10, 0, 0};
    solid.size = {2, 4, 3};
    solid.bevel = 0.2f;
    const auto mesh = BuildMesh({&solid, 1});
    // An empty mesh would pass the loop below without a single check, so the test ends here.
    ASSERT_FALSE(mesh->indices.empty());
    const Mesh::Box box = mesh->Bounds();
    EXPECT_NEAR(box.max.x - box.min.x, 2, 0.01);
    EXPECT_NEAR(box.max.z - box.min.z, 3, 0.2);
    const bool standsInTheMiddle = solid.shape == "Sphere" || solid.shape == "Ring";
    // With a height of 4, a sphere or ring reaches from -2 to 2 around its position, while the
    // other shapes stand on it and reach from 0 to 4.
    EXPECT_NEAR(box.min.y, standsInTheMiddle ? -2 : 0, 0.3);
    EXPECT_NEAR(box.max.y, standsInTheMiddle ? 2 : 4, 0.3);

    const Vector3 center = box.Center();
    for (size_t i = 0; i < mesh->indices.size(); i += 3) {
        const uint32_t* corner = &mesh->indices[i];
        const Vector3 a = mesh->positions[corner[0]], b = mesh->positions[corner[1]], c = mesh->positions[corner[2]];
        const Vector3 front = glm::cross(b - a, c - a);
        for (int k = 0; k < 3; ++k) EXPECT_GT(glm::dot(front, mesh->normals[corner[k]]), 0) << "triangle " << i / 3;
        // The inner side of a ring faces the middle, so only the other shapes can be tested
        // against the center.
        if (solid.shape != "Ring") {
            EXPECT_GT(glm::dot(front, (a + b + c) / 3.f - center), 0) << "triangle " << i / 3;
        }
    }
}

INSTANTIATE_TEST_SUITE_P(Shapes, SolidTest,
                         testing::Values("Cube", "Sphere", "Dome", "Cylinder", "Cone", "Pyramid", "Roof", "Ramp",
                                         "Ring", "Hull", "Blade"));

TEST(ModelTest, SnowCoversOnlyTheTopOfItsMountain) {
    Solid mountain;
    mountain.shape = "Peaks";
    mountain.position = {30, 0, 7};
    Solid snow = mountain;
    snow.taper = 0.4f;
    const Mesh::Box rock = BuildMesh({&mountain, 1})->Bounds(), white = BuildMesh({&snow, 1})->Bounds();
    EXPECT_GT(rock.max.y, 0.6f);
    EXPECT_NEAR(white.max.y, rock.max.y, 0.02f);
    EXPECT_GT(white.min.y, 0.3f);
    EXPECT_LT(white.max.x - white.min.x, (rock.max.x - rock.min.x) * 0.8f);
}

// Only cloth waves, and it stays fastened to what it hangs from.
TEST(ModelTest, ClothHangsFromTheTopOfItsModel) {
    Solid pole, flag;
    pole.position = {0, -3, 0};
    flag.shape = "Cloth";
    flag.position = {0, -2, 0};
    flag.size = {1, 2, 0.02f};
    const auto mesh = BuildMesh(std::array{pole, flag});
    // The pole's points come first in the joint mesh. The flag is 2 high and stands at -2, so its
    // top lies at 0 and a point at -1.5 must have the cloth value 1.5.
    const size_t points = BuildMesh({&pole, 1})->positions.size();
    ASSERT_EQ(mesh->cloth.size(), mesh->positions.size());
    for (size_t i = 0; i < mesh->cloth.size(); ++i)
        EXPECT_FLOAT_EQ(mesh->cloth[i], i < points ? 0 : -mesh->positions[i].y);
    for (size_t i = 0; i < mesh->indices.size(); i += 3) {
        const uint32_t* corner = &mesh->indices[i];
        const Vector3 a = mesh->positions[corner[0]], b = mesh->positions[corner[1]], c = mesh->positions[corner[2]];
        EXPECT_GT(glm::dot(glm::cross(b - a, c - a), mesh->normals[corner[0]]), 0) << "triangle " << i / 3;
    }
}

// A hole in a melted surface would show the background, for example through a face.
TEST(ModelTest, MeltedSolidsHaveOneClosedSurface) {
    std::vector<Solid> head(4);
    for (Solid& solid : head) solid.shape = "Sphere", solid.melt = 0.1f;
    head[1].position = {0.3f, 0.7f, 0};
    head[1].angles = {30, 20, 70};
    head[1].size = {0.08f, 1.6f, 0.3f};
    head[2].shape = "Cylinder";
    head[2].position = {0, -1, 0};
    head[2].size = {0.4f, 1, 0.4f};
    head[3].position = {0, 0, 0.5f};
    head[3].size = Vector3(0.3f);
    head[3].carves = true;
    const auto mesh = BuildMesh(head);

    // In a closed surface, neighbors run along their common edge in opposite directions, so an
    // edge 3-7 needs an edge 7-3. This works only while neighbors share their point indices.
    std::map<std::pair<uint32_t, uint32_t>, int> edges;
    float volume = 0;
    for (size_t i = 0; i < mesh->indices.size(); i += 3) {
        const uint32_t* corner = &mesh->indices[i];
        for (int k = 0; k < 3; ++k) ++edges[{corner[k], corner[(k + 1) % 3]}];
        // Each triangle spans a tetrahedron with the origin. The signed volumes add up to that of
        // the model, which is negative if the faces point inwards.
        volume +=
            glm::dot(mesh->positions[corner[0]], glm::cross(mesh->positions[corner[1]], mesh->positions[corner[2]])) /
            6;
    }
    ASSERT_FALSE(edges.empty());
    // Looking up a missing reverse edge inserts it with the count 0, so the loop goes over a copy.
    for (const auto& [edge, count] : std::map(edges))
        EXPECT_EQ((edges[{edge.second, edge.first}]), count) << "a hole beside point " << edge.first;
    EXPECT_GT(volume, 0.55f);  // more than the first ball, and not inside out
    for (const Vector3& position : mesh->positions) EXPECT_GT(glm::distance(position, Vector3(0, 0, 0.5f)), 0.12f);
}

TEST(ModelTest, EqualModelsShareTheirMesh) {
    std::vector<Solid> house(2);
    house[1].shape = "Roof";
    const auto mesh = BuildMesh(house);
    // The copy lies elsewhere in memory, so the mesh must be found by the content of the solids,
    // which includes their color.
    EXPECT_EQ(mesh, BuildMesh(std::vector<Solid>(house)));
    house[1].color = Color{1, 0, 0, 1};
    EXPECT_NE(mesh, BuildMesh(house));
}

}  // namespace
