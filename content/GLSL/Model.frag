// Alpha marks figures for the outline; while a model is blended, it is the opacity.

in vec3 finished;
uniform float alpha;
out vec4 result;
void main() { result = vec4(finished, alpha); }
