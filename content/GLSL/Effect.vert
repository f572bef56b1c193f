// Particles.

#include "Corner"

out vec3 spot, outward;
out vec4 tint;
out vec2 kind;      // shines, is a ball

void main() {
    spot = point;
    outward = normal.xyz;
    tint = color;
    kind = extra.xy / 255.;
    gl_Position = viewProjection * vec4(point, 1);
}
