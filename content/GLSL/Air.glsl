// Colours of the sky, and the haze between the camera and a point. Without a graphics card each pixel is expensive, so
// what changes slowly belongs into the vertex shader.

uniform vec3 eye, toSun, sun, zenith, horizon, glow;
uniform float fog;

float sixth(float x) { x = max(x, 0.); x *= x; return x * x * x; }

vec3 skyAt(vec3 direction) {
    return mix(horizon, zenith, 1. - exp(-3.2 * max(direction.y, 0.))) + glow * (.35 * sixth(dot(direction, toSun)));
}

// rgb: what the air on the way adds, a: what it lets through
vec4 airTo(vec3 p) {
    vec3 way = p - eye;
    float distance = length(way);
    float share = 1. - exp(-distance * fog * exp(-.035 * max(p.y + eye.y, 0.)));
    return vec4((horizon + glow * (.35 * sixth(dot(way / distance, toSun)))) * share, 1. - share);
}
