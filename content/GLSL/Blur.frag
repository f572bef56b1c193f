// Blurs in one direction.

uniform sampler2D scene;
uniform vec2 along;
out vec4 result;

vec3 both(float steps) {
    vec2 size = vec2(textureSize(scene, 0));
    return texture(scene, (gl_FragCoord.xy + along * steps) / size).rgb + texture(scene, (gl_FragCoord.xy - along * steps) / size).rgb;
}

void main() { result = vec4(both(.5) * .2 + both(1.5) * .15 + both(2.5) * .1 + both(3.5) * .05, 1); }
