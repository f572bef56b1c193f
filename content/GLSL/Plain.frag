// One colour. Also for shadows, where only the depth counts.

uniform vec4 plain;
out vec4 result;
void main() { result = plain; }
