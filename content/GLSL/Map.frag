// Walls, floors and objects of the map.
//
// FIGURES: the size of the shadow texture; shadows of figures fall on it. HARD: these shadows have sharp edges.

#extension GL_ARB_texture_gather : enable

#include "Tone"

in vec4 surface, shine, air, places;
flat in vec2 grainKind;
in vec3 onShadow;
uniform sampler2D light, figures;
uniform sampler2DArray grain;
uniform vec3 sun;
out vec4 result;

#ifdef FIGURES
float sunPastFigures() {
    vec2 texel = onShadow.xy * FIGURES - .5, between = fract(texel);
    vec4 seen = step(vec4(onShadow.z - .0001), textureGather(figures, (floor(texel) + 1.) / FIGURES));
    float share = mix(mix(seen.w, seen.z, between.x), mix(seen.x, seen.y, between.x), between.y);
#ifdef HARD
    share = smoothstep(.2, .8, share);
#endif
    return max(share, step(.99, max(abs(onShadow.x - .5), abs(onShadow.y - .5)) * 2.));
}
#endif

void main() {
    vec4 baked = texture(light, places.xy);
    vec3 sky = baked.rgb * baked.rgb * 2.5, direct = sun * baked.a;
    vec3 albedo = surface.rgb * (1. + (texture(grain, vec3(places.zw, grainKind.x)).r - .5) * grainKind.y);
#ifdef FIGURES
    direct *= sunPastFigures();
#endif
    vec3 c = sky * (albedo + shine.rgb) + direct * (albedo * surface.a + shine.a);
    result = vec4(tone(c * air.a + air.rgb), 1);
}
