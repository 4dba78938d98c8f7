#include "engine/drawing/CardMeshes.h"

#include <GLES3/gl3.h>

#include <cstddef>

#include "engine/drawing/Drawing.h"
#include "engine/drawing/Mesh.h"

namespace engine {
static const void* At(size_t offset) {
  return reinterpret_cast<const void*>(offset);
}

CardMeshes::CardMeshes() {
  glGenBuffers(1, &_places);
}
CardMeshes::~CardMeshes() {
  for (auto& [mesh, entry] : _all) Delete(entry);
  glDeleteBuffers(1, &_places);
}
void CardMeshes::Delete(const Entry& entry) {
  glDeleteBuffers(1, &entry.Corners);
  glDeleteBuffers(1, &entry.Indices);
  glDeleteVertexArrays(1, &entry.Layout);
}
void CardMeshes::ForgetUnused() {
  std::erase_if(_all, [](const auto& item) {
    if (!item.second.Source.expired()) return false;
    Delete(item.second);
    return true;
  });
}

void CardMeshes::SetPlaces(const Place* places, size_t count) {
  glBindBuffer(GL_ARRAY_BUFFER, _places);
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(count * sizeof(Place)), places, GL_STREAM_DRAW);
}

void CardMeshes::Upload(const Mesh& mesh, Entry& entry) {
  glGenBuffers(1, &entry.Corners);
  glGenBuffers(1, &entry.Indices);
  glGenVertexArrays(1, &entry.Layout);
  glBindVertexArray(entry.Layout);
  glBindBuffer(GL_ARRAY_BUFFER, entry.Corners);
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(mesh.Vertices.size() * sizeof(Mesh::Vertex)), mesh.Vertices.data(),
               GL_STATIC_DRAW);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, entry.Indices);
  const auto sizeOf = [](const auto& corners) { return GLsizeiptr(corners.size() * sizeof(corners[0])); };
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, sizeOf(mesh.Indices) + sizeOf(mesh.Rim), nullptr, GL_STATIC_DRAW);
  glBufferSubData(GL_ELEMENT_ARRAY_BUFFER, 0, sizeOf(mesh.Indices), mesh.Indices.data());
  glBufferSubData(GL_ELEMENT_ARRAY_BUFFER, sizeOf(mesh.Indices), sizeOf(mesh.Rim), mesh.Rim.data());
  constexpr auto stride = sizeof(Mesh::Vertex);
  glVertexAttribPointer(0, 3, GL_FLOAT, false, stride, At(offsetof(Mesh::Vertex, Position)));
  glVertexAttribPointer(1, 3, GL_FLOAT, false, stride, At(offsetof(Mesh::Vertex, Normal)));
  glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, true, stride, At(offsetof(Mesh::Vertex, Colour)));
  for (unsigned input = 0; input < 6; ++input) glEnableVertexAttribArray(input);
  for (unsigned row = 3; row < 6; ++row) glVertexAttribDivisor(row, 1);
}

void CardMeshes::Draw(const std::shared_ptr<Mesh>& mesh, Part part, size_t firstPlace, size_t count) {
  Entry& entry = _all[mesh.get()];
  if (entry.Source.lock() != mesh) {  // new, or another mesh had this address before
    Delete(entry);
    entry.Source = mesh;
    Upload(*mesh, entry);
  }
  const bool isRim = part == Part::Rim && !mesh->Rim.empty();
  const size_t corners = (isRim ? mesh->Rim : mesh->Indices).size();
  auto& costs = Drawing::Instance().Costs;
  ++costs.Draws;
  costs.Triangles += int64_t(corners / 3 * count);
  glBindVertexArray(entry.Layout);
  glBindBuffer(GL_ARRAY_BUFFER, _places);
  for (unsigned row = 0; row < 3; ++row)
    glVertexAttribPointer(3 + row, 4, GL_FLOAT, false, sizeof(Place),
                          At(firstPlace * sizeof(Place) + row * sizeof(Vec4)));
  glDrawElementsInstanced(GL_TRIANGLES, GLsizei(corners), GL_UNSIGNED_SHORT,
                          At(isRim ? mesh->Indices.size() * sizeof(mesh->Indices[0]) : 0), GLsizei(count));
}
}  // namespace engine
