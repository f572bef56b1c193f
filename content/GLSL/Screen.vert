// Covers the whole picture.

layout(location = 0) in vec3 point;
void main() { gl_Position = vec4(point.xy, 0, 1); }
