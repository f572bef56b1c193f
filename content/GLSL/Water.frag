// A water surface with small waves.

#include "Air"
#include "Tone"

in vec4 air, places;
in vec3 spot;
uniform sampler2D light;
uniform float time;
out vec4 result;

void main() {
    vec4 baked = texture(light, places.xy);
    vec3 sky = baked.rgb * baked.rgb * 2.5, toEye = normalize(eye - spot);
    vec2 p = spot.xz;
    vec2 wave = cos(p.yx * vec2(2.1, 1.7) + p * .9 + time * vec2(1.1, .8)) * .035
        + cos(p * vec2(5.3, 4.1) + p.yx * 2. + time * 1.9) * .022;
    vec3 n = normalize(vec3(wave.x, 1, wave.y)), mirrored = reflect(-toEye, n);
    mirrored.y = abs(mirrored.y);
    float edge = 1. - max(dot(n, toEye), 0.), spark = max(dot(mirrored, toSun), 0.);
    edge *= edge; edge = .04 + .9 * edge * edge;
    spark *= spark; spark *= spark; spark *= spark; spark *= spark; spark *= spark; spark *= spark;
    vec3 deep = vec3(.05, .16, .15) * (sky + sun * baked.a * .5);
    vec3 c = mix(deep, skyAt(mirrored) * min(sky.g * 1.6, 1.), edge) + sun * (spark * baked.a * 1.5);
    result = vec4(tone(c * air.a + air.rgb), .72 + edge * .28);
}
