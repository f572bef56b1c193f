// Lines fade where they would be thinner than a pixel, and everything fades before the maximum view distance.

in vec3 place;
in float height;
uniform vec4 tint;
uniform vec3 eye;
uniform vec2 ends, lines;
out vec4 result;

void main() {
    float rest = 1. - max(height, 0.) / ends.y;
    float phase = height * lines.x - lines.y;
    float line = lines.x > 0. ? smoothstep(.36, .5, abs(fract(phase) - .5)) * max(0., 1. - fwidth(phase) * 4.) : 0.;
    float near = 1. - smoothstep(90., 145., distance(place, eye));
    result = vec4(tint.rgb + line * .25, tint.a * rest * rest * (1. + line * 1.2) * near);
}
