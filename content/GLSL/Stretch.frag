// Stretches a finished picture over the window.

uniform sampler2D scene;
uniform vec2 size;
out vec4 result;
void main() { result = texture(scene, gl_FragCoord.xy / size); }
