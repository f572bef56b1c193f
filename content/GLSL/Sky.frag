// The sky with its clouds.

#include "Tone"

in vec3 clear, cloud, onClouds;
uniform sampler2D clouds;
out vec4 result;

void main() {
    float cover = smoothstep(.54, .74, texture(clouds, onClouds.xy).r) * onClouds.z;
    result = vec4(tone(mix(clear, cloud, cover)), 1);
}
