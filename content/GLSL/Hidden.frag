// A figure behind a wall: one colour with a pattern that is fixed to the window.

uniform vec4 color;
uniform sampler2D pattern;
uniform float ground;
out vec4 result;
void main() {
    float line = texture(pattern, gl_FragCoord.xy / vec2(textureSize(pattern, 0))).a;
    result = vec4(color.rgb, color.a * mix(ground, 1., line));
}
