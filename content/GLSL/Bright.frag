// Keeps what is brighter than the threshold, in a picture that is COARSE times smaller.

uniform sampler2D scene;
uniform float threshold, intensity;
out vec4 result;

void main() {
    vec3 sum = vec3(0);
    ivec2 corner = ivec2(gl_FragCoord.xy) * COARSE + 1;
    for (int i = 0; i < 16; i++) {
        vec3 c = texelFetch(scene, corner + ivec2(i & 3, i >> 2) * (COARSE / 4), 0).rgb;
        sum += c * smoothstep(threshold, threshold + .25, max(c.r, max(c.g, c.b)));
    }

    result = vec4(sum * (intensity / 8.), 1);
}
