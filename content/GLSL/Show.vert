// A figure on show: a warm light beside the camera, a cool one on the other side, and two from behind.

#include "Corner"
#include "Bones"
#include "Tone"

uniform vec3 eye, right, back, accent, cloth, ownGlow;
uniform vec4 links[48];     // three rows each
out vec3 finished;

void main() {
    vec3 p = toWorld(vec4(point, 1)), n = toWorld(vec4(normal.xyz, 0));
    if (normal.w > .005) {
        int row = int(onLight.x * 65535. + .5) * 3;
        mat3x4 link = mat3x4(links[row], links[row + 1], links[row + 2]);
        p = mix(p, vec4(point, 1) * link, normal.w);
        n = mix(n, vec4(normal.xyz, 0) * link, normal.w);
    }
    n = normalize(n);
    vec3 toEye = normalize(eye - p), up = vec3(0, 1, 0);
    float slot = floor(extra.x / 16.), open = extra.z / 255.;
    vec3 albedo = color.rgb * (slot == 1. ? accent : slot == 2. ? cloth : vec3(1));
    albedo *= albedo;

    vec3 key = normalize(back * .7 + up * .62 - right * .55);
    float lit = max(dot(n, key) * .88 + .12, 0.) * open * (.4 + .6 * open), edge = 1. - max(dot(n, toEye), 0.);
    vec3 light = vec3(1.75, 1.58, 1.34) * lit + mix(vec3(.2, .19, .18), vec3(.34, .41, .46), n.y * .5 + .5) * open
        + vec3(.16, .22, .28) * (max(dot(n, normalize(back + right)), 0.) * open);
    vec3 grazing = vec3(2.2, 1.7, 1.05) * max(dot(n, normalize(right + up * .45 - back * .75)), 0.)
        + vec3(.4, .62, .8) * max(dot(n, normalize(up * .2 - right - back * .85)), 0.);
    float spark = pow(max(dot(n, normalize(key + toEye)), 0.), 10. + 40. * color.a);
    // The tone curve deepens colours, which suits a wide scene but not cloth from near.
    albedo = mix(albedo, vec3(dot(albedo, vec3(.3, .59, .11))), .2);
    finished = tone(albedo * (light + extra.w / 32.) + (albedo + .07) * grazing * (edge * open * open) + ownGlow
        + (color.a + .025) * (spark * lit * .55 + vec3(.3, .4, .46) * (edge * edge * .4 + .1 * max(reflect(-toEye, n).y, 0.)) * open));
    gl_Position = viewProjection * vec4(p, 1);
}
