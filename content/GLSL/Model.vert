// Figures and weapons. Their faces are small and flat, so the whole colour is calculated per corner.

#include "Corner"
#include "Bones"
#include "Air"
#include "Tone"

uniform vec3 accent, cloth, above, below, ownGlow;
uniform vec4 sunAt;                         // share of the sun at four heights
uniform float foot, heightStep, rim, lift;
uniform float limbs;                        // 1 if the bones run along their x axes, otherwise 0
uniform vec2 team;                          // share of the accent in surfaces of their own colour, and the light of all but the accent
uniform vec2 kept;                          // 0 removes the gloss, and turns colours into equally bright grey
out vec3 finished;

void main() {
    vec3 p = toWorld(vec4(point, 1)), n = normalize(toWorld(vec4(normal.xyz, 0)));
    float slot = floor(extra.x / 16.), open = extra.z / 255.;
    vec3 albedo = mix(vec3(dot(color.rgb, vec3(.3, .59, .11))), color.rgb, kept.y);
    if (slot == 0.) albedo = mix(albedo, accent * .7, team.x);
    if (slot == 1.) albedo *= accent;
    if (slot == 2.) albedo *= cloth;
    albedo *= albedo;

    float height = clamp((p.y - foot) / heightStep, 0., 2.999);
    vec3 between = clamp(vec3(height, height - 1., height - 2.), 0., 1.);
    float lit = mix(mix(mix(sunAt.x, sunAt.y, between.x), sunAt.z, between.y), sunAt.w, between.z);

    vec3 toEye = normalize(eye - p), mirrored = reflect(-toEye, n);
    float edge = 1. - max(dot(n, toEye), 0.), spark = max(dot(mirrored, toSun), 0.);
    edge *= edge * edge;
    // An arm that points at the viewer consists of edges only. Without this, it would be white.
    float pointing = limbs * dot(normalize(toWorld(vec4(1, 0, 0, 0))), toEye);
    spark *= spark; spark *= spark; spark *= spark; spark *= spark;
    vec3 c = albedo * (mix(below, above, n.y * .5 + .5) * open + sun * (lit * max(dot(n, toSun), 0.) * (.35 + .65 * open)) + (slot == 1. ? lift : team.y))
        + (above + sun * lit * .25) * (edge * rim * open * (1. - pointing * pointing))
        + color.a * kept.x * (sun * (spark * lit * .6) + above * (mix(.01, .16, clamp(mirrored.y * .5 + .5, 0., 1.)) * open + edge * .25))
        + albedo * (extra.w / 32.) + ownGlow;
    vec4 air = airTo(p);
    finished = tone(c * air.a + air.rgb);
    gl_Position = viewProjection * vec4(p - eye, 1);
}
