// The result has premultiplied alpha: glowing particles add light (alpha 0), all others cover. Balls fade towards the rim.

#include "Air"
#include "Tone"

in vec3 spot, outward;
in vec4 tint;
in vec2 kind;
uniform vec3 above, below;
out vec4 result;

void main() {
    if (kind.x > .5) {
        result = vec4(tint.rgb * tint.a, 0);
        return;
    }

    vec3 n = normalize(outward);
    float cover = tint.a;
    if (kind.y > .5) {
        float facing = abs(dot(n, normalize(eye - spot)));
        cover *= facing * facing * facing;
    }

    vec3 light = mix(below, above, n.y * .5 + .5) + sun * (.12 + .5 * max(dot(n, toSun) * .6 + .4, 0.));
    vec4 air = airTo(spot);
    result = vec4(tone(tint.rgb * tint.rgb * light * air.a + air.rgb) * cover, cover);
}
