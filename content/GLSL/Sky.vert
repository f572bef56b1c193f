// The dome of the sky. Its colour is calculated per corner, only the clouds per pixel.

#include "Corner"
#include "Air"

uniform vec2 drift;
out vec3 clear, cloud, onClouds;

void main() {
    vec3 direction = normalize(point);
    float s = max(dot(direction, toSun), 0.);
    clear = skyAt(direction);
    cloud = horizon * 1.25 + sun * (.22 + .3 * s * s);
    onClouds = vec3(direction.xz / (max(direction.y, 0.) + .16) * .13 + drift, smoothstep(.03, .3, direction.y) * .85);
    gl_Position = (viewProjection * vec4(eye + point * 100., 1)).xyww;
}
