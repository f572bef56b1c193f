// Walls, floors and objects of the map, and water.

#include "Corner"
#include "Air"

uniform mat4 shadowProjection;
uniform float foliageGap;
out vec4 surface;       // colour, share of the sun that the face turns to it
out vec4 shine;         // mirrored sky, mirrored sun
out vec4 air;
out vec4 places;        // on the light, on the grain
flat out vec4 grainKind;
flat out vec2 grainBase;    // layer of the grain, brightness that it is added to
out vec3 spot, onShadow;

void main() {
    vec3 n = normal.xyz, toEye = normalize(eye - point), albedo = color.rgb * color.rgb;
    spot = point;
    onShadow = (shadowProjection * vec4(point, 1)).xyz * .5 + .5;
    places = vec4(onLight, onGrain * .4);
    // Each layer of the grain has four patterns. They change the brightness to .62 to 1.38.
    float kind = mod(extra.x, 16.), layer = floor(kind / 4.);
    bool isPlain = kind > 7.;
    grainBase = vec2(layer, isPlain ? 1. : .62);
    grainKind = isPlain ? vec4(0) : vec4(equal(vec4(kind - layer * 4.), vec4(0, 1, 2, 3))) * .76;
    surface = vec4(albedo, max(dot(n, toSun), 0.));

    vec3 mirrored = reflect(-toEye, n);
    float edge = 1. - max(dot(n, toEye), 0.);
    float spark = max(dot(mirrored, toSun), 0.);
    edge *= edge; edge *= edge;
    spark *= spark; spark *= spark; spark *= spark; spark *= spark;
    shine = vec4(mix(horizon, zenith, clamp(mirrored.y * 2., 0., 1.)) * (.12 + edge), spark * spark * .5 * surface.a) * color.a;

    air = airTo(point);
    air.rgb += albedo * (extra.w / 32.) * air.a;
    gl_Position = viewProjection * vec4(point, 1);
    gl_ClipDistance[0] = extra.x < 16. ? 1. : distance(eye, point) - foliageGap;
}
