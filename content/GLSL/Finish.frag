// Smooths edges and draws the outline of figures. Green stands for brightness. An edge pixel is mixed with the pixel
// across the edge, depending on how far away the next step in the edge is.
//
// CUTOUT: the picture is transparent where nothing was drawn. ROUGH: edges stay as they are. GLOW: adds the glow.

uniform sampler2D scene, depth, glow;
out vec4 result;

#ifdef CUTOUT
// Premultiplied, with an empty ground; for finding edges the ground counts as brighter than anything.
vec4 colorAt(ivec2 p) { return vec4(texelFetch(scene, p, 0).rgb, 1) * step(texelFetch(depth, p, 0).r, .99999); }
vec2 at(ivec2 p) { vec4 c = colorAt(p); return vec2(c.g + 1.5 * (1. - c.a), 1); }
#else
vec4 colorAt(ivec2 p) { return texelFetch(scene, p, 0); }
vec2 at(ivec2 p) { return texelFetch(scene, p, 0).ga; }
#endif

void main() {
    ivec2 p = clamp(ivec2(gl_FragCoord.xy), ivec2(4), textureSize(scene, 0) - 5);
    vec4 here = colorAt(p);
    vec2 north = at(p + ivec2(0, 1)), south = at(p - ivec2(0, 1)), east = at(p + ivec2(1, 0)), west = at(p - ivec2(1, 0));
    float least = min(min(north.y, south.y), min(east.y, west.y));
#ifdef ROUGH
    result = here;
#else
    float c = at(p).x, n = north.x, s = south.x, e = east.x, w = west.x;
    float range = max(max(max(n, s), max(e, w)), c) - min(min(min(n, s), min(e, w)), c);
    bool lies = abs(n + s - 2. * c) >= abs(e + w - 2. * c);
    float a = lies ? n : e, b = lies ? s : w;
    ivec2 over = lies ? ivec2(0, 1) : ivec2(1, 0), run = over.yx;
    if (abs(b - c) > abs(a - c)) { a = b; over = -over; }

    // How far does the step run to both sides? Branches would save no time here.
    float middle = (a + c) * .5, tolerance = abs(a - c) * .3, left = 4., right = 4., leftEnd = 0., rightEnd = 0., v;
    #define PROBE(side, i, reach, end) v = (at(p side run * i).x + at(p side run * i + over).x) * .5 - middle; if (abs(v) > tolerance) { reach = float(i); end = v; }
    PROBE(-, 3, left, leftEnd) PROBE(-, 2, left, leftEnd) PROBE(-, 1, left, leftEnd)
    PROBE(+, 3, right, rightEnd) PROBE(+, 2, right, rightEnd) PROBE(+, 1, right, rightEnd)

    v = left < right ? leftEnd : rightEnd;
    float share = ((v < 0.) != (c < middle)) ? max(.5 - min(left, right) / (left + right), 0.) : 0.;
    float thin = abs((n + s + e + w) * .25 - c) / max(range, .001);
    result = mix(here, colorAt(p + over), range < .05 ? 0. : max(share, thin * thin * .45));
#endif
#ifndef CUTOUT
    // Up to here alpha told figures apart; a picture inside a screen must cover what lies behind it.
    result = vec4(result.rgb * (1. - .75 * max(here.a - least, 0.)), 1.);
#endif
#ifdef GLOW
    result.rgb += texture(glow, gl_FragCoord.xy / vec2(textureSize(scene, 0))).rgb * (1. - result.rgb);
#endif
}
