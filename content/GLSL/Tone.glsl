// From light to the colour on the screen. Light is added in linear space, so colours are squared before.

uniform float exposure;

vec3 tone(vec3 c) {
    c = sqrt(1. - exp(-c * exposure));
    c = mix(c, c * c * (3. - 2. * c), .35);
    return mix(vec3(dot(c, vec3(.3, .59, .11))), c, 1.12);
}
