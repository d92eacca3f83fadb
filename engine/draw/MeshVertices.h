#pragma once
#include "engine/draw/MeshRenderer.h"

// The vertices of a mesh as a draw list takes them, with the texture placed as the material says.
void AddVertices(const Mesh& mesh, Color tint, const Material* material, std::vector<DrawList::Vertex>& to);
