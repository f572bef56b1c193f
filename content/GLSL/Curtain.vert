// The side of a tube.

layout(location = 0) in vec3 point;
uniform mat4 viewProjection;
uniform vec3 foot, across, sideways, along;
uniform vec2 ends;
out vec3 place;
out float height;

void main() {
    height = mix(ends.x, ends.y, point.z);
    place = foot + across * point.x + sideways * point.y + along * height;
    gl_Position = viewProjection * vec4(place, 1);
}
