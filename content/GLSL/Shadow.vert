// The shape of a model alone: for its shadow, and for figures behind walls.

#include "Corner"
#include "Bones"

void main() { gl_Position = viewProjection * vec4(toWorld(vec4(point, 1)), 1); }
