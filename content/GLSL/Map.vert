// Walls, floors and objects of the map, and water.

#include "Corner"
#include "Air"

uniform mat4 shadowProjection;
uniform float foliageGap;
out vec4 surface;       // colour, share of the sun that the face turns to it
out vec4 shine;         // mirrored sky, mirrored sun
out vec4 air;
out vec4 places;        // on the light, on the grain
flat out vec2 grainKind;    // layer of the grain, strength
out vec3 spot, onShadow;

void main() {
    vec3 n = normal.xyz, toEye = normalize(eye - point), albedo = color.rgb * color.rgb;
    spot = point;
    onShadow = (shadowProjection * vec4(point, 1)).xyz * .5 + .5;
    places = vec4(onLight, onGrain * .4);
    float kind = mod(extra.x, 16.);
    grainKind = vec2(kind, kind > 7. ? 0. : .76);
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
