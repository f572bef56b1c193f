// The values of a corner, as MeshCorner packs them.

layout(location = 0) in vec3 point;
layout(location = 1) in vec4 normal;
layout(location = 2) in vec4 color;     // a: gloss
layout(location = 3) in vec2 onLight;
layout(location = 4) in vec2 onGrain;
layout(location = 5) in vec4 extra;     // grain and slot, bone, openness, glow
uniform mat4 viewProjection;
