// A flat picture in the world.

#include "Corner"

uniform vec3 middle, across, upwards;
out vec2 onPicture;

void main() {
    onPicture = vec2(point.x, -point.y) * .5 + .5;
    gl_Position = viewProjection * vec4(middle + across * point.x + upwards * point.y, 1);
}
